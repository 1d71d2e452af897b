/*
 * Checks that a task still runs from a timer when no idle callback ever comes.
 */
import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test('a task runs even if the browser is never idle', async () => {
  // Returns an ID but never calls back. The stubs must be in place before the import.
  vi.stubGlobal('requestIdleCallback', () => 1);
  vi.stubGlobal('cancelIdleCallback', () => {});
  const { InteractionManager } = await import('./interactionManager');
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const task = vi.fn();
  InteractionManager.runAfterInteractions(task);
  vi.runAllTimers();
  expect(task).toHaveBeenCalledOnce();
});
