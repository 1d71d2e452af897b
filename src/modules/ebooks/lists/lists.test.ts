/*
 * Runs the list thunks against the test service and the real store. The first test counts books
 * and requests to show that paging neither skips nor repeats a page. The second lets an older load
 * of the favorites finish after a newer search.
 */
import { beforeEach, expect, test } from 'vitest';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { getStoreValue, store } from '@/store';
import { getLoggedRequestFields } from '../../../../service/testClient';
import { failNextRequest, injectChunk, signIn, resetApp } from '../ebooks.test.setup';
import { ebookListThunks } from './ebookListThunks';
import { createDigitalEbookFavoritesChunkStore, createDigitalEbooksCategoryChunkStore } from './listChunks';

beforeEach(resetApp);

// 45 books take pages of 20, 20 and 5, so 3 requests. 20 books take 2, because only an empty
// second page shows the end. A failed page is requested once more, which makes 4.
test.each([
  ['popular', 0, 45, 3],
  ['new', 0, 20, 2],
  ['popular', 1, 45, 4],
  ['popular', 2, 45, 4],
])(
  'a section loads all its pages, even if one fails at first ("%s", failing page or 0: %i, songbooks: %i, requests: %i)',
  async (uri, failingPage, count, requestCount) => {
    // Pages start at 1, so a failing page of 0 matches no request.
    await failNextRequest('/ebook/section/info', { status: 500, where: { page: String(failingPage) } });
    const chunk = injectChunk(createDigitalEbooksCategoryChunkStore(uri, uri));
    const load = () => store.dispatch(ebookListThunks.fetchCategory(chunk));
    await load();
    // Each round starts two loads at once, which must not request the same page twice. With the
    // load before, the three rounds are enough for 4 requests, and any calls left over find
    // `didEndReached` set.
    for (let round = 0; round < 3; round++) await Promise.all([load(), load()]);

    expect(getStoreValue(chunk.getRoot)).toMatchObject({ isInitialLoading: false, isFetchingMore: false });
    expect(getStoreValue(chunk.props.getEbooks)).toHaveLength(count);
    expect(await getLoggedRequestFields('GET /ebook/section/info')).toHaveLength(requestCount);
  },
);

test('a slow load of all favorites doesn’t replace a newer search, and a failed load isn’t treated as empty', async () => {
  await signIn(1);
  const chunk = injectChunk(createDigitalEbookFavoritesChunkStore('favourites'));
  const load = (text?: string) => store.dispatch(ebookListThunks.fetchFavorites(text, chunk));
  // Matches only the load without a text, because a search has `text` between `page` and `v`. The
  // match depends on the order in which `requestList` gets its parameters.
  const { release } = holdResponse('page=1&v=');
  // Not awaited, because its response is held until the search is done.
  const slowLoad = load();
  await load('nocturnes');
  await release();
  await slowLoad;
  expect(getStoreValue(chunk.props.getState)).toMatchObject({ type: 'ebooks', data: [{ id: 403 }] });

  await load('no such title');
  expect(getStoreValue(chunk.props.getState)).toEqual({ type: 'emptySearch' });

  // Follows an empty search, so the state has to change from `emptySearch` to `failed`.
  await failNextRequest('/ebook/favorite');
  await load();
  expect(getStoreValue(chunk.getRoot)).toMatchObject({ state: { type: 'failed' }, isSearching: false });
});
