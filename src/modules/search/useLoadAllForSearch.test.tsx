import { Text } from 'react-native';
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { renderInApp } from '@/modules/render.test.setup';
import { useLoadAllForSearch } from './useLoadAllForSearch';

prepareApp();

test('"nothing found" waits for all pages, and isn’t said when one of them fails', async () => {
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
  // A refresh has cut the list back to its first page.
  rerender(<List {...partial} isLoading />);
  rerender(<List {...partial} />);
  expect(loadRemaining).toHaveBeenCalledTimes(3);
  rerender(<List {...partial} isWhole />);
  expect(screen.getByText('Nothing found')).toBeTruthy();
});
