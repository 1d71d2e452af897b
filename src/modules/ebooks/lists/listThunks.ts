import { createReads } from '@/api';
import type { Thunk } from '@/store';
import { requestFavorites, requestSectionPage, requestSimilarPage } from '../ebookServices';
import type { CategoryChunk, FavoritesChunk, SimilarChunk } from './listChunks';

/** A page that fails ends the list where it stands. */
const fetchCategory =
  ({ actions, getRoot }: CategoryChunk): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const { categoryId, page, isInitialLoading, isFetchingMore, didEndReached } = getRoot(getState());
    if (didEndReached || isFetchingMore) return;
    dispatch(actions.setIsFetchingMore(!isInitialLoading));
    const ebooks = await requestSectionPage(categoryId, page).catch(() => undefined);
    dispatch(ebooks ? actions.addPage(ebooks) : actions.setDidEndReached(true));
    dispatch(actions.endLoading());
  };

/** The favourites are open once at most. */
const favoritesReads = createReads();

const fetchFavorites =
  (text: string | undefined, { actions }: FavoritesChunk): Thunk<Promise<void>> =>
  (dispatch) =>
    favoritesReads.newest(async (isWanted) => {
      dispatch(actions.setIsSearching(true));
      const ebooks = await requestFavorites(text).catch(() => undefined);
      if (!isWanted()) return;
      dispatch(actions.setState(ebooks ? { type: 'ebooks', data: ebooks } : { type: 'emptySearch' }));
      dispatch(actions.setIsSearching(false));
    });

const fetchSimilar =
  ({ actions, getRoot }: SimilarChunk): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const { ebookId, page, isFetchingMore, didEndReached } = getRoot(getState());
    if (didEndReached || isFetchingMore) return;
    dispatch(actions.setIsFetchingMore(true));
    try {
      dispatch(actions.setNewState(await requestSimilarPage(ebookId, page)));
    } catch (failure) {
      dispatch(actions.setState({ type: 'error', data: String(failure) }));
    }
  };

export const listThunks = { fetchCategory, fetchFavorites, fetchSimilar };
