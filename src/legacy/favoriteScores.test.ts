/*
 * Checks how adding, removing and clearing favorites change the loaded list and its total. Each
 * row gets its own store, which first loads a page and then handles the row's action.
 */
import { expect, test } from 'vitest';
import type { VLScore } from '@/records/VLScore';
import { createAppStore } from '@/store';
import {
  addScoreToFavorites,
  clearFavoritesScores,
  FavoriteReducer,
  getFavoritesScores,
  getFavoritesScoresTotalCount,
  removeScoreFromFavorites,
  updateFavoriteScores,
} from './favoriteScores';

const createScore = (id: number) => ({ id }) as VLScore;
/**
 * The total is one more than the two loaded scores, so score 3 can stand for a favorite on a page
 * that hasn't loaded.
 */
const info = { currentPage: 1, pageCount: 2, perPage: 2, totalCount: 3 };
const loadAction = updateFavoriteScores({ items: [createScore(1), createScore(2)], info });

test.each<[string, { type: string }, number[], number]>([
  ['a new one comes first, and the total stays', addScoreToFavorites(createScore(9)), [9, 1, 2], 3],
  ['one that is added again moves to the front', addScoreToFavorites(createScore(2)), [2, 1], 3],
  ['a removed one reduces the total', removeScoreFromFavorites(createScore(1)), [2], 2],
  [
    'removing one that hasn’t loaded changes neither the list nor the total',
    removeScoreFromFavorites(createScore(3)),
    [1, 2],
    3,
  ],
  ['clearing them resets the total', clearFavoritesScores(), [], 0],
])('favorites: %s', (_, action, ids, totalCount) => {
  // The key has to be `favoriteScores`, because the selectors look the slice up by it and
  // otherwise return the initial state.
  const store = createAppStore({ storeTree: { favoriteScores: FavoriteReducer } });
  store.dispatch(loadAction);
  store.dispatch(action);
  expect(getFavoritesScores(store.getState()).map(({ id }) => id)).toEqual(ids);
  expect(getFavoritesScoresTotalCount(store.getState())).toBe(totalCount);
});
