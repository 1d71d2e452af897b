import { act, fireEvent, render } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';

const screen = vi.hoisted(() => ({ isLoading: true }));
vi.mock('@/store', () => ({ useValues: () => [screen.isLoading] }));
vi.mock('./firstContent', () => ({ getIsFirstContentLoading: null }));
vi.mock('@/core', () => import('@/core/useTimeout'));

afterEach(() => void vi.useRealTimers());

const pass = (time: number) => act(() => vi.advanceTimersByTimeAsync(time));

async function open() {
  vi.resetModules();
  const { afterFirstScreen, FirstScreenWatcher } = await import('./FirstScreenWatcher');
  const late = vi.fn();
  void afterFirstScreen.then(late);
  vi.useFakeTimers();
  const { container, rerender } = render(<FirstScreenWatcher />);
  return { late, container, redraw: () => rerender(<FirstScreenWatcher />) };
}

test.each([
  ['comes at once', 0, 1000],
  ['is slow', 2500, 3500],
  ['is still awaited', 3900, 4000],
])('late code waits for content that %s', async (_name, loadingTime, releaseTime) => {
  screen.isLoading = true;
  const { late, redraw } = await open();
  await pass(loadingTime);
  screen.isLoading = false;
  redraw();
  await pass(releaseTime - loadingTime - 1);
  expect(late).not.toHaveBeenCalled();
  await pass(1);
  expect(late).toHaveBeenCalled();
});

test.each([
  ['until the user has scrolled to an end', 30, 3400],
  ['not for a page that scrolls by itself', 200, 10_600],
])('late code waits %s', async (_name, scrolls, releaseTime) => {
  screen.isLoading = false;
  const { late, container } = await open();
  let releasedAt = 0;
  for (let time = 0; !releasedAt && time < 15_000; time += 100) {
    if (late.mock.calls.length > 0) releasedAt = time;
    if (time / 100 <= scrolls) fireEvent.scroll(container);
    await pass(100);
  }
  expect(releasedAt).toBe(releaseTime);
});
