import { recordedInterface } from '../deviceHooks';
import { showSettingsHint } from '../dialogs/settingsHint';

type PermissionState = 'granted' | 'prompt' | 'denied';
export type Permission = 'microphone' | 'notifications' | 'storage';
type Answer = 'granted' | 'denied' | 'closed';

/** What tests have said; for the rest the browser answers. */
const forced = new Map<Permission, { state: PermissionState; answer?: Answer }>();

export function setPermission(name: Permission, state: PermissionState | null, answer?: Answer) {
  if (state) forced.set(name, { state, answer });
  else forced.delete(name);
}

async function browserState(name: Permission): Promise<PermissionState> {
  if (name === 'storage') return 'granted';
  if (name === 'notifications') {
    const { permission } = globalThis.Notification ?? { permission: 'denied' };
    return permission === 'default' ? 'prompt' : permission;
  }
  try {
    return (await navigator.permissions.query({ name: 'microphone' as PermissionName })).state;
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
      // Some browsers give it for this visit only, and go on telling of a "prompt".
      return 'granted';
    }
  } catch {
    // Refused, closed or not to be had: the state tells.
  }
  return browserState(name);
}

/** Whether the app may. Everything that asks for permissions, asks here. */
export const getPermissionState = async (name: Permission) => forced.get(name)?.state ?? browserState(name);

/** Asks the user where that is still open. A prompt closed without an answer leaves it open. */
export async function askPermission(name: Permission): Promise<PermissionState> {
  const state = await getPermissionState(name);
  if (state !== 'prompt') return state;
  const rule = forced.get(name);
  if (!rule) return showBrowserPrompt(name);
  if (rule.answer && rule.answer !== 'closed') setPermission(name, rule.answer);
  return getPermissionState(name);
}

const PERMISSIONS = {
  RECORD_AUDIO: 'android.permission.RECORD_AUDIO',
  READ_EXTERNAL_STORAGE: 'android.permission.READ_EXTERNAL_STORAGE',
  POST_NOTIFICATIONS: 'android.permission.POST_NOTIFICATIONS',
} as const;
type RuntimePermission = (typeof PERMISSIONS)[keyof typeof PERMISSIONS];

const subjects: Record<string, Permission> = {
  [PERMISSIONS.RECORD_AUDIO]: 'microphone',
  [PERMISSIONS.READ_EXTERNAL_STORAGE]: 'storage',
  [PERMISSIONS.POST_NOTIFICATIONS]: 'notifications',
};
const subjectOf = (name: string) => subjects[name] ?? 'storage';

const statuses = { granted: 'granted', prompt: 'denied', denied: 'blocked' } as const;
export type PermissionStatus = (typeof statuses)[PermissionState] | 'unavailable';

/** A browser asks nobody about a microphone that isn't there. */
async function isMissing(name: Permission) {
  if (name !== 'microphone' || forced.has(name)) return false;
  const devices = await navigator.mediaDevices?.enumerateDevices().catch(() => undefined);
  return !!devices && !devices.some(({ kind }) => kind === 'audioinput');
}

async function request(name: Permission): Promise<PermissionStatus> {
  const state = await askPermission(name);
  return state === 'prompt' && (await isMissing(name)) ? 'unavailable' : statuses[state];
}

/** "denied" can still be asked for, "blocked" only be changed in the settings; "unavailable" has no device. */
export const permissions = {
  ...PERMISSIONS,
  ...recordedInterface('permissions', {
    check: async (name: RuntimePermission): Promise<PermissionStatus> =>
      statuses[await getPermissionState(subjectOf(name))],
    request: (name: RuntimePermission) => request(subjectOf(name)),
    openSettings: () => showSettingsHint(),
  }),
};

const results = { granted: 'granted', prompt: 'denied', denied: 'never_ask_again' } as const;

export const PermissionsAndroid = {
  PERMISSIONS,
  RESULTS: { GRANTED: results.granted, DENIED: results.prompt, NEVER_ASK_AGAIN: results.denied },
  ...recordedInterface('PermissionsAndroid', {
    check: async (name: string) => (await getPermissionState(subjectOf(name))) === 'granted',
    request: async (name: string, _rationale?: unknown) => results[await askPermission(subjectOf(name))],
  }),
};
