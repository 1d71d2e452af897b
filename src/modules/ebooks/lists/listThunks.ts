/*
 * Loads songbooks page by page for a section or for similar books, and as one list for the
 * favorites. Each load runs through `reads` of its chunk, and its result goes into that chunk by
 * actions. In a section, a failed page counts as the end of the list.
 */
import type { Thunk } from '@/store';
import { requestFavorites, requestSectionPage, requestSimilarPage } from '../ebookServices';
import type { CategoryChunk, FavoritesChunk, SimilarChunk } from './listChunks';

/** A page that fails ends the list where it stands. */
const fetchCategory =
  ({ actions, getRoot, reads }: CategoryChunk): Thunk<Promise<void>> =>
  (dispatch, getState) =>
    reads.nextPage(async () => {
      const { categoryId, page, isInitialLoading, didEndReached } = getRoot(getState());
      if (didEndReached) return;
      // The first load has `isInitialLoading`, so `isFetchingMore` is true only for later pages.
      dispatch(actions.setIsFetchingMore(!isInitialLoading));
      const ebooks = await requestSectionPage(categoryId, page).catch(() => undefined);
      // After a failure, `didEndReached` makes later calls return before they request anything. If
      // page 2 fails after 20 books, the list stays at 20.
      dispatch(ebooks ? actions.addPage(ebooks) : actions.setDidEndReached(true));
      dispatch(actions.endLoading());
    });

const fetchFavorites =
  (text: string | undefined, { actions, reads }: FavoritesChunk): Thunk<Promise<void>> =>
  (dispatch) =>
    reads.newest(async (isWanted) => {
      dispatch(actions.setIsSearching(true));
      const ebooks = await requestFavorites(text).catch(() => undefined);
      // Checked after the wait, so that the reply to an older search can't replace the result of a
      // newer one.
      if (!isWanted()) return;
      dispatch(actions.setState(ebooks ? { type: 'ebooks', data: ebooks } : { type: 'emptySearch' }));
      dispatch(actions.setIsSearching(false));
    });

/** A page that fails closes the screen. */
const fetchSimilar =
  ({ actions, getRoot, reads }: SimilarChunk): Thunk<Promise<void>> =>
  (dispatch, getState) =>
    reads.nextPage(async () => {
      const { ebookId, page, didEndReached } = getRoot(getState());
      if (didEndReached) return;
      dispatch(actions.setIsFetchingMore(true));
      try {
        // `ebookId` and `page` were read before the wait, so the request belongs to the state in
        // which this load began.
        dispatch(actions.setNewState(await requestSimilarPage(ebookId, page)));
      } catch (failure) {
        dispatch(actions.setState({ type: 'error', data: String(failure) }));
      }
    });

export const listThunks = { fetchCategory, fetchFavorites, fetchSimilar };
