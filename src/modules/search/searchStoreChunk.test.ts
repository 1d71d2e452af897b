import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { type Action, getStoreValue, resetStoreState, store } from '@/store';
import { searchStoreChunk } from './searchStoreChunk';

prepareApp();
const { actions, getRoot } = searchStoreChunk;
const state = () => getStoreValue(getRoot) as ReturnType<typeof searchStoreChunk.getInitialState>;
const start = 1_700_000_000_000;

function sendAt(minutes: number, action: Action) {
  vi.setSystemTime(start + minutes * 60_000);
  store.dispatch(action);
}

beforeEach(() => {
  vi.useFakeTimers({ now: start });
  store.dispatch(resetStoreState());
});
afterEach(() => void vi.useRealTimers());

test('the id of a query is the time when its text last changed', () => {
  const searchFor = (minutes: number, searchTerm: string) => {
    sendAt(minutes, actions.setSearchTerm({ moduleKey: 'browse', searchTerm }));
    return state().searchQueryId.browse;
  };
  expect([searchFor(0, 'bach'), searchFor(1, 'bach'), searchFor(2, ' bach'), searchFor(3, '')]).toEqual([
    start,
    start,
    start + 120_000,
    '',
  ]);
});

test('a search session lasts half an hour from its start, even if it is in use', () => {
  const sessionAt = (minutes: number) => {
    sendAt(minutes, actions.createSearchSession('browse'));
    return state().searchSession.browse!.id - start;
  };
  expect([0, 10, 29, 30].map(sessionAt)).toEqual([0, 0, 0, 30 * 60_000]);
  expect(state().searchSession.courses).toBeUndefined();
});

test('selecting a filter toggles it or stores the typed value', () => {
  const select = (filterKey: string, itemId: string | number, value?: string) =>
    store.dispatch(actions.setSelectedFilters({ moduleKey: 'browse', filterKey, itemId, value }));
  select('genres', 12);
  select('genres', 5);
  select('genres', 12);
  select('parts', 'partsMin', '7');
  expect(state().selectedFilters.browse).toEqual({ genres: { 5: true, 12: false }, parts: { partsMin: '7' } });
  select('parts', 'partsMin', '');
  expect(state().selectedFilters.browse!['parts']).toEqual({ partsMin: false });

  store.dispatch(actions.resetSelectedFilters({ moduleKey: 'browse', filterKey: 'genres' }));
  expect(state().selectedFilters.browse).toEqual({ genres: {}, parts: { partsMin: false } });
  store.dispatch(actions.resetAllSelectedFilters('browse'));
  expect(state().selectedFilters.browse).toEqual({});
});

test('resetting the sort order restores the default in Browse, and clears it elsewhere', () => {
  for (const moduleKey of ['browse', 'courses'] as const) {
    store.dispatch(actions.setSelectedSort({ moduleKey, itemId: 'rating' }));
    store.dispatch(actions.resetSelectedSort(moduleKey));
  }
  expect(state().selectedSort).toEqual({ browse: 'relevance', courses: undefined });
});
