/*
 * Measures with fake timers when `firstScreenPromise` resolves, for slow content and for a page
 * that scrolls. The store is replaced by a flag that the tests change before they render again.
 */
import { act, fireEvent, render } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';

/**
 * Hoisted because the `vi.mock` calls run before the other statements of the module.
 */
const firstContent = vi.hoisted(() => ({ isLoading: true }));
vi.mock('@/store', () => ({ useValues: () => [firstContent.isLoading] }));
vi.mock('./firstContent', () => ({ getIsFirstContentLoading: null }));
vi.mock('@/core', () => import('@/core/useTimeout'));

afterEach(() => void vi.useRealTimers());

const advanceTime = (time: number) => act(() => vi.advanceTimersByTimeAsync(time));

async function renderWatcher() {
  // The promise belongs to the module and resolves only once, so each test needs a fresh copy of
  // it.
  vi.resetModules();
  const { firstScreenPromise, FirstScreenWatcher } = await import('./FirstScreenWatcher');
  const loadDeferredCode = vi.fn();
  void firstScreenPromise.then(loadDeferredCode);
  vi.useFakeTimers();
  const { container, rerender } = render(<FirstScreenWatcher />);
  return { loadDeferredCode, container, rerender: () => rerender(<FirstScreenWatcher />) };
}

// After the render delay of 600 ms, 400 ms without scrolling must pass, which gives 1000. In the
// last case, 3900 + 600 would be too late, so the limit of 3600 ms applies: 3600 + 400 = 4000.
test.each([
  ['one second after content that loads immediately', 0, 1000],
  ['one second after content that loads slowly', 2500, 3500],
  ['after at most four seconds if the user doesn’t scroll', 3900, 4000],
])('deferred code loads %s', async (_name, loadingTime, expectedTime) => {
  firstContent.isLoading = true;
  const { loadDeferredCode, rerender } = await renderWatcher();
  await advanceTime(loadingTime);
  firstContent.isLoading = false;
  rerender();
  await advanceTime(expectedTime - loadingTime - 1);
  expect(loadDeferredCode).not.toHaveBeenCalled();
  await advanceTime(1);
  expect(loadDeferredCode).toHaveBeenCalled();
});

// The last of the 30 scrolls after the initial one is at 3000 ms, and 400 ms later the code loads.
// With 200, scrolling outlasts the loop, and the wait ends 10 seconds after the render delay: 600
// + 10,000.
test.each([
  ['after the user has stopped scrolling', 30, 3400],
  ['even if the page never stops scrolling', 200, 10_600],
])('deferred code loads %s', async (_name, scrollCount, expectedTime) => {
  firstContent.isLoading = false;
  const { loadDeferredCode, container } = await renderWatcher();
  let loadedAt = 0;
  for (let time = 0; !loadedAt && time < 15_000; time += 100) {
    // Time is checked in steps of 100 ms, before the next scroll event.
    if (loadDeferredCode.mock.calls.length > 0) loadedAt = time;
    if (time / 100 <= scrollCount) fireEvent.scroll(container);
    await advanceTime(100);
  }
  expect(loadedAt).toBe(expectedTime);
});
