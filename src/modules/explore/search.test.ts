/*
 * Runs the search thunks against the real store and a test service, and checks both the resulting
 * state and the requests that the service has logged. Most scenarios depend on timing:
 * `holdResponse` keeps a reply back while a newer action runs, and `release` then lets it arrive
 * late. `callTestControl` replaces upcoming replies with errors or unusual bodies. The search for
 * “polonaise” has 45 results on three pages of 20, 20 and 5, and “nocturne” has 20, so totals and
 * lengths tell which search has filled a list.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { changeExploreSearchText, removeScoreFromLists, getCommonScoresState } from '@/legacy/commonScores';
import { getSuggestions } from '@/legacy/search';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { cancelSearch, search as searchFromLibrary } from '@/modules/library/librarySearchThunks';
import { getBrowseFilters } from '@/modules/search/searchSelectors';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { searchThunks } from '@/modules/search/searchThunks';
import { getReportedParams, setConnected, signIn, resetApp } from '@/modules/startedApp.test.setup';
import { userScoresService } from '@/modules/uploads/userScoresService';
import { getStoreValue, store } from '@/store';
import { callTestControl, getLoggedRequestFields } from '../../../service/testClient';
import { getExploreContext, getExploreScores } from './exploreSelectors';
import { loadExploreScores, requestSuggestions, screenExploreThunks } from './exploreThunks';
import { fetchPersonalScores, loadMorePersonalScores } from './personalFeed';
import { loadScores, reloadScores, updateLibraryScores } from './scoreSearchThunks';
import { getSearchState, processSearchOptions, processSearchOptionsNew } from './searchOptions';

const { dispatch } = store;
const { setSearchTerm, setSelectedFilters, setSelectedSort } = searchStoreChunk.actions;
const getScoresState = () => getStoreValue(getCommonScoresState);
/**
 * Changes the term in the search field without submitting it, which several tests rely on.
 */
const typeSearchTerm = (searchTerm: string) => dispatch(setSearchTerm({ moduleKey: 'browse', searchTerm }));
const getSearchRequests = () => getLoggedRequestFields('GET /score/search');

async function search(text: string) {
  dispatch(screenExploreThunks.search(text));
  // `isLoading` is shared with the Library, so this also waits for a Library request that is still
  // running.
  await vi.waitUntil(() => !getScoresState().isLoading);
}

beforeEach(resetApp);

// The rows cover no limit, a single limit, equal limits, a lower limit of "0", swapped limits and
// full-width digits. "0" is a non-empty string and so counts as a limit, and 7 to 2 is sent as
// entered.
test.each([
  [{}, {}],
  [{ partsMax: '5' }, { parts: '5' }],
  [{ parts: '', partsMin: '3', partsMax: '3' }, { parts: '3' }],
  [
    { partsMin: '0', partsMax: '4' },
    { parts_min: '0', parts_max: '4' },
  ],
  [
    { partsMin: '7', partsMax: '2' },
    { parts_min: '7', parts_max: '2' },
  ],
  [
    { partsMin: '２', partsMax: '１２' },
    { parts_min: '2', parts_max: '12' },
  ],
])('the filter %o for the number of instruments is sent as %o', (filters, parts) => {
  // The filters are spread first, so `partsMin` and `partsMax` stay in the query as typed, and the
  // derived `parts` of "3" replaces the empty one in the third row. Page 2 follows from one loaded
  // page.
  expect(processSearchOptionsNew({ lastPageIndex: 1, filters })).toEqual({
    ...filters,
    ...parts,
    text: '',
    page: 2,
    sort: 'view_count',
  });
});

test('the search request for refreshing a set contains the ids of instruments without those of their families', () => {
  // The part after the last dot is the instrument's id: "2.14" gives 14, and "7", without a dot,
  // stays whole. The lower limit of 2 has no upper one, so it is sent as exactly 2.
  const state = { ...getStoreValue(getSearchState), instruments: ['2.14', '7'], status: ['pd'], parts_min: 2 };
  expect(processSearchOptions(state)).toMatchObject({
    instrument: '14,7',
    recording_type: 'pd',
    parts: 2,
    type: 'non-official',
  });
});

test('a search loads each page once, and reports each score once with its position', async () => {
  await search('polonaise');
  // Both calls start from the same state, with one page loaded, and must lead to a single request
  // for page 2.
  await Promise.all([dispatch(loadScores()), dispatch(loadScores())]);
  typeSearchTerm('typed, not sent');
  await dispatch(loadScores());
  // All 45 scores are listed by now, so `hasMore` stops this load before it sends a request.
  await dispatch(loadScores());

  expect((await getSearchRequests()).map(({ text, page }) => text! + page!)).toEqual([
    'polonaise1',
    'polonaise2',
    'polonaise3',
  ]);
  expect(new Set(getScoresState().scores.map(({ id }) => id)).size).toBe(45);
  const views = getReportedParams('Search Browse Results View');
  // Places count from 0 across pages. A score that was reported twice, or with an offset that
  // starts again on page 2, would break the sequence from 0 to 44.
  expect(views.map((view) => view['search_result_entity_place'])).toEqual([...Array(45).keys()]);
  // Place 23 is the fourth score of page 2. The count of 40 equals the 20 scores loaded before
  // plus the 20 of this page.
  expect(views[23]).toMatchObject({
    search_result_page_num: 2,
    search_session_results_cnt: 40,
    search_session_text: 'polonaise',
    screen: 'SearchMain',
    search_type: 'search',
  });
});

test.each([
  ['first page', () => reloadScores(), 'page=1', 200],
  ['next page', () => loadScores(), 'page=2', 200],
  ['failure', () => reloadScores(), 'page=1', 500],
])('a late %s of an older search changes nothing', async (_, load, pageParam, status) => {
  await search('polonaise');
  // Has to come after the first search, which would otherwise use up the error. The condition on
  // the text keeps the error away from the search for “nocturne”.
  if (status !== 200) await callTestControl('next', { path: '/v2/score/search', where: { text: 'polonaise' }, status });
  const { release } = holdResponse(`text=polonaise&${pageParam}`);
  // Not awaited, because its reply is held until the newer search has finished.
  const olderLoad = dispatch(load());
  await search('nocturne');
  const [state, groups] = [getScoresState(), getStoreValue(getBrowseFilters)];
  // Makes sure that the newer search has filled the state before the old reply is let through. The
  // older one would show 45.
  expect(state.total).toBe(20);

  void release();
  await olderLoad;
  expect(getScoresState()).toEqual(state);
  // Compares identity, so the late reply may not even replace the filters with equal ones.
  expect(getStoreValue(getBrowseFilters)).toBe(groups);
});

test('the Library and the Browse tab search independently, and the loading flag stays on until both finish', async () => {
  // Matches the Browse request, whose text is empty, but not the Library's request for
  // “polonaise”.
  const { release } = holdResponse('text=&');
  const browseLoad = dispatch(reloadScores());
  dispatch(changeExploreSearchText('polonaise'));
  await dispatch(updateLibraryScores('REPLACE_SCORES_LIBRARY'));
  // The Library has finished while Browse is still held, so the flag must not go off with the
  // first of the two.
  expect(getScoresState()).toMatchObject({ totalLibrary: 45, isLoading: true });
  await Promise.all([release(), browseLoad]);
  expect(getScoresState().isLoading).toBe(false);

  // Moves Browse to another text. The Library's page 2 must still ask for “polonaise”, the text
  // kept from its first page.
  await search('nocturne');
  await dispatch(updateLibraryScores('APPEND_SCORES_LIBRARY'));
  expect((await getSearchRequests()).at(-1)).toMatchObject({ text: 'polonaise', page: '2', sort: 'view_count' });
  expect(getScoresState().libraryScores).toHaveLength(40);
});

/**
 * The three readers give the feed, the Browse list and the Library's search the same shape, so one
 * scenario can run on each. `getScores` is a function because the list has to be read anew after
 * every load.
 */
const feedReader = {
  loadFirst: () => fetchPersonalScores(),
  loadNext: () => loadMorePersonalScores(),
  getScores: () => getScoresState().personalScores.items,
};
const browseReader = {
  loadFirst: () => reloadScores(),
  loadNext: () => loadScores(),
  getScores: () => getScoresState().scores,
};
const libraryReader = {
  loadFirst: () => searchFromLibrary(''),
  loadNext: () => updateLibraryScores('APPEND_SCORES_LIBRARY'),
  getScores: () => getScoresState().libraryScores,
};
test.each([
  ['feed', feedReader],
  ['catalogue', browseReader],
  ['Library’s search', libraryReader],
])(
  'the %s doesn’t skip any scores after the user has deleted some of their own',
  async (_, { loadFirst, loadNext, getScores }) => {
    await signIn(1);
    async function loadPages(pageCount: number) {
      dispatch(loadFirst());
      await vi.waitUntil(() => !getScoresState().isLoading);
      // The first page is already loaded here, so a count of 2 runs the loop once and a count of 3
      // twice.
      while (pageCount-- > 1) await dispatch(loadNext());
      return getScores().map(({ id }) => id);
    }
    await loadPages(2);
    const ownScores = getScores().filter(({ authorId }) => authorId === 1);
    expect(ownScores.length).toBeGreaterThan(1);
    // Each deletion moves the later scores one place forward at the service. If the next page were
    // requested by the old page number alone, the scores that moved across the page boundary would
    // be skipped.
    for (const { id } of ownScores) {
      await userScoresService.deleteUserScoreRequest(id);
      dispatch(removeScoreFromLists(id));
    }
    await dispatch(loadNext());
    await dispatch(loadNext());
    const ids = getScores().map(({ id }) => id);
    // The expected order comes from a fresh load of three pages after the deletions. It is cut to
    // the length of the list, since the fresh load may reach further.
    expect(ids).toEqual((await loadPages(3)).slice(0, ids.length));
  },
);

test.each([
  ['catalogue', browseReader],
  ['Library’s search', libraryReader],
])(
  'the %s requests no more pages after a page without valid scores, even if the total is higher',
  async (_, { loadFirst, loadNext, getScores }) => {
    dispatch(loadFirst());
    await vi.waitUntil(() => getScores().length && !getScoresState().isLoading);
    const scores = getScores();
    const requestCount = (await getSearchRequests()).length;
    // The one score has nothing but an id, so it is invalid and gets hidden, while the total of 45
    // still promises more pages.
    await callTestControl('next', {
      path: '/v2/score/search',
      body: JSON.stringify({ scores: [{ id: 1 }], total_count: 45 }),
    });
    await dispatch(loadNext());
    await dispatch(loadNext());
    expect(getScores()).toEqual(scores);
    // The first load gets the empty page and sets the total to the number of listed scores. The
    // second then sends nothing, hence one additional request.
    expect(await getSearchRequests()).toHaveLength(requestCount + 1);
  },
);

test('results that arrive after a search in the Library was canceled are dropped', async () => {
  const { release } = holdResponse('text=polonaise');
  dispatch(searchFromLibrary('polonaise'));
  // Cancels while the reply is held, so the reply arrives when its search is no longer wanted.
  dispatch(cancelSearch());
  await release();
  await vi.waitUntil(() => !getScoresState().isLoading);
  expect(getScoresState()).toMatchObject({ libraryScores: [], totalLibrary: null });
});

// `times: 2` covers both requests that follow: the next page of the old search and the first page
// of the new one.
test.each([
  ['an error', () => callTestControl('next', { path: '/v2/score/search', status: 500, times: 2 })],
  [
    'a reply without scores',
    () => callTestControl('next', { path: '/v2/score/search', body: '{"scores":null}', times: 2 }),
  ],
  ['a lost connection', () => setConnected(false)],
])(
  'after %s, a search keeps its loaded pages, but a new search has no results and no total',
  async (_, prepareFailure) => {
    await search('polonaise');
    await prepareFailure();
    await dispatch(loadScores());
    // The index stays at 1 after the failed page 2, so another attempt would request page 2 again.
    expect(getScoresState()).toMatchObject({ scores: { length: 20 }, lastPageIndex: 1, isLoading: false });
    await search('nocturne');
    expect(getScoresState()).toMatchObject({ scores: [], total: null });
    // Both failures are reported once by `performSearch` and once by `updateScores`.
    expect([getReportedParams('performSearch'), getReportedParams('updateScores')].map(({ length }) => length)).toEqual(
      [2, 2],
    );
  },
);

test('a late response with the filters of the whole catalogue doesn’t replace the filters of a search', async () => {
  // Matches a search URL whose query begins with `v`, which is how the request for the filters is
  // told apart from the search below.
  const { release } = holdResponse('search?v=');
  const filterLoad = dispatch(searchThunks.initFilterParams('browse'));
  await search('nocturne');
  const groups = getStoreValue(getBrowseFilters);
  await Promise.all([release(), filterLoad]);
  expect(getStoreValue(getBrowseFilters)).toBe(groups);
});

test.each([
  ['a search term', () => typeSearchTerm('a')],
  [
    'a minimum number of instruments',
    () => dispatch(setSelectedFilters({ moduleKey: 'browse', filterKey: 'parts', itemId: 'partsMin', value: '2' })),
  ],
  ['a sort order', () => dispatch(setSelectedSort({ moduleKey: 'browse', itemId: 'rating' }))],
])('with %s, the next load searches the catalogue instead of loading the personal feed', async (_, changeSearch) => {
  // A guest gets the catalogue. Signing in switches to the feed, so the last check can succeed
  // only through the changed search option.
  expect(getStoreValue(getExploreContext)).toBe('common');
  await signIn(1);
  expect(getStoreValue(getExploreContext)).toBe('personal');
  changeSearch();
  expect(getStoreValue(getExploreContext)).toBe('common');
});

test('the feed stays until a typed search term is submitted', async () => {
  await signIn(1);
  await dispatch(loadExploreScores());
  const feed = getStoreValue(getExploreScores);
  typeSearchTerm('nocturne');
  // Typing already changes what the next load will fetch, but the scores on display must remain
  // the same array.
  expect(getStoreValue(getExploreScores)).toBe(feed);
  await search('nocturne');
  expect(getStoreValue(getExploreScores)).toBe(getScoresState().scores);
});

async function loadSuggestions(term: string) {
  // The term has to be in the store first, because suggestions for a term other than the current
  // one are dropped.
  typeSearchTerm(term);
  await dispatch(requestSuggestions(term));
}

// A file is named after the first five characters of the trimmed, lower-case term, in a folder
// named after the first one. Encoding keeps a slash from adding a path segment, and the emoji
// counts as one character although it takes two UTF-16 units. A blank term requests nothing.
test.each([
  [' MOONLIGHT w', ['m/moonl.js']],
  ['a/../b', ['a/a%2F..%2F.js']],
  ['100%', ['1/100%25.js']],
  ['?#', ['%3F/%3F%23.js']],
  ['🎻', ['%F0%9F%8E%BB/%F0%9F%8E%BB.js']],
  ['  ', []],
])('suggestions for "%s" are loaded from %o', async (term, files) => {
  // Wraps the real `fetch`, so requests are recorded and still answered.
  const fetchSpy = vi.fn(fetch).mockClear();
  vi.stubGlobal('fetch', fetchSpy);
  await loadSuggestions(term);
  expect(fetchSpy.mock.calls.flatMap(([url]) => (url as string).split('/suggestions/').slice(1))).toEqual(files);
  // The file is chosen by “moonl” alone, yet the suggestion has to fit the whole term. The other
  // rows may leave the state undefined, hence the fallback.
  expect(getStoreValue(getSuggestions) ?? []).toEqual(term.includes('MOON') ? ['moonlight walk'] : []);
});

test('suggestions are dropped if the search term has changed meanwhile', async () => {
  await loadSuggestions('moonlight w');
  // Not awaited, so that the term can change before the reply for “noc” is handled. The earlier
  // suggestions then remain.
  const olderRequest = loadSuggestions('noc');
  typeSearchTerm('nocx');
  await olderRequest;
  expect(getStoreValue(getSuggestions)).toEqual(['moonlight walk']);
});
