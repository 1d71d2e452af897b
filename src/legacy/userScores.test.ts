import { expect, test } from 'vitest';
import type { VLScore } from '@/records/VLScore';
import { createAppStore } from '@/store';
import {
  getMyScoreIds,
  getMyScoresSorting,
  getMyScoresSortingReselect,
  getUserScoreIds,
  getUserScoresCurrentPage,
  getUserScoresMap,
  getUserScoresSorting,
  replaceUserScoresAction,
  setSortingOfUserScoresAction,
  type UploadsList,
  UserScoresReducer,
} from './userScores';

const signedIn = { auth: { user: { id: 7 } } };
const createStore = () => createAppStore({ storeTree: { userScores: UserScoresReducer, modules: () => signedIn } });

const page = (userId: UploadsList, currentPage: number, ...ids: number[]) =>
  replaceUserScoresAction({
    userId,
    currentPage,
    scores: ids.map((id) => ({ id, title: `Page ${currentPage}` }) as VLScore),
    totalPages: 3,
    totalItems: 5,
    endReached: false,
  });

test('pages follow each other without repeats, page 1 begins anew', () => {
  const store = createStore();
  store.dispatch(page(7, 1, 1, 2));
  store.dispatch(page(7, 2, 2, 3));
  store.dispatch(page(8, 1, 4));
  expect(getUserScoreIds(7, store.getState())).toEqual([1, 2, 3]);
  expect(getUserScoresMap(7, store.getState())[2]?.title).toBe('Page 2');
  expect(getUserScoresCurrentPage(7, store.getState())).toBe(2);

  store.dispatch(page(7, 1, 5));
  expect([getUserScoreIds(7, store.getState()), getMyScoreIds(store.getState())]).toEqual([[5], []]);
  expect(Object.keys(getUserScoresMap(7, store.getState()))).toEqual(['1', '2', '3', '4', '5']);
});

test('a sorting outlives the lists and is the same object for a component', () => {
  const store = createStore();
  expect(getMyScoresSorting(store.getState())).toBeUndefined();
  expect(getMyScoresSorting(store.getState(), true)).toEqual({ order: 'desc', kind: 'date_updated' });

  store.dispatch(setSortingOfUserScoresAction({ userId: 'mine', sortKind: 'views', sortOrder: 'asc' }));
  store.dispatch(page('mine', 1, 1));
  const sorting = getMyScoresSortingReselect(store.getState());
  store.dispatch({ type: 'ANOTHER' });
  expect(sorting).toEqual({ order: 'asc', kind: 'views' });
  expect(getMyScoresSortingReselect(store.getState())).toBe(sorting);
  expect(getUserScoresSorting(8, store.getState())).toBeUndefined();
});

test('a guest has no scores', () => {
  expect(getMyScoreIds({ modules: { auth: { user: null } } })).toEqual([]);
  expect(getMyScoresSorting({})).toBeUndefined();
});
