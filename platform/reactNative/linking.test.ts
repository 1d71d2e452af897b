/*
 * Checks which addresses Linking agrees to open and how it passes incoming links to its listeners.
 */
import { expect, test, vi } from 'vitest';
import { Linking, simulateIncomingLink } from './linking';

test.each([
  ['https://vellora.example/scores/1', true],
  ['mailto:help@vellora.example', true],
  ['app-settings:notifications', true],
  ['javascript:alert(1)', false],
  ['file:///device/documents', false],
  ['no address', false],
])('Linking.canOpenURL("%s") resolves to %s', async (url, canOpen) => {
  expect(await Linking.canOpenURL(url)).toBe(canOpen);
  // A refused address must also make openURL reject, with an error message that contains it.
  if (!canOpen) await expect(Linking.openURL(url)).rejects.toThrow(url);
});

test('each listener is called once per link, and removing one keeps the others', () => {
  const onLink = vi.fn();
  const addListener = () => Linking.addEventListener('url', ({ url }) => onLink(url));
  const firstSubscription = addListener();
  addListener();
  simulateIncomingLink('vellora://score/1');
  firstSubscription.remove();
  simulateIncomingLink('vellora://score/2');
  // Both listeners get the first link, and after the removal only one gets the second.
  expect(onLink.mock.calls.flat()).toEqual(['vellora://score/1', 'vellora://score/1', 'vellora://score/2']);
});
