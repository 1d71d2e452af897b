/*
 * Loads the songbook lists into the chunks of their screens. Each thunk runs inside the read
 * tracker of its chunk, takes what it needs from the state or its arguments, and dispatches the
 * outcome. Sections and similar books grow page by page, while favorites are replaced as a whole.
 */
import { fetchUntilUpToDate } from '@/api';
import type { Thunk } from '@/store';
import { requestFavoriteEbooks, requestSectionEbooks, requestSimilarEbooks } from '../ebookServices';
import type { CategoryChunk, FavoritesChunk, SimilarChunk } from './listChunks';

/** Loads the next page of a section. If it fails, the next call requests the same page again. */
const fetchCategory =
  ({ actions, getRoot, readTracker }: CategoryChunk): Thunk<Promise<void>> =>
  (dispatch, getState) =>
    readTracker.nextPage(async () => {
      // Read when the callback runs, so that `page` is the one left by the load before.
      const { categoryId, page, isInitialLoading, didEndReached } = getRoot(getState());
      if (didEndReached) return;
      dispatch(actions.setIsFetchingMore(!isInitialLoading));
      // A failure becomes `undefined` and not an empty list, because `addPage` would take an empty
      // list for the last page. If page 2 fails, the 20 loaded books and `page` 2 stay as they
      // are.
      const ebooks = await requestSectionEbooks(categoryId, page).catch(() => undefined);
      if (ebooks) dispatch(actions.addPage(ebooks));
      dispatch(actions.endLoading());
    });

const fetchFavorites =
  (text: string | undefined, { actions, readTracker }: FavoritesChunk): Thunk<Promise<void>> =>
  (dispatch) =>
    readTracker.runLatest(async (isCurrent) => {
      dispatch(actions.setIsSearching(true));
      const ebooks = await fetchUntilUpToDate('songbook heart', () => requestFavoriteEbooks(text)).catch(
        () => undefined,
      );
      // A newer search has started. It sets `isSearching` to false itself, so this one must change
      // nothing.
      if (!isCurrent()) return;
      if (!ebooks) dispatch(actions.setState({ type: 'failed' }));
      else
        dispatch(actions.setState(text && !ebooks.length ? { type: 'emptySearch' } : { type: 'ebooks', data: ebooks }));
      dispatch(actions.setIsSearching(false));
    });

/** Loads the next page of similar books, or retries a page that failed. If the first page fails, the screen closes. */
const fetchSimilar =
  ({ actions, getRoot, readTracker }: SimilarChunk): Thunk<Promise<void>> =>
  (dispatch, getState) =>
    readTracker.nextPage(async () => {
      const { ebookId, page, didEndReached } = getRoot(getState());
      if (didEndReached) return;
      dispatch(actions.setIsFetchingMore(true));
      try {
        dispatch(actions.setNewState(await requestSimilarEbooks(ebookId, page)));
      } catch (failure) {
        // Only a failed first page has nothing to show. After a later one, the loaded books stay
        // and the page can be requested again.
        if (page === 1) dispatch(actions.setState({ type: 'error', data: String(failure) }));
        dispatch(actions.setIsFetchingMore(false));
      }
    });

export const ebookListThunks = { fetchCategory, fetchFavorites, fetchSimilar };
