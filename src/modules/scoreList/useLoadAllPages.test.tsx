/*
 * Leads one small list through the states of `useLoadAllPages`, from a partial list to a complete
 * one, and counts the requests on the way.
 */
import { Text } from 'react-native';
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { renderInApp } from '@/modules/render.test.setup';
import { useLoadAllPages } from './useLoadAllPages';

prepareApp();

test('"Nothing found" only appears once all pages have loaded, and not after a failure', async () => {
  // False means that a page failed, which brings up the "Try again" button.
  const loadRemaining = vi.fn(async () => false);
  function List(state: { isNeeded: boolean; isLoading: boolean; isComplete: boolean }) {
    return useLoadAllPages({ ...state, loadRemaining }) ?? <Text>Nothing found</Text>;
  }
  const partialState = { isNeeded: true, isLoading: false, isComplete: false };
  const { rerender } = renderInApp(<List {...partialState} isNeeded={false} />);
  rerender(<List {...partialState} isLoading />);
  // No request yet: first the pages weren't needed, then another load was running.
  expect([loadRemaining.mock.calls.length, screen.queryByText('Nothing found')]).toEqual([0, null]);
  rerender(<List {...partialState} />);
  await userEvent.click(await screen.findByRole('button', { name: 'Try again' }));
  // One call comes from the effect, the other from the button.
  expect(loadRemaining).toHaveBeenCalledTimes(2);
  // A refresh has reduced the list to its first page.
  rerender(<List {...partialState} isLoading />);
  // The end of `isLoading` turns `shouldLoad` on again, so the effect runs a third time.
  rerender(<List {...partialState} />);
  expect(loadRemaining).toHaveBeenCalledTimes(3);
  rerender(<List {...partialState} isComplete />);
  expect(screen.getByText('Nothing found')).toBeTruthy();
});
