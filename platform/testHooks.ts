import { releaseKey } from './device/hardwareKeys';
import { setNetwork } from './device/netInfo';
import { turnDevice } from './device/orientation';
import { setPermission } from './device/permissions';
import { tapSearchItem } from './device/spotlight';
import { clearCalls, failNextCalls, getCalls } from './deviceHooks';
import { engineControls } from './engine/engineControls';
import {
  fireNotification,
  getScheduledNotifications,
  getShownNotifications,
  tapLocalNotification,
} from './notifications/localNotifications';
import { pushControls } from './notifications/push';
import { emitConversion, emitDeepLink } from './partners/attribution';
import { setNextSignInOutcome } from './partners/signIn';
import { setUpdateOffer } from './partners/updateService';
import { setAppState } from './reactNative/appState';
import { pressBack } from './reactNative/backHandler';
import { setKeyboardHeight } from './reactNative/keyboard';
import { simulateIncomingLink } from './reactNative/linking';
import { startParameters } from './startParameters';
import { fileControls } from './storage/fileSystem';

/** Parts of the app that tests can access. */
interface AppUnderTest {
  events?: unknown;
  reportEvent?: unknown;
  store?: unknown;
}

/** Available as `window.__device`. Lets tests do what otherwise only a phone or its user can do. */
export const testHooks = {
  start: startParameters,
  app: {} as AppUnderTest,

  get calls() {
    return getCalls();
  },
  clearCalls,
  fail: failNextCalls,

  back: pressBack,
  key: releaseKey,
  keyboard: setKeyboardHeight,
  turn: turnDevice,
  appState: setAppState,
  network: setNetwork,
  permission: setPermission,

  push: pushControls,
  notifications: {
    scheduled: getScheduledNotifications,
    shown: getShownNotifications,
    fire: fireNotification,
    tap: tapLocalNotification,
  },
  link: simulateIncomingLink,
  deepLink: emitDeepLink,
  conversion: emitConversion,
  searchItem: tapSearchItem,

  signIn: setNextSignInOutcome,
  update: setUpdateOffer,
  files: fileControls,
  engine: engineControls,
};

declare global {
  // oxlint-disable-next-line no-var
  var __device: typeof testHooks;
}

globalThis.__device = testHooks;

/** Gives tests access to parts of the app. The app's entry file calls this. */
export const shareWithTests = (app: AppUnderTest) => void Object.assign(testHooks.app, app);
