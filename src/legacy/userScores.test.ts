/*
 * Checks that the sorting of My Scores is kept apart from its list of scores, and that its
 * selector returns a stable object.
 */
import { expect, test } from 'vitest';
import { emptyPagedList } from '@/records/pagedList';
import { createAppStore } from '@/store';
import {
  getMyScoresSorting,
  getMyScoresSortingReselect,
  getUserScoresSorting,
  replaceUserScoresAction,
  setSortingOfUserScoresAction,
  UserScoresReducer,
} from './userScores';

test('the order of My Scores survives a reload of the list, and its selector is memoized', () => {
  const store = createAppStore({ storeTree: { userScores: UserScoresReducer } });
  expect(getMyScoresSorting(store.getState())).toBeUndefined();
  expect(getMyScoresSorting(store.getState(), true)).toEqual({ order: 'desc', kind: 'date_updated' });

  store.dispatch(setSortingOfUserScoresAction({ userId: 'mine', sortKind: 'views', sortOrder: 'asc' }));
  // Replaces only `scores`; the reducer spreads the existing entry, which keeps the sorting.
  store.dispatch(replaceUserScoresAction('mine', emptyPagedList));
  const sorting = getMyScoresSortingReselect(store.getState());
  store.dispatch({ type: 'ANOTHER' });
  expect(sorting).toEqual({ order: 'asc', kind: 'views' });
  // `toBe` compares identity: an equal but new object would fail here.
  expect(getMyScoresSortingReselect(store.getState())).toBe(sorting);
  // User 8 has no entry, as sorting is stored per list.
  expect(getUserScoresSorting(8, store.getState())).toBeUndefined();
});
