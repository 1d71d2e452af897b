import { expect, test, vi } from 'vitest';
import { Linking, simulateIncomingLink } from './linking';

test.each([
  ['https://vellora.example/scores/1', true],
  ['mailto:help@vellora.example', true],
  ['app-settings:notifications', true],
  ['javascript:alert(1)', false],
  ['file:///device/documents', false],
  ['no address', false],
])('Linking.canOpenURL("%s") resolves to %s', async (url, can) => {
  expect(await Linking.canOpenURL(url)).toBe(can);
  if (!can) await expect(Linking.openURL(url)).rejects.toThrow(url);
});

test('each listener is called once per link, and removing one keeps the others', () => {
  const heard = vi.fn();
  const listen = () => Linking.addEventListener('url', ({ url }) => heard(url));
  const first = listen();
  listen();
  simulateIncomingLink('vellora://score/1');
  first.remove();
  simulateIncomingLink('vellora://score/2');
  expect(heard.mock.calls.flat()).toEqual(['vellora://score/1', 'vellora://score/1', 'vellora://score/2']);
});
