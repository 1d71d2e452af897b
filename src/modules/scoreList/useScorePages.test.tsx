/*
 * Checks that deleting scores between two page requests leaves no gap in the list. It deletes the
 * user's own scores from the first page, loads the rest, then reloads everything and compares the
 * IDs.
 */
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { removeScoreFromLists } from '@/legacy/commonScores';
import { performSearch } from '@/modules/explore/performSearch';
import { signIn, resetApp } from '@/modules/startedApp.test.setup';
import { userScoresService } from '@/modules/uploads/userScoresService';
import { store, StoreProvider } from '@/store';
import { useScorePages } from './useScorePages';

/**
 * Defined once, outside the hook's callback, because a new function on each render would restart
 * the loading.
 */
const requestPage = (page: number) => performSearch({ page });

test('a deleted score disappears from the list at once, and the next pages don’t skip any scores', async () => {
  await resetApp();
  await signIn(1);
  const { result } = renderHook(() => useScorePages(requestPage), {
    wrapper: (props) => <StoreProvider store={store} {...props} />,
  });
  const getIds = () => result.current.scores.map(({ id }) => id);
  await waitFor(() => expect(getIds()).toHaveLength(20));

  const ownScores = result.current.scores.filter(({ authorId }) => authorId === 1);
  // Several deletions shift the later pages by more than one score.
  expect(ownScores.length).toBeGreaterThan(1);
  for (const { id } of ownScores) {
    await userScoresService.deleteUserScoreRequest(id);
    act(() => void store.dispatch(removeScoreFromLists(id)));
    expect(getIds()).not.toContain(id);
  }
  await act(() => result.current.loadRemaining());
  const ids = getIds();
  act(() => result.current.refresh());
  await waitFor(() => expect(getIds()).toHaveLength(20));
  await act(() => result.current.loadRemaining());
  // The second list was loaded after the deletions, so it serves as the reference.
  expect(ids).toEqual(getIds());
});
