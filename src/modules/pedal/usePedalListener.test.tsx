/*
 * Tests the pedal listener through the running app: released keys go in, and the store, the device
 * calls or the reported events show what came of them. The score screen is only a stub that calls
 * the hook, so whatever happens comes from the listener. Before each test, the app is reset, a
 * score is opened and one key is assigned to each action, which the tests rely on.
 */
import { act } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { emitKeyRelease } from '@platform/device/hardwareKeys';
import { clearDeviceCalls, getDeviceCalls } from '@platform/deviceHooks';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { renderScreens } from '@/modules/render.test.setup';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { reportEvent, mockOpenScore, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { usePedalListener } from './usePedalListener';

const { getIsAutoScrollOfferVisible, getIsPlaying, getIsVerticalScroll } = scoreStoreChunk.props;
const { incrementOpenScoreCount, setIsKeyboardVisible, setIsVerticalScroll, setPedalSettingsCustom } =
  scoreStoreChunk.actions;

function Score() {
  usePedalListener();
  return null;
}

/**
 * Values as `getKeyCode` returns them: Enter, PageDown and the space bar have a key code, while
 * MediaPrevious has none and is stored by its name.
 */
const keys = { playPause: '66', nextPage: '93', prevPage: 'MediaPrevious', autoScroll: '62' };

beforeEach(async () => {
  await resetApp();
  mockOpenScore({ id: 1001 });
  for (const [activeKey, activeCode] of Object.entries(keys)) {
    store.dispatch(setPedalSettingsCustom({ activeKey, activeCode }));
  }
  renderScreens([
    { name: Screen.score, component: Score },
    { name: Screen.comments, component: () => null },
  ]);
});

test('assigned keys turn pages, toggle auto-scroll and play, even if they have no key code', () => {
  // Drops the calls made during setup, because the next check expects exactly the two page turns.
  clearDeviceCalls();
  emitKeyRelease('PageDown');
  emitKeyRelease('MediaPrevious');
  expect(getDeviceCalls().map(({ api }) => api)).toEqual(['RznModule.setNextPage', 'RznModule.setPrevPage']);

  emitKeyRelease(' ');
  expect(getStoreValue(getIsVerticalScroll)).toBe(true);
  // The action inverts what the store holds, so the same key turns auto-scroll off again.
  emitKeyRelease(' ');
  expect(getStoreValue(getIsVerticalScroll)).toBe(false);
  emitKeyRelease('Enter');
  expect(getStoreValue(getIsPlaying)).toBe(true);
});

test('an unassigned key is reported but does nothing', () => {
  emitKeyRelease('z');
  // The handler reports a key before it runs any action, so a key without one still gives an
  // event.
  expect(reportEvent).toHaveBeenCalledExactlyOnceWith(
    'Score: key press',
    expect.objectContaining({ isActiveKeyCode: false }),
  );
});

test('keys don’t control a score while another screen is open above it', () => {
  // The score stays mounted below the comments but loses focus, which has to end its listening
  // until the user goes back.
  act(() => NavigationService.navigate(Screen.comments));
  emitKeyRelease('Enter');
  expect(getStoreValue(getIsPlaying)).toBe(false);
  act(() => void NavigationService.goBack());
  emitKeyRelease('Enter');
  expect(getStoreValue(getIsPlaying)).toBe(true);
});

test('if a second score is opened above the first, keys control the second until the user goes back', () => {
  act(() => NavigationService.navigate(Screen.score, { score: { id: 1002 } }));
  // Makes sure that `navigate` has opened a second score instead of staying on the first.
  expect(NavigationService.getState()?.routes).toHaveLength(2);
  emitKeyRelease('Enter');
  // If both screens reacted to the key, playback would start and stop at once, and this would be
  // false.
  expect(getStoreValue(getIsPlaying)).toBe(true);
  act(() => void NavigationService.goBack());
  emitKeyRelease('Enter');
  // The store has one playing state for both scores, so this key press pauses what the second
  // score started.
  expect(getStoreValue(getIsPlaying)).toBe(false);
});

test('keys don’t control a score after the session has ended', () => {
  store.dispatch(authStoreChunk.actions.endSession());
  emitKeyRelease('Enter');
  expect(getStoreValue(getIsPlaying)).toBe(false);
});

// Columns: title, how many scores were opened, actions to dispatch first, and whether the offer
// appears instead of playback.
test.each([
  ['plays in the first score that a user opens', 1, [], false],
  ['offers auto-scroll once in the second score that a user opens', 2, [], true],
  ['plays in the third score that a user opens', 3, [], false],
  ['plays while the piano keyboard is shown', 2, [setIsKeyboardVisible(true)], false],
  ['plays if auto-scroll is on', 2, [setIsVerticalScroll(true)], false],
])('the play key %s', (_, openCount, setupActions, isOffered) => {
  for (let count = 0; count < openCount; count++) store.dispatch(incrementOpenScoreCount());
  setupActions.forEach((action) => store.dispatch(action));
  emitKeyRelease('Enter');
  // Offer and playback exclude each other: the second row expects [true, false], the others
  // [false, true].
  expect([getIsAutoScrollOfferVisible, getIsPlaying].map(getStoreValue)).toEqual([isOffered, !isOffered]);
  if (!isOffered) return;
  // The offer comes only once, so the next press plays.
  emitKeyRelease('Enter');
  expect(getStoreValue(getIsPlaying)).toBe(true);
});
