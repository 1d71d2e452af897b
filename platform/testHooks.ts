/*
 * Gathers the controls of the simulated device in one object and puts it on the global scope as
 * soon as the module is imported. Most members are functions of other modules, passed on
 * unchanged, so the state they affect lives there. Only `app` is filled from outside: it starts
 * empty and gets its parts through `shareWithTests`.
 */
import { emitKeyRelease } from './device/hardwareKeys';
import { setNetwork } from './device/netInfo';
import { turnDevice } from './device/orientation';
import { setPermission } from './device/permissions';
import { simulateSearchResultTap } from './device/spotlight';
import { clearDeviceCalls, failNextDeviceCalls, getDeviceCalls } from './deviceHooks';
import { engineTestControls } from './engine/engineTestControls';
import {
  fireNotification,
  getScheduledNotifications,
  getFiredNotifications,
  emitLocalNotificationTap,
} from './notifications/localNotifications';
import { pushTestControls } from './notifications/push';
import { emitConversion, emitDeepLink } from './partners/attribution';
import { setNextSignInOutcome } from './partners/signIn';
import { setUpdateOffer } from './partners/updateService';
import { setAppState } from './reactNative/appState';
import { pressBack } from './reactNative/backHandler';
import { setKeyboardHeight } from './reactNative/keyboard';
import { simulateIncomingLink } from './reactNative/linking';
import { startParameters } from './startParameters';
import { fileTestControls } from './storage/fileSystem';

/** Parts of the app that tests can access. */
interface AppUnderTest {
  /**
   * All parts are optional, because none is there until the app shares it. As they are `unknown`,
   * a test has to cast or narrow them before use.
   */
  events?: unknown;
  reportEvent?: unknown;
  store?: unknown;
}

/** Available as `window.__device`. Lets tests do what otherwise only a phone or its user can do. */
export const testHooks = {
  start: startParameters,
  app: {} as AppUnderTest,

  // A getter, so that each access asks for the calls again. A plain property would keep the result
  // from when this module was loaded.
  get calls() {
    return getDeviceCalls();
  },
  clearCalls: clearDeviceCalls,
  fail: failNextDeviceCalls,

  back: pressBack,
  key: emitKeyRelease,
  keyboard: setKeyboardHeight,
  turn: turnDevice,
  appState: setAppState,
  network: setNetwork,
  permission: setPermission,

  push: pushTestControls,
  notifications: {
    scheduled: getScheduledNotifications,
    shown: getFiredNotifications,
    fire: fireNotification,
    tap: emitLocalNotificationTap,
  },
  link: simulateIncomingLink,
  deepLink: emitDeepLink,
  conversion: emitConversion,
  searchItem: simulateSearchResultTap,

  signIn: setNextSignInOutcome,
  update: setUpdateOffer,
  files: fileTestControls,
  engine: engineTestControls,
};

/**
 * Only `var` adds a property to the type of `globalThis`; `let` and `const` don't. The type is
 * taken from `testHooks`, so a new hook is known here without another change.
 */
declare global {
  // oxlint-disable-next-line no-var
  var __device: typeof testHooks;
}

// Runs on import, before anyone can call `shareWithTests`. That function adds to the same `app`
// object instead of replacing it, so sharing `store` first and `events` later leaves both, and a
// reference taken earlier sees them too.
globalThis.__device = testHooks;

/** Gives tests access to parts of the app. The app's entry file calls this. */
export const shareWithTests = (app: AppUnderTest) => void Object.assign(testHooks.app, app);
