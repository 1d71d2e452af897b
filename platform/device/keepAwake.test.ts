import { expect, test, vi } from 'vitest';
import { setAppState } from '../reactNative/appState';
import { keepAwake } from './keepAwake';

const locks: { released: boolean; release: () => Promise<void> }[] = [];

async function requestLock() {
  await Promise.resolve();
  const lock = { released: false, release: async () => void (lock.released = true) };
  locks.push(lock);
  return lock;
}

const countActiveLocks = () => locks.filter(({ released }) => !released).length;

test('keepAwake(true) holds one wake lock whenever the page is visible, until keepAwake(false)', async () => {
  vi.stubGlobal('navigator', { wakeLock: { request: requestLock } });
  keepAwake(true);
  keepAwake(true);
  await vi.waitFor(() => expect(countActiveLocks()).toBe(1));

  setAppState('background');
  await locks[0]?.release();
  setAppState('active');
  await vi.waitFor(() => expect(countActiveLocks()).toBe(1));

  keepAwake(false);
  await vi.waitFor(() => expect(countActiveLocks()).toBe(0));
  expect(locks).toHaveLength(2);
});
