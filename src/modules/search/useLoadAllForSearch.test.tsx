/*
 * Rerenders one small list with changing props to follow the hook from idle to waiting, failed and
 * retried. The number of calls to `loadRemaining` shows when a load starts.
 */
import { Text } from 'react-native';
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { renderInApp } from '@/modules/render.test.setup';
import { useLoadAllForSearch } from './useLoadAllForSearch';

prepareApp();

test('"Nothing found" only appears once all pages have loaded, and not after a failure', async () => {
  // Resolving to false counts as a failed load, which brings up the retry button.
  const loadRemaining = vi.fn(async () => false);
  function List(state: { isSearching: boolean; isLoading: boolean; isWhole: boolean }) {
    return useLoadAllForSearch({ ...state, loadRemaining }) ?? <Text>Nothing found</Text>;
  }
  const partial = { isSearching: true, isLoading: false, isWhole: false };
  const { rerender } = renderInApp(<List {...partial} isSearching={false} />);
  rerender(<List {...partial} isLoading />);
  expect([loadRemaining.mock.calls.length, screen.queryByText('Nothing found')]).toEqual([0, null]);
  rerender(<List {...partial} />);
  await userEvent.click(await screen.findByRole('button', { name: 'Try again' }));
  expect(loadRemaining).toHaveBeenCalledTimes(2);
  // A refresh has reduced the list to its first page.
  rerender(<List {...partial} isLoading />);
  // `shouldLoad` has gone from true to false and is now true again, so the effect runs once more:
  // the third call, after the automatic one and the click.
  rerender(<List {...partial} />);
  expect(loadRemaining).toHaveBeenCalledTimes(3);
  rerender(<List {...partial} isWhole />);
  expect(screen.getByText('Nothing found')).toBeTruthy();
});
