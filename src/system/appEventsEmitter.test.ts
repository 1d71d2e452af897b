import { expect, test, vi } from 'vitest';
import { appEventsEmitter } from './appEventsEmitter';

test('an event that comes before its sheet opens it once it is there, and only once', () => {
  const [first, second] = [vi.fn(), vi.fn()];
  appEventsEmitter.emit('presentScoreRate', { id: 1 }, 'playback');
  const remove = appEventsEmitter.on('presentScoreRate', first);
  expect(first.mock.calls).toEqual([[{ id: 1 }, 'playback']]);
  remove();
  appEventsEmitter.on('presentScoreRate', second);
  expect(second).not.toHaveBeenCalled();
});

test('an event that has waited in vain opens nothing later', () => {
  const open = vi.fn();
  appEventsEmitter.emit('presentScoreMixer');
  appEventsEmitter.dropWaiting();
  appEventsEmitter.on('presentScoreMixer', open);
  expect(open).not.toHaveBeenCalled();
});
