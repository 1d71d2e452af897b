/*
 * Tests the Songbooks catalogue by dispatching its thunks and reading its store, with a test
 * service that logs requests and can be told to fail. Many tests hold back one response, start
 * something newer, and then release the old response and wait for its call to end. This shows that
 * late replies don't overwrite newer state. The tests share one store, so they depend on the reset
 * before each of them.
 */
import { beforeEach, describe, expect, test } from 'vitest';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { getStoreValue, store } from '@/store';
import { callTestControl, getLoggedRequestFields } from '../../../../service/testClient';
import { createDetailsChunkStore } from '../details/detailsChunk';
import { digitalEbooksThunk as thunks } from '../digitalEbooksThunk';
import { failNextRequest, injectChunk, signIn, resetApp } from '../ebooks.test.setup';
import { digitalEbooksStore } from './digitalEbooksStore';
import { clearAllFilters, leaveSearch, loadSearch, submitSearch } from './ebookCatalogueThunks';
import type { FilterChange } from './filterModel';

const { dispatch } = store;
injectChunk(digitalEbooksStore);
beforeEach(resetApp);

const getState = () => getStoreValue(digitalEbooksStore.getRoot);
const getSearchRequests = () => getLoggedRequestFields('GET /ebook/search');
const typeSearchText = (text: string) => dispatch(digitalEbooksStore.actions.setSearchText(text));
const loadNextPage = () => dispatch(thunks.searchEbooks(true));
const updateFilter = (change?: FilterChange) => dispatch(thunks.updateFilterItem(change));
/**
 * The text must be in the store before the submit, which reads it from there. The promise resolves
 * when the first page has loaded or failed.
 */
function search(text: string) {
  typeSearchText(text);
  return submitSearch();
}
/**
 * Reduces the shown result to one comparable value: the number of songbooks for search results,
 * otherwise the type, such as "feed" or "failed".
 */
function getShownResult() {
  const result = getState().uiListResult;
  return result.type === 'search' ? result.data.length : result.type;
}

test('an opened songbook moves to the front of "Recently viewed", and appears there only once', async () => {
  await signIn(1);
  await dispatch(thunks.fetchInitial());
  const getRecentIds = () => getState().ebooks[0]!.data.map(({ id }) => id);
  const [firstId, secondId] = getRecentIds();
  // Starting from [A, B], opening 460 gives [460, A, B]. Opening B gives [B, 460, A], and opening
  // it again changes nothing.
  for (const id of [460, secondId!, secondId!])
    await dispatch(thunks.fetchDetails(injectChunk(createDetailsChunkStore('a', id))));
  expect(getRecentIds()).toEqual([secondId, 460, firstId]);
});

describe('a search', () => {
  // A page has 20 books. "studies" fills the first one, so it takes a second, empty page to find
  // the end. 19 books or none don't fill a page, so one request is enough.
  test.each([
    ['studies', 20, 2],
    ['duets', 19, 1],
    ['xylophone', 'searchEmpty', 1],
  ])('stops at the last page: "%s" shows %s after %i requests', async (text, count, requestCount) => {
    await search(text);
    // The two simultaneous calls may cause only one request for page 2. The call after them must
    // send nothing, as the end is known by then.
    await Promise.all([loadNextPage(), loadNextPage()]);
    await loadNextPage();
    expect([getShownResult(), (await getSearchRequests()).length]).toEqual([count, requestCount]);
  });

  test('replaces an earlier search that is still loading, and ignores its response', async () => {
    const { release } = holdResponse('text=studies');
    const slowSearch = search('studies');
    const latestSearch = search('duets');
    // Starting the second search ends the first and turns the flag off, so the new load has to
    // turn it on again.
    expect(getState().isSearching).toBe(true);
    await latestSearch;
    // Released only after the newer results are in the store. Otherwise the old response couldn't
    // overwrite them, and the test would prove nothing.
    await release();
    await slowSearch;
    // The next page is 2 because just one page was added since the second search began. Adding the
    // late response as well would make it 3.
    expect(getState()).toMatchObject({ searchPage: 2, didSearchEndReached: true, isSearching: false });
    expect(getShownResult()).toBe(19);
  });

  test('replaces an earlier search that is loading its next page, even if that page fails', async () => {
    await search('studies');
    await failNextRequest('/ebook/search', { status: 500, where: { page: '2' } });
    const { release } = holdResponse('page=2');
    const pageLoad = loadNextPage();
    await search('duets');
    await release();
    await pageLoad;
    // The replaced page load no longer ends its own loading flag, so the new search must have done
    // that.
    expect([getShownResult(), getState().isSearchFetchingMore]).toEqual([19, false]);
  });

  test('shows no results if it was cleared while loading', async () => {
    const { release } = holdResponse('text=studies');
    const slowSearch = search('studies');
    leaveSearch();
    await release();
    await slowSearch;
    expect([getShownResult(), getState().isSearching]).toEqual(['feed', false]);
  });

  test('loads later pages for the submitted text, not for what was typed since', async () => {
    await search('studies');
    typeSearchText('duets');
    await loadNextPage();
    expect((await getSearchRequests()).at(-1)).toMatchObject({
      text: 'studies',
      page: '2',
      'per-page': '20',
      v: '1.1',
    });
  });

  // The last fault is a reply that does arrive, but its only book has nothing except an id.
  // Malformed data must count as a failure too.
  test.each([{ status: 500 }, { drop: 'before' }, { body: '{"ebooks":[{"id":1}]}' }])(
    'shows an error after %o, and can be retried',
    async (fault) => {
      await failNextRequest('/ebook/search', fault);
      await search('duets');
      expect([getShownResult(), getState().isSearching]).toEqual(['failed', false]);
      // With the text field emptied, the retry can succeed only if it uses the stored query.
      typeSearchText('');
      await loadSearch();
      expect(getShownResult()).toBe(19);
    },
  );

  test('is replaced by the feed if the feed arrives later', async () => {
    // Holds the feed back until the search has finished, so that the feed is the last to set the
    // shown result.
    const { release } = holdResponse('section/list');
    const feedLoad = dispatch(thunks.fetchInitial());
    await search('duets');
    await release();
    await feedLoad;
    expect(getShownResult()).toBe('feed');
  });
});

test('suggestions come from a file named after the first five characters, and are kept if it’s missing', async () => {
  // The text is cut to "Duets" and matched in lower case, so the rest of it doesn't narrow the
  // list.
  await dispatch(thunks.searchSuggestions('Duets for V'));
  expect(getState().suggestions).toContain('duets for cello and piano');
  // These characters have a special meaning in paths and URLs. There's no file for them, so the
  // earlier suggestions stay.
  await dispatch(thunks.searchSuggestions('../?#'));
  expect(getState().suggestions).toContain('duets');
  // Unlike a missing file, a file without suggestions does replace the earlier ones, with an empty
  // list.
  await callTestControl('next', { path: '/static/*', body: '{}' });
  await dispatch(thunks.searchSuggestions('d'));
  expect(getState().suggestions).toEqual([]);
});

test('late suggestions for an earlier text are ignored', async () => {
  const { release } = holdResponse('ebook_suggestions/s/');
  const slowRequest = dispatch(thunks.searchSuggestions('s'));
  await dispatch(thunks.searchSuggestions('duets'));
  await release();
  await slowRequest;
  expect(getState().suggestions[0]).toMatch(/^duets/);
});

describe('filters', () => {
  const getSelectedNames = () =>
    Object.values(getState().filters!.filters).flatMap((group) =>
      group.filter((item) => item.selected).map(({ name }) => name),
    );

  test('apply to the results and to their number, and a new sort order replaces the previous one', async () => {
    // Loads the filters without changing any. This has to come first, as changes are ignored while
    // the store has no filters.
    await updateFilter();
    await updateFilter({ type: 'instrument', id: 1 });
    await updateFilter({ type: 'instrument', id: 3 });
    // Choosing "title" twice leaves it selected, because sort options replace each other and don't
    // toggle as filters do.
    for (const id of ['new', 'title', 'title']) await updateFilter({ type: 'sort', id });
    expect(getSelectedNames()).toEqual(['Piano', 'Guitar', 'Title']);
    expect((await getLoggedRequestFields('OPTIONS /ebook/search')).at(-1)).toEqual({
      instrument: '1,3',
      sort: 'title',
      v: '1.1',
    });

    await dispatch(thunks.searchEbooks(false));
    await loadNextPage();
    expect((await getSearchRequests())[0]).toMatchObject({ instrument: '1,3', sort: 'title', text: '' });
    // The books found by the search must be as many as the filter reply has announced.
    expect(getShownResult()).toBe(getState().filters!.total_count);
  });

  test('stay selected if their request fails, or if a late response doesn’t include them', async () => {
    await updateFilter();
    const { release } = holdResponse('genre=1');
    const slowUpdate = updateFilter({ type: 'genre', id: 1 });
    await updateFilter({ type: 'genre', id: 2 });
    // This reply was requested with genre 1 alone. Applying it now would deselect genre 2.
    await release();
    await slowUpdate;
    // The selection changes in the store before the request is sent, so "Short" stays selected
    // despite the failure.
    await failNextRequest('/ebook/search');
    await updateFilter({ type: 'quick', id: 2 });
    expect(getSelectedNames()).toEqual(['Short', 'Classical', 'Folk']);
  });

  test.each([
    ['"Clear all", which keeps the search text', 'duets', clearAllFilters, 19],
    ['"Clear all" without a search text', '', clearAllFilters, 'feed'],
    ['submitting an empty text', '', submitSearch, 'feed'],
    ['clearing the text', 'duets', leaveSearch, 'feed'],
  ])('are removed for good by %s', async (_, text, removeFilters, expected) => {
    await updateFilter();
    typeSearchText(text);
    const { release } = holdResponse('genre=2');
    const slowUpdate = updateFilter({ type: 'genre', id: 2 });
    await removeFilters();
    // The held reply would bring the filters back if their removal hadn't dropped the update.
    await release();
    await slowUpdate;
    expect([getState().filters, getState().hasAnySelectedFilter, getShownResult()]).toEqual([null, false, expected]);
  });

  test('start no search if none is selected and the text is empty', async () => {
    await search('duets');
    // The new search stops after resetting its pages. It leaves the shown result alone, so the 19
    // books stay on screen.
    typeSearchText('');
    await dispatch(thunks.searchEbooks(false));
    expect([getShownResult(), getState().isSearching, (await getSearchRequests()).length]).toEqual([19, false, 1]);
  });
});
