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

const score = (id: number) => ({ id }) as VLScore;
const info = { currentPage: 1, pageCount: 2, perPage: 2, totalCount: 3 };
const twoScores = updateFavoriteScores({ items: [score(1), score(2)], info });

test.each<[string, { type: string }, number[], number]>([
  ['a new favourite comes first', addScoreToFavorites(score(9)), [9, 1, 2], 3],
  ['one that is there already is there once', addScoreToFavorites(score(2)), [2, 1], 3],
  ['a removed one', removeScoreFromFavorites(score(1)), [2], 2],
  ['one that is removed before its page has come', removeScoreFromFavorites(score(3)), [1, 2], 3],
  ['signing out', clearFavoritesScores(), [], 0],
])('favourites: %s', (_, action, ids, totalCount) => {
  const store = createAppStore({ storeTree: { favoriteScores: FavoriteReducer } });
  store.dispatch(twoScores);
  store.dispatch(action);
  expect(getFavoritesScores(store.getState()).map(({ id }) => id)).toEqual(ids);
  expect(getFavoritesScoresTotalCount(store.getState())).toBe(totalCount);
});
