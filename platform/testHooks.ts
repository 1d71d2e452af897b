import { setAppState } from './appState';
import { reportConversion, reportDeepLink } from './attribution';
import { pressBack } from './backHandler';
import { clearCalls, fail, getCalls } from './deviceHooks';
import { engineControls } from './engine/module';
import { fileControls } from './fileSystem';
import { releaseKey } from './hardwareKeys';
import { setKeyboard } from './keyboard';
import { openFromOutside } from './linking';
import { fireNotification, getScheduledNotifications, getShownNotifications, tapLocalNotification } from './localNotifications';
import { setNetwork } from './netInfo';
import { turnDevice } from './orientation';
import { setPermission } from './permissions';
import { pushControls } from './push';
import { answerNextSignIn } from './signIn';
import { tapSearchItem } from './spotlight';
import { startParameters } from './startParameters';
import { offerUpdate } from './updateService';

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
  keyboard: setKeyboard,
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
  link: openFromOutside,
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
