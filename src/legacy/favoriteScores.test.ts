import { expect, test } from 'vitest';
import type { VLScore } from '@/records/VLScore';
import { createAppStore } from '@/store';
import {
  addScoreToFavorites,
  clearFavoritesScores,
  FavoriteReducer,
  getFavoriteScoresState,
  loadMoreFavoriteScores,
  removeScoreFromFavorites,
  updateFavoriteScores,
} from './favoriteScores';

const score = (id: number) => ({ id }) as VLScore;
const twoScores = updateFavoriteScores({ items: [score(1), score(2)], page: 1, pageCount: 2, totalCount: 3 });

test.each<[string, { type: string }, number[], number[], object]>([
  ['a page', twoScores, [1, 2], [1, 2], { page: 1, pageCount: 2, totalCount: 3 }],
  [
    'a further page',
    loadMoreFavoriteScores({ moreItems: [score(3)], page: 2, pageCount: 2 }),
    [1, 2, 3],
    [1, 2, 3],
    { page: 2, totalCount: 3 },
  ],
  ['a new favourite comes first', addScoreToFavorites(score(9)), [9, 1, 2], [1, 2, 9], { page: 1, totalCount: 3 }],
  ['an id is there once', addScoreToFavorites(score(2)), [2, 1, 2], [1, 2], {}],
  ['a removed one', removeScoreFromFavorites(score(1)), [2], [2], { totalCount: 3 }],
  ['signing out', clearFavoritesScores(), [], [], { page: 0, pageCount: 0, totalCount: 0 }],
])('favourites: %s', (_, action, items, ids, paging) => {
  const store = createAppStore({ storeTree: { favoriteScores: FavoriteReducer } });
  store.dispatch(twoScores);
  store.dispatch(action);
  const { scores, scoreIds } = getFavoriteScoresState(store.getState());
  expect(scores.items.map(({ id }) => id)).toEqual(items);
  expect(scoreIds).toEqual(ids);
  expect(scores).toMatchObject(paging);
});
