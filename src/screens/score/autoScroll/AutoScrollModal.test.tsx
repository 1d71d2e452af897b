/*
 * Checks that the delayed start after switching auto-scroll on never undoes what the user did in
 * the meantime. Fake timers stand in for the one-second delay, and the real store shows whether
 * the score ends up playing.
 */
import { act, fireEvent, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { renderInApp } from '@/modules/render.test.setup';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { toggleScorePlay } from '@/modules/score/scoreThunks';
import '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { AutoScrollModal } from './AutoScrollModal';

const togglePlay = () => store.dispatch(toggleScorePlay());

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test.each([
  ['starts to play', 0, true],
  ['keeps playing if the user has pressed Play in the meantime', 1, true],
  ['stays paused if the user has played and paused it in the meantime', 2, false],
])('after auto-scroll is turned on, the score %s', (_, pressCount, isPlaying) => {
  store.dispatch(scoreStoreChunk.actions.setIsPlaying(false));
  const noop = () => {};
  renderInApp(
    <AutoScrollModal isVisible landscape={false} onClose={noop} openSettingsModal={noop} onPlay={togglePlay} />,
  );
  fireEvent.click(screen.getByRole('switch', { name: 'Auto-scroll' }));
  // Each press gets its own `act`, so the modal's effect sees `isPlaying` turn true and cancels
  // the delayed start before the next press.
  for (let i = 0; i < pressCount; i++) act(togglePlay);
  // Must cover the modal's whole `followUpDelay`, or the first case would still be paused.
  act(() => void vi.advanceTimersByTime(1000));
  expect(getStoreValue(scoreStoreChunk.props.getIsPlaying)).toBe(isPlaying);
});
