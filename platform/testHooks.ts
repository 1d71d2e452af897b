import { releaseKey } from './device/hardwareKeys';
import { setNetwork } from './device/netInfo';
import { turnDevice } from './device/orientation';
import { setPermission } from './device/permissions';
import { tapSearchItem } from './device/spotlight';
import { clearCalls, fail, getCalls } from './deviceHooks';
import { engineControls } from './engine/engineControls';
import {
  fireNotification,
  getScheduledNotifications,
  getShownNotifications,
  tapLocalNotification,
} from './notifications/localNotifications';
import { pushControls } from './notifications/push';
import { reportConversion, reportDeepLink } from './partners/attribution';
import { answerNextSignIn } from './partners/signIn';
import { offerUpdate } from './partners/updateService';
import { setAppState } from './reactNative/appState';
import { pressBack } from './reactNative/backHandler';
import { setKeyboardHeight } from './reactNative/keyboard';
import { simulateIncomingLink } from './reactNative/linking';
import { startParameters } from './startParameters';
import { fileControls } from './storage/fileSystem';

/** What tests reach of the app itself. */
interface AppUnderTest {
  events?: unknown;
  reportEvent?: unknown;
  store?: unknown;
}

/** `window.__device`: all that only a phone and its owner's hands can do, for tests to do. */
export const testHooks = {
  start: startParameters,
  app: {} as AppUnderTest,

  get calls() {
    return getCalls();
  },
  clearCalls,
  fail,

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
  deepLink: reportDeepLink,
  conversion: reportConversion,
  searchItem: tapSearchItem,

  signIn: answerNextSignIn,
  update: offerUpdate,
  files: fileControls,
  engine: engineControls,
};

declare global {
  // oxlint-disable-next-line no-var
  var __device: typeof testHooks;
}

globalThis.__device = testHooks;

/** The app's entry hands it over. */
export const shareWithTests = (app: AppUnderTest) => void Object.assign(testHooks.app, app);
