import { createRecordedInterface } from '../deviceHooks';
import { showSettingsHint } from '../dialogs/settingsHint';

type PermissionState = 'granted' | 'prompt' | 'denied';
export type Permission = 'microphone' | 'notifications' | 'storage';
type Answer = 'granted' | 'denied' | 'closed';

/** States that tests have set. The browser decides about the other permissions. */
const overrides = new Map<Permission, { state: PermissionState; answer?: Answer }>();

export function setPermission(name: Permission, state: PermissionState | null, answer?: Answer) {
  if (state) overrides.set(name, { state, answer });
  else overrides.delete(name);
}

async function getBrowserState(name: Permission): Promise<PermissionState> {
  if (name === 'storage') return 'granted';
  if (name === 'notifications') {
    const { permission } = globalThis.Notification ?? { permission: 'denied' };
    return permission === 'default' ? 'prompt' : permission;
  }
  try {
    return (await navigator.permissions.query({ name: 'microphone' })).state;
  } catch {
    return 'prompt';
  }
}

async function showBrowserPrompt(name: Permission): Promise<PermissionState> {
  try {
    if (name === 'notifications') await Notification.requestPermission();
    else {
      const stream = await navigator.mediaDevices.getUserMedia({ audio: true });
      stream.getTracks().forEach((track) => track.stop());
      // Ignore the browser's state: it may still be "prompt" if the microphone is only allowed for this visit.
      return 'granted';
    }
  } catch {
    // The user has denied or closed the prompt, or there is no microphone. Return the browser's state.
  }
  return getBrowserState(name);
}

/** Resolves to the state of a permission. All permission interfaces use this function. */
export const getPermissionState = async (name: Permission) => overrides.get(name)?.state ?? getBrowserState(name);

/** Shows a prompt if the user hasn't decided yet. If they close it without an answer, the state stays "prompt". */
export async function askPermission(name: Permission): Promise<PermissionState> {
  const state = await getPermissionState(name);
  if (state !== 'prompt') return state;
  const override = overrides.get(name);
  if (!override) return showBrowserPrompt(name);
  if (override.answer && override.answer !== 'closed') setPermission(name, override.answer);
  return getPermissionState(name);
}

const PERMISSIONS = {
  RECORD_AUDIO: 'android.permission.RECORD_AUDIO',
  READ_EXTERNAL_STORAGE: 'android.permission.READ_EXTERNAL_STORAGE',
  POST_NOTIFICATIONS: 'android.permission.POST_NOTIFICATIONS',
} as const;
type RuntimePermission = (typeof PERMISSIONS)[keyof typeof PERMISSIONS];

const permissionByName: Record<string, Permission> = {
  [PERMISSIONS.RECORD_AUDIO]: 'microphone',
  [PERMISSIONS.READ_EXTERNAL_STORAGE]: 'storage',
  [PERMISSIONS.POST_NOTIFICATIONS]: 'notifications',
};
const getPermission = (name: string) => permissionByName[name] ?? 'storage';

const statuses = { granted: 'granted', prompt: 'denied', denied: 'blocked' } as const;
export type PermissionStatus = (typeof statuses)[PermissionState] | 'unavailable';

/** Returns whether there is no microphone. Browsers don't show a prompt then. */
async function isMicrophoneMissing(name: Permission) {
  if (name !== 'microphone' || overrides.has(name)) return false;
  const devices = await navigator.mediaDevices?.enumerateDevices().catch(() => undefined);
  return !!devices && !devices.some(({ kind }) => kind === 'audioinput');
}

async function requestPermission(name: Permission): Promise<PermissionStatus> {
  const state = await askPermission(name);
  return state === 'prompt' && (await isMicrophoneMissing(name)) ? 'unavailable' : statuses[state];
}

/**
 * Checks and requests permissions. If the status is "denied", the app can ask again. If it's "blocked", the user can
 * only change it in the settings. "unavailable" means that there is no microphone.
 */
export const permissions = {
  ...PERMISSIONS,
  ...createRecordedInterface('permissions', {
    check: async (name: RuntimePermission): Promise<PermissionStatus> =>
      statuses[await getPermissionState(getPermission(name))],
    request: (name: RuntimePermission) => requestPermission(getPermission(name)),
    openSettings: () => showSettingsHint(),
  }),
};

const results = { granted: 'granted', prompt: 'denied', denied: 'never_ask_again' } as const;

export const PermissionsAndroid = {
  PERMISSIONS,
  RESULTS: { GRANTED: results.granted, DENIED: results.prompt, NEVER_ASK_AGAIN: results.denied },
  ...createRecordedInterface('PermissionsAndroid', {
    check: async (name: string) => (await getPermissionState(getPermission(name))) === 'granted',
    request: async (name: string, _rationale?: unknown) => results[await askPermission(getPermission(name))],
  }),
};
