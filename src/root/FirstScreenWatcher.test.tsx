import { act, render } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';

const screen = vi.hoisted(() => ({ isLoading: true }));
vi.mock('@/store', () => ({ useValues: () => [screen.isLoading] }));
vi.mock('@/modules/explore/exploreSelectors', () => ({ getIsExploreLoading: null }));
vi.mock('@/core', () => import('@/core/useTimeout'));

afterEach(() => void vi.useRealTimers());

test.each([
  ['comes at once', 0, 1000],
  ['is slow', 2500, 3500],
  ['is still awaited', 3900, 4000],
])('late code waits for content that %s', async (_name, loadingTime, releaseTime) => {
  vi.resetModules();
  const { afterFirstScreen, FirstScreenWatcher } = await import('./FirstScreenWatcher');
  const late = vi.fn();
  void afterFirstScreen.then(late);
  vi.useFakeTimers();
  const pass = (time: number) => act(() => vi.advanceTimersByTimeAsync(time));

  screen.isLoading = true;
  const { rerender } = render(<FirstScreenWatcher />);
  await pass(loadingTime);
  screen.isLoading = false;
  rerender(<FirstScreenWatcher />);
  await pass(releaseTime - loadingTime - 1);
  expect(late).not.toHaveBeenCalled();
  await pass(1);
  expect(late).toHaveBeenCalled();
});
