import { expect, test, vi } from 'vitest';
import { appEventsEmitter } from './appEventsEmitter';

test('an event emitted before its sheet exists opens the sheet later, and only once', () => {
  const [first, second] = [vi.fn(), vi.fn()];
  appEventsEmitter.emit('presentScoreRate', { id: 1 }, 'playback');
  const remove = appEventsEmitter.on('presentScoreRate', first);
  expect(first.mock.calls).toEqual([[{ id: 1 }, 'playback']]);
  remove();
  appEventsEmitter.on('presentScoreRate', second);
  expect(second).not.toHaveBeenCalled();
});

test('an event that was discarded by dropWaiting doesn’t open its sheet later', () => {
  const open = vi.fn();
  appEventsEmitter.emit('presentScoreMixer');
  appEventsEmitter.dropWaiting();
  appEventsEmitter.on('presentScoreMixer', open);
  expect(open).not.toHaveBeenCalled();
});
