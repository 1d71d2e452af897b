/*
 * Checks how the reducer handles pages and filters by running actions through it directly, with no
 * store and no requests. Each case folds its actions over the initial state, so the cases share
 * nothing.
 */
import { expect, test } from 'vitest';
import { ebooksStoreChunk } from './ebooksStoreChunk';

const { actions } = ebooksStoreChunk;
const applyActions = (...sentActions: Parameters<typeof ebooksStoreChunk>[1][]) =>
  sentActions.reduce(ebooksStoreChunk, ebooksStoreChunk.getInitialState());

test('later pages are appended, and a search with a selected filter doesn’t change the list of filters', () => {
  const piano = { instrument: [{ id: 1, name: 'Piano' }] };
  const firstPage = { ebooks: [{ id: 1 }], page: 1, filters: piano, selectedFilters: null };
  const nextPage = { ebooks: [{ id: 2 }], page: 2, filters: {}, selectedFilters: { instrument: 1 } };
  // The second page brings an empty filters object along with a selected filter. If the reducer
  // took it over, the piano entry would be gone.
  expect(applyActions(actions.setEbooksFields(firstPage), actions.setEbooksFields(nextPage))).toMatchObject({
    ebooks: [{ id: 1 }, { id: 2 }],
    filters: [['instrument', piano.instrument]],
    page: 2,
  });
});

test('selecting a filter replaces the previous one, and selecting it again clears it', () => {
  const selectFilter = (filterTitle: string, value: number) =>
    actions.setCustomFilter({ selectedFilter: { [filterTitle]: value }, filterNameAnalytics: `${value}`, filterTitle });
  expect(applyActions(selectFilter('genre', 1), selectFilter('instrument', 2)).selectedFilters).toEqual({
    instrument: 2,
  });
  // The analytics name stays "1" although the selection is cleared, because the reducer stores the
  // name on each call.
  expect(applyActions(selectFilter('genre', 1), selectFilter('genre', 1))).toMatchObject({
    selectedFilters: null,
    filterNameAnalytics: '1',
  });
});
