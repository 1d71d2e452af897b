import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { type Action, getStoreValue, resetStoreState, store } from '@/store';
import { searchStoreChunk } from './searchStoreChunk';

prepareApp();
const { actions, getRoot } = searchStoreChunk;
const getState = () => getStoreValue(getRoot);
const startTime = 1_700_000_000_000;

function dispatchAt(minutes: number, action: Action) {
  vi.setSystemTime(startTime + minutes * 60_000);
  store.dispatch(action);
}

beforeEach(() => {
  vi.useFakeTimers({ now: startTime });
  store.dispatch(resetStoreState());
});
afterEach(() => void vi.useRealTimers());

test('the id of a query is the time when its text last changed', () => {
  const searchAt = (minutes: number, searchTerm: string) => {
    dispatchAt(minutes, actions.setSearchTerm({ moduleKey: 'browse', searchTerm }));
    return getState().searchQueryId.browse;
  };
  expect([searchAt(0, 'bach'), searchAt(1, 'bach'), searchAt(2, ' bach'), searchAt(3, '')]).toEqual([
    startTime,
    startTime,
    startTime + 120_000,
    '',
  ]);
});

test('a search session lasts half an hour from its start, even if it is in use', () => {
  const createSessionAt = (minutes: number) => {
    dispatchAt(minutes, actions.createSearchSession('browse'));
    return getState().searchSession.browse!.id - startTime;
  };
  expect([0, 10, 29, 30].map(createSessionAt)).toEqual([0, 0, 0, 30 * 60_000]);
  expect(getState().searchSession.courses).toBeUndefined();
});

test('selecting a filter toggles it or stores the typed value', () => {
  const selectFilter = (filterKey: string, itemId: string | number, value?: string) =>
    store.dispatch(actions.setSelectedFilters({ moduleKey: 'browse', filterKey, itemId, value }));
  selectFilter('genres', 12);
  selectFilter('genres', 5);
  selectFilter('genres', 12);
  selectFilter('parts', 'partsMin', '7');
  expect(getState().selectedFilters.browse).toEqual({ genres: { 5: true, 12: false }, parts: { partsMin: '7' } });
  selectFilter('parts', 'partsMin', '');
  expect(getState().selectedFilters.browse!['parts']).toEqual({ partsMin: false });

  store.dispatch(actions.resetSelectedFilters({ moduleKey: 'browse', filterKey: 'genres' }));
  expect(getState().selectedFilters.browse).toEqual({ genres: {}, parts: { partsMin: false } });
  store.dispatch(actions.resetAllSelectedFilters('browse'));
  expect(getState().selectedFilters.browse).toEqual({});
});

test('resetting the sort order restores the default in Browse, and clears it elsewhere', () => {
  for (const moduleKey of ['browse', 'courses'] as const) {
    store.dispatch(actions.setSelectedSort({ moduleKey, itemId: 'rating' }));
    store.dispatch(actions.resetSelectedSort(moduleKey));
  }
  expect(getState().selectedSort).toEqual({ browse: 'relevance', courses: undefined });
});
