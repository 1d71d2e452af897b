/*
 * Navigates between an empty screen and score screens that do nothing but run the hook, then
 * checks the last recorded device calls. Fake timers make it possible to step exactly to the
 * delays for rotation. The steps build on each other, so their order matters.
 */
import { act } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { clearDeviceCalls, getDeviceCalls } from '@platform/deviceHooks';
import { changeScreenKeepAwakeStatus } from '@/legacy/settings';
import { prepareApp } from '@/modules/app.test.setup';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { renderScreens } from '@/modules/render.test.setup';
import { store } from '@/store';
import { useInitScore } from './useInitScore';

prepareApp();

const Empty = () => null;

function Score() {
  useInitScore();
  return null;
}

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const openScore = (id: number) => act(() => NavigationService.navigate(Screen.score, { score: { id } }));
const goBack = () => act(() => void NavigationService.goBack());
const advanceTime = (time: number) => act(() => void vi.advanceTimersByTime(time));
/**
 * Matches by prefix, so 'Orientation.' finds the newest call of any of its methods.
 */
const getLastCall = (api: string) => getDeviceCalls().findLast((call) => call.api.startsWith(api));
const getOrientationCall = () => getLastCall('Orientation.')?.api.split('.')[1];

test('the score on screen can rotate and follows the keep-awake setting, even after going back from another score', () => {
  renderScreens([
    { name: Screen.browse, component: Empty },
    { name: Screen.score, component: Score },
  ]);
  // Drops the calls made while the first screen rendered, so that the check at 499 ms sees only
  // those of the score.
  clearDeviceCalls();
  openScore(1);
  advanceTime(499);
  expect(getOrientationCall()).toBeUndefined();
  advanceTime(1);
  expect(getOrientationCall()).toBe('unlockAllOrientations');

  openScore(2);
  // Both waits exceed the longest delay, 1000 ms, so a lock left pending by the second score would
  // show up.
  advanceTime(1000);
  goBack();
  advanceTime(2000);
  expect(getOrientationCall()).toBe('unlockAllOrientations');
  // The closing score has turned keep-awake off, so the one below must turn it on again when it
  // gets focus.
  expect(getLastCall('GeneralModule.keepAwake')?.args).toEqual([true]);

  act(() => store.dispatch(changeScreenKeepAwakeStatus()));
  expect(getLastCall('GeneralModule.keepAwake')?.args).toEqual([false]);
  act(() => store.dispatch(changeScreenKeepAwakeStatus()));
  expect(getLastCall('GeneralModule.keepAwake')?.args).toEqual([true]);

  // No score is in front now, so the lock follows after 1000 ms.
  goBack();
  advanceTime(1000);
  expect(getOrientationCall()).toBe('lockToPortrait');
  expect(getLastCall('GeneralModule.keepAwake')?.args).toEqual([false]);
});
