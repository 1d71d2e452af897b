import { beforeEach, describe, expect, test } from 'vitest';
import { holdAnswer } from '@/modules/holdAnswer.test.setup';
import { getStoreValue, store } from '@/store';
import { callTestControl, getLoggedRequestFields } from '../../../../service/testClient';
import { createDetailsChunkStore } from '../details/detailsChunk';
import { digitalEbooksThunk as thunks } from '../digitalEbooksThunk';
import { failNext, inject, signIn, startAnew } from '../ebooks.test.setup';
import { digitalEbooksStore } from './digitalEbooksStore';
import { clearAllFilters, leaveSearch, loadSearch, submitSearch } from './ebookCatalogueThunks';
import type { FilterChange } from './filterModel';

const { dispatch } = store;
inject(digitalEbooksStore);
beforeEach(startAnew);

const state = () => getStoreValue(digitalEbooksStore.getRoot);
const searches = () => getLoggedRequestFields('GET /ebook/search');
const type = (text: string) => dispatch(digitalEbooksStore.actions.setSearchText(text));
const nextPage = () => dispatch(thunks.searchEbooks(true));
const press = (change?: FilterChange) => dispatch(thunks.updateFilterItem(change));
function search(text: string) {
  type(text);
  return submitSearch();
}
function shown() {
  const result = state().uiListResult;
  return result.type === 'search' ? result.data.length : result.type;
}

test('an opened songbook moves to the front of "Recently viewed", and appears there only once', async () => {
  await signIn(1);
  await dispatch(thunks.fetchInitial());
  const recent = () => state().ebooks[0]!.data.map(({ id }) => id);
  const [first, second] = recent();
  for (const id of [460, second!, second!])
    await dispatch(thunks.fetchDetails(inject(createDetailsChunkStore('a', id))));
  expect(recent()).toEqual([second, 460, first]);
});

describe('a search', () => {
  test.each([
    ['studies', 20, 2],
    ['duets', 19, 1],
    ['xylophone', 'searchEmpty', 1],
  ])('stops at the last page: "%s" shows %s after %i requests', async (text, count, requests) => {
    await search(text);
    await Promise.all([nextPage(), nextPage()]);
    await nextPage();
    expect([shown(), (await searches()).length]).toEqual([count, requests]);
  });

  test('replaces an earlier search that is still loading, and ignores its response', async () => {
    const { release } = holdAnswer('text=studies');
    const slow = search('studies');
    const latest = search('duets');
    expect(state().isSearching).toBe(true);
    await latest;
    await release();
    await slow;
    expect(state()).toMatchObject({ searchPage: 2, didSearchEndReached: true, isSearching: false });
    expect(shown()).toBe(19);
  });

  test('replaces an earlier search that is loading its next page, even if that page fails', async () => {
    await search('studies');
    await failNext('/ebook/search', { status: 500, where: { page: '2' } });
    const { release } = holdAnswer('page=2');
    const slow = nextPage();
    await search('duets');
    await release();
    await slow;
    expect([shown(), state().isSearchFetchingMore]).toEqual([19, false]);
  });

  test('shows no results if it was cleared while loading', async () => {
    const { release } = holdAnswer('text=studies');
    const slow = search('studies');
    leaveSearch();
    await release();
    await slow;
    expect([shown(), state().isSearching]).toEqual(['feed', false]);
  });

  test('loads later pages for the submitted text, not for what was typed since', async () => {
    await search('studies');
    type('duets');
    await nextPage();
    expect((await searches()).at(-1)).toMatchObject({ text: 'studies', page: '2', 'per-page': '20', v: '1.1' });
  });

  test.each([{ status: 500 }, { drop: 'before' }, { body: '{"ebooks":[{"id":1}]}' }])(
    'shows an error after %o, and can be retried',
    async (fault) => {
      await failNext('/ebook/search', fault);
      await search('duets');
      expect([shown(), state().isSearching]).toEqual(['failed', false]);
      type('');
      await loadSearch();
      expect(shown()).toBe(19);
    },
  );

  test('is replaced by the feed if the feed arrives later', async () => {
    const { release } = holdAnswer('section/list');
    const sections = dispatch(thunks.fetchInitial());
    await search('duets');
    await release();
    await sections;
    expect(shown()).toBe('feed');
  });
});

test('suggestions come from a file named after the first five characters, and are kept if it’s missing', async () => {
  await dispatch(thunks.searchSuggestions('Duets for V'));
  expect(state().suggestions).toContain('duets for cello and piano');
  await dispatch(thunks.searchSuggestions('../?#'));
  expect(state().suggestions).toContain('duets');
  await callTestControl('next', { path: '/static/*', body: '{}' });
  await dispatch(thunks.searchSuggestions('d'));
  expect(state().suggestions).toEqual([]);
});

test('late suggestions for an earlier text are ignored', async () => {
  const { release } = holdAnswer('ebook_suggestions/s/');
  const slow = dispatch(thunks.searchSuggestions('s'));
  await dispatch(thunks.searchSuggestions('duets'));
  await release();
  await slow;
  expect(state().suggestions[0]).toMatch(/^duets/);
});

describe('filters', () => {
  const chosen = () =>
    Object.values(state().filters!.filters).flatMap((group) =>
      group.filter((one) => one.selected).map(({ name }) => name),
    );

  test('apply to the results and to their number, and a new sort order replaces the previous one', async () => {
    await press();
    await press({ type: 'instrument', id: 1 });
    await press({ type: 'instrument', id: 3 });
    for (const id of ['new', 'title', 'title']) await press({ type: 'sort', id });
    expect(chosen()).toEqual(['Piano', 'Guitar', 'Title']);
    expect((await getLoggedRequestFields('OPTIONS /ebook/search')).at(-1)).toEqual({
      instrument: '1,3',
      sort: 'title',
      v: '1.1',
    });

    await dispatch(thunks.searchEbooks(false));
    await nextPage();
    expect((await searches())[0]).toMatchObject({ instrument: '1,3', sort: 'title', text: '' });
    expect(shown()).toBe(state().filters!.total_count);
  });

  test('stay selected if their request fails, or if a late response doesn’t include them', async () => {
    await press();
    const { release } = holdAnswer('genre=1');
    const slow = press({ type: 'genre', id: 1 });
    await press({ type: 'genre', id: 2 });
    await release();
    await slow;
    await failNext('/ebook/search');
    await press({ type: 'quick', id: 2 });
    expect(chosen()).toEqual(['Short', 'Classical', 'Folk']);
  });

  test.each([
    ['"Clear all", which keeps the search text', 'duets', clearAllFilters, 19],
    ['"Clear all" without a search text', '', clearAllFilters, 'feed'],
    ['submitting an empty text', '', submitSearch, 'feed'],
    ['clearing the text', 'duets', leaveSearch, 'feed'],
  ])('are removed for good by %s', async (_, text, clear, expected) => {
    await press();
    type(text);
    const { release } = holdAnswer('genre=2');
    const slow = press({ type: 'genre', id: 2 });
    await clear();
    await release();
    await slow;
    expect([state().filters, state().hasAnySelectedFilter, shown()]).toEqual([null, false, expected]);
  });

  test('start no search if none is selected and the text is empty', async () => {
    await search('duets');
    type('');
    await dispatch(thunks.searchEbooks(false));
    expect([shown(), state().isSearching, (await searches()).length]).toEqual([19, false, 1]);
  });
});
