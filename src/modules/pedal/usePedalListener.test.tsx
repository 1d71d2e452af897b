import { act } from '@testing-library/react';
import { beforeEach, expect, test, vi } from 'vitest';
import { releaseKey } from '@platform/device/hardwareKeys';
import { clearCalls, getCalls } from '@platform/deviceHooks';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { renderScreens } from '@/modules/render.test.setup';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { showScreen, startAnew } from '@/modules/startedApp.test.setup';
import { setEventReporter } from '@/reporting';
import { getStoreValue, store } from '@/store';
import { usePedalListener } from './usePedalListener';

const { getIsAutoScrollOfferVisible, getIsPlaying, getIsVerticalScroll } = scoreStoreChunk.props;
const { incrementOpenScoreCount, setIsKeyboardVisible, setIsVerticalScroll, setPedalSettingsCustom } =
  scoreStoreChunk.actions;
const reported = vi.fn();

function Score() {
  usePedalListener();
  return null;
}

const keys = { playPause: '66', nextPage: '93', prevPage: 'MediaPrevious', autoScroll: '62' };

beforeEach(async () => {
  await startAnew();
  setEventReporter(reported);
  reported.mockClear();
  showScreen({ id: 1001 });
  for (const [activeKey, activeCode] of Object.entries(keys)) {
    store.dispatch(setPedalSettingsCustom({ activeKey, activeCode }));
  }
  renderScreens([
    { name: Screen.score, component: Score },
    { name: Screen.comments, component: () => null },
  ]);
});

test('keys turn pages, switch the scrolling and play; one without a number is known by its name', () => {
  clearCalls();
  releaseKey('PageDown');
  releaseKey('MediaPrevious');
  expect(getCalls().map(({ api }) => api)).toEqual(['RznModule.setNextPage', 'RznModule.setPrevPage']);

  releaseKey(' ');
  expect(getStoreValue(getIsVerticalScroll)).toBe(true);
  releaseKey(' ');
  expect(getStoreValue(getIsVerticalScroll)).toBe(false);
  releaseKey('Enter');
  expect(getStoreValue(getIsPlaying)).toBe(true);
});

test('a key without a task is reported and does nothing', () => {
  releaseKey('z');
  expect(reported).toHaveBeenCalledExactlyOnceWith(
    'Score: key press',
    expect.objectContaining({ isActiveKeyCode: false }),
  );
});

test('a score below another screen hears no key', () => {
  act(() => NavigationService.navigate(Screen.comments));
  releaseKey('Enter');
  expect(getStoreValue(getIsPlaying)).toBe(false);
  act(() => void NavigationService.goBack());
  releaseKey('Enter');
  expect(getStoreValue(getIsPlaying)).toBe(true);
});

test('a score above another one hears the keys, and so does the one below once it is in front', () => {
  act(() => NavigationService.navigate(Screen.score, { score: { id: 1002 } }));
  expect(NavigationService.getState()?.routes).toHaveLength(2);
  releaseKey('Enter');
  expect(getStoreValue(getIsPlaying)).toBe(true);
  act(() => void NavigationService.goBack());
  releaseKey('Enter');
  expect(getStoreValue(getIsPlaying)).toBe(false);
});

test('a score hears no key while its user has to sign in again', () => {
  store.dispatch(authStoreChunk.actions.endSession());
  releaseKey('Enter');
  expect(getStoreValue(getIsPlaying)).toBe(false);
});

test.each([
  ['at the first score', 1, [], false],
  ['at the second score', 2, [], true],
  ['at the third score', 3, [], false],
  ['with the keyboard shown', 2, [setIsKeyboardVisible(true)], false],
  ['when the score scrolls already', 2, [setIsVerticalScroll(true)], false],
])('play makes the offer to scroll instead, once: %s', (_, openCount, settings, isOffered) => {
  for (let count = 0; count < openCount; count++) store.dispatch(incrementOpenScoreCount());
  settings.forEach((action) => store.dispatch(action));
  releaseKey('Enter');
  expect([getIsAutoScrollOfferVisible, getIsPlaying].map(getStoreValue)).toEqual([isOffered, !isOffered]);
  if (!isOffered) return;
  releaseKey('Enter');
  expect(getStoreValue(getIsPlaying)).toBe(true);
});
