import { expect, test, vi } from 'vitest';
import { appEventsEmitter } from './appEventsEmitter';

test('an event emitted before its sheet exists opens the sheet later, and only once', () => {
  const [firstListener, secondListener] = [vi.fn(), vi.fn()];
  appEventsEmitter.emit('presentScoreRate', { id: 1 }, 'playback');
  const unsubscribe = appEventsEmitter.on('presentScoreRate', firstListener);
  expect(firstListener.mock.calls).toEqual([[{ id: 1 }, 'playback']]);
  unsubscribe();
  appEventsEmitter.on('presentScoreRate', secondListener);
  expect(secondListener).not.toHaveBeenCalled();
});

test('an event that was discarded by clearPendingEvents doesn’t open its sheet later', () => {
  const openSheet = vi.fn();
  appEventsEmitter.emit('presentScoreMixer');
  appEventsEmitter.clearPendingEvents();
  appEventsEmitter.on('presentScoreMixer', openSheet);
  expect(openSheet).not.toHaveBeenCalled();
});
