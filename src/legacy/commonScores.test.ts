/*
 * Runs the reducer in a store and checks the resulting state through the selectors. A table of
 * action sequences covers replaced and extended lists, totals, deletion and page counters. Two
 * further tests cover the hub selectors and a state that doesn't contain the slice.
 */
import { expect, test } from 'vitest';
import { hubNewForYouInfo } from '@/records/hubs';
import type { VLScore } from '@/records/VLScore';
import { createAppStore, type RootState } from '@/store';
import { removeScoreFromLists, ExploreReducer, getCommonScoresState, getHubInfo, getHubsList } from './commonScores';

/**
 * Mounts just this slice, under the key that its selectors read.
 */
const createStore = () => createAppStore({ storeTree: { commonScores: ExploreReducer } });
/**
 * The cast allows scores that have only an id, which is the field that deletion compares.
 */
const createScores = (...ids: number[]) => ids.map((id) => ({ id }) as VLScore);

/** Each row has the dispatched actions and the expected state. */
test.each<[string, { type: string; [field: string]: unknown }[], object]>([
  [
    'a new page of results is appended, and the key of each score is its position',
    [
      { type: 'REPLACE_SCORES_EXPLORE', scores: createScores(1, 2), total: 3 },
      { type: 'APPEND_SCORES_EXPLORE', scores: createScores(3) },
    ],
    {
      scores: [
        { id: 1, key: '0' },
        { id: 2, key: '1' },
        { id: 3, key: '2' },
      ],
      total: 3,
    },
  ],
  [
    'results without a total keep the previous total',
    [
      { type: 'REPLACE_SCORES_EXPLORE', scores: createScores(1), total: 30 },
      { type: 'REPLACE_SCORES_EXPLORE', scores: [] },
    ],
    { scores: [], total: 30 },
  ],
  [
    'a total of null replaces the previous total',
    [
      { type: 'REPLACE_SCORES_LIBRARY', scores: createScores(1), total: 30 },
      { type: 'REPLACE_SCORES_LIBRARY', scores: [], total: null },
    ],
    { libraryScores: [], totalLibrary: null },
  ],
  [
    'a deleted score is removed from all lists',
    [
      { type: 'REPLACE_SCORES_EXPLORE', scores: createScores(1, 2) },
      { type: 'CHANGE_PERSONAL_SCORES', personalScores: { items: createScores(2, 3), page: 1 } },
      { type: 'CHANGE_RECENTLY_SCORES', recentlyScores: createScores(2) },
      { type: 'CHANGE_HUB_SCORES', hubId: 5, scores: { items: createScores(2, 4), info: { totalCount: 30 } } },
      removeScoreFromLists(2),
    ],
    {
      scores: [{ id: 1, key: '0' }],
      personalScores: { items: createScores(3), page: 0 },
      recentlyScores: [],
      hubScores: { 5: { items: createScores(4), info: { totalCount: 29 } } },
    },
  ],
  [
    'a page of the feed can be added to an empty feed',
    [{ type: 'CHANGE_PERSONAL_SCORES_MORE', page: 2, pageCount: 4, moreItems: createScores(1) }],
    { personalScores: { page: 2, pageCount: 4, items: createScores(1) } },
  ],
  [
    'loading more scores of an artist increments the page number',
    [
      { type: 'SET_SCORES_ARTIST', artistScores: createScores(1) },
      { type: 'LOAD_MORE_SCORES_ARTIST', artistScores: createScores(2) },
    ],
    { artistScores: createScores(1, 2), artistPage: 3 },
  ],
  [
    'the scores of artists and compositions are cleared together',
    [
      { type: 'LOAD_MORE_SCORES_ARTIST', artistScores: createScores(2) },
      { type: 'LOAD_MORE_SCORES_COMPOSITION', compositionScores: createScores(2) },
      { type: 'CLEAR_SCORES_COMPOSITIONS_ARTIST' },
    ],
    { artistScores: [], artistPage: 2, compositionScores: [], compositionPage: 2 },
  ],
])('%s', (_, actions, expected) => {
  // Each row gets its own store and so starts from the initial state. The row with the empty feed
  // relies on this.
  const store = createStore();
  actions.forEach((action) => store.dispatch(action));
  // Fields that a row doesn't list are ignored, but arrays must have the same length, so a score
  // that wasn't removed from a list makes the row fail.
  expect(getCommonScoresState(store.getState())).toMatchObject(expected);
});

test('the new-for-you hub is always listed, and its info can’t be replaced', () => {
  const store = createStore();
  const info = { ...hubNewForYouInfo, title: 'Another' };
  // The reducer does store this info under 9999, but the selector returns the constant for that id
  // before it looks at the stored map.
  store.dispatch({ type: 'CHANGE_HUB_INFO', hubId: 9999, info });
  store.dispatch({ type: 'CHANGE_HUB_INFO', hubId: 5, info });
  const state = store.getState();
  expect(getHubInfo(state, 9999)).toBe(hubNewForYouInfo);
  expect(getHubInfo(state, 5)).toBe(info);
  expect(getHubInfo(state, 6)).toBeNull();
  // No hubs were stored here, so all three ids come from applying addHubNewForYou to an empty
  // list.
  expect(getHubsList(state).map(({ id }) => id)).toEqual([9999, 111, 538]);
});

test('selectors return initial values until the legacy reducers are in the store', () => {
  // Without a commonScores key, the slice selector falls back to the reducer's initial state.
  const emptyState: RootState = {};
  expect(getCommonScoresState(emptyState).recentlyScores).toEqual([]);
});
