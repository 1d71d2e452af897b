/*
 * Checks the thin layer over the native module: which arguments reach the engine, and which
 * listeners get its events.
 */
import { expect, test, vi } from 'vitest';
import { clearDeviceCalls, getDeviceCalls } from '@platform/deviceHooks';
import { engine } from '@platform/engine/engine';
import { playbackStatus, rzn } from './rzn';

test('operations call the engine with their default arguments', async () => {
  clearDeviceCalls();
  await Promise.all([
    rzn.sdk.setCurrentSecond(12.5),
    rzn.sdk.smartScrollStart(),
    rzn.sdk.print('/a.pdf'),
    rzn.sdk.stop(),
  ]);
  // Only 12.5 was passed to `setCurrentSecond`, and the wrapper added both `true` values. `print`
  // arrives under its native name, `printFile`.
  expect(getDeviceCalls().map(({ api, args }) => [api, ...args])).toEqual([
    ['RznModule.setCurrentSecond', 12.5, true, true],
    ['RznModule.smartScrollStart', '', false],
    ['RznModule.printFile', '/a.pdf'],
    ['RznModule.stop'],
  ]);
});

test('each listener receives the engine’s events until it is removed', () => {
  const listener = vi.fn();
  const removeFirst = rzn.events.addPlaybackStatusChangedListener(({ status }) => listener('first', status));
  const removeSecond = rzn.events.addPlaybackStatusChangedListener(({ status }) => listener('second', status));
  engine.statusListeners.emit(playbackStatus.playing);
  removeFirst();
  engine.statusListeners.emit(playbackStatus.paused);
  removeSecond();
  engine.statusListeners.emit(playbackStatus.stopped);
  // Playing is 0 and paused is 1. The first listener misses the pause, and nobody hears the stop,
  // because both are removed by then.
  expect(listener.mock.calls).toEqual([
    ['first', 0],
    ['second', 0],
    ['second', 1],
  ]);
});
