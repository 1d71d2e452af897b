import { expect, test } from 'vitest';
import { prepareApp } from '@/modules/app.test.setup';
import { getStoreValue, store } from '@/store';
import { convertBrowseFiltersData, processBrowseFilters } from './browseFilters';
import { camelToSnake, convertObjectKeysToCamelCase } from './keyCases';
import { getAllSelectedFiltersQuantity, getFiltersAsQueryParams, getFlattenedSelectedFilters } from './searchSelectors';
import { searchStoreChunk } from './searchStoreChunk';

prepareApp();

test('keys are converted between camel case and snake case', () => {
  expect(['recordingType', 'genres', 'ABc'].map(camelToSnake)).toEqual(['recording_type', 'genres', 'aBc']);
  const keys = Object.keys(convertObjectKeysToCamelCase({ parent_id: 1, itemId: 2, URL: 3, ' a - b': 4 }));
  expect(keys).toEqual(['parentId', 'itemId', 'url', 'aB']);
});

test('selected filters become query parameters and a flat list, and clearing a field twice keeps it empty', () => {
  const selections: [string, string | number, string?][] = [
    ['genres', 12],
    ['genres', 5],
    ['recordingType', 7],
    ['recordingType', 7],
    ['parts', 'partsMin', '2'],
    ['parts', 'partsMax', ''],
    ['parts', 'partsMax', ''],
  ];
  for (const [filterKey, itemId, value] of selections) {
    store.dispatch(searchStoreChunk.actions.setSelectedFilters({ moduleKey: 'browse', filterKey, itemId, value }));
    expect(getStoreValue(getFiltersAsQueryParams('browse'))['parts'] ?? '').toBe('');
  }
  expect(getStoreValue(getFiltersAsQueryParams('browse'))).toEqual({
    genres: '5,12',
    recording_type: '',
    parts: '',
    partsMin: '2',
  });
  const pairs = getStoreValue(getFlattenedSelectedFilters('browse')).map(({ key, value }) => `${key} ${value}`);
  expect(pairs).toEqual(['genres 5', 'genres 12', 'parts 2']);
  expect(getStoreValue(getAllSelectedFiltersQuantity('browse'))).toBe(2);
});

test('filters are grouped by parent; those without a parent id come first, and those whose parent is missing are left out', () => {
  const instrument = [
    { id: 2, parent_id: 0, count: 5 },
    { id: 7, parent_id: 1, count: 3 },
    { id: 9, parent_id: 4, count: 1 },
    { id: 1, parent_id: 0, count: 0 },
    { id: 8, parent_id: 1, count: 4 },
    { id: 30 },
  ];
  const emptyFilters = { genres: [], complexity: [], instrumentation: [], type: [], recording_type: [] };
  const groups = processBrowseFilters(
    convertBrowseFiltersData({ ...emptyFilters, instrument, musicxml_instruments: [] }),
  );
  expect(groups['instrument']?.items).toMatchObject([
    { id: 30 },
    { id: 1, count: 7, items: [{ id: 7 }, { id: 8 }] },
    { id: 2, count: 5 },
  ]);
  expect(groups['license']?.items).toHaveLength(4);
});
