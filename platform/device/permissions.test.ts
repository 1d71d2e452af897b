import { expect, onTestFinished, test, vi } from 'vitest';
import { fcm, PushNotification } from '../notifications/push';
import { permissions, PermissionsAndroid, setPermission } from './permissions';

const name = permissions.POST_NOTIFICATIONS;

test.each([
  ['granted', { check: 'granted', android: 'granted', messaging: 1, alert: true }],
  ['prompt', { check: 'denied', android: 'denied', messaging: -1, alert: false }],
  ['denied', { check: 'blocked', android: 'never_ask_again', messaging: 0, alert: false }],
] as const)('all permission interfaces report the same state: %s', async (state, expected) => {
  setPermission('notifications', state, 'closed');
  expect({
    check: await permissions.check(name),
    android: await PermissionsAndroid.request(name),
    messaging: await fcm().hasPermission(),
    alert: (await PushNotification.requestPermissions()).alert,
  }).toEqual(expected);
});

test.each([
  ['granted', 'granted'],
  ['denied', 'blocked'],
  ['closed', 'denied'],
] as const)('after a prompt with the result "%s", the status is "%s"', async (answer, status) => {
  setPermission('microphone', 'prompt', answer);
  expect(await permissions.check(permissions.RECORD_AUDIO)).toBe('denied');
  expect(await permissions.request(permissions.RECORD_AUDIO)).toBe(status);
  expect(await permissions.check(permissions.RECORD_AUDIO)).toBe(status);
});

test('microphone access that is allowed for one visit counts as granted, even if the browser still reports "prompt"', async () => {
  setPermission('microphone', null);
  const getUserMedia = async () => ({ getTracks: () => [] });
  vi.stubGlobal('navigator', {
    mediaDevices: { getUserMedia },
    permissions: { query: async () => ({ state: 'prompt' }) },
  });
  onTestFinished(() => void vi.unstubAllGlobals());
  expect(await permissions.request(permissions.RECORD_AUDIO)).toBe('granted');
});
