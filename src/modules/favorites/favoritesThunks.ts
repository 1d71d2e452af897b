import { createReads, type IsWanted, readHeldPages } from '@/api';
import {
  addScoreToFavorites,
  changeFavoritesLoadingStatus,
  changeFavoritesSearchText,
  changeFavoritesSorting,
  changeFavoritesUpdatingStatus,
  getFavoriteScoresSorting,
  getFavoriteScoresState,
  loadMoreFavoriteScores,
  removeScoreFromFavorites,
  updateFavoriteScores,
} from '@/legacy/favoriteScores';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { spotlightDomains, updateSpotlightIndex } from '@/modules/spotlight/updateSpotlightIndex';
import type { TSortKindEnum, TSortOrderEnum } from '@/records/scoreSorting';
import type { VLScore } from '@/records/VLScore';
import { sendMessage } from '@/reporting';
import { getStoreValue, type RootState, store, type Thunk } from '@/store';
import { favoritesService } from './favoritesService';

type Score = Pick<VLScore, 'id'> & Partial<VLScore>;

/** The service answers first, then the list and the record follow. A failure reaches the caller. */
const changeFavorites =
  (score: Score, isFavorite: boolean): Thunk<Promise<void>> =>
  async (dispatch) => {
    dispatch(changeFavoritesUpdatingStatus(true));
    try {
      if (isFavorite) await favoritesService.performAddToFavoritesRequest(score.id);
      else await favoritesService.performRemoveFromFavoritesRequest(score.id);
      // Lists that hold this very record show its new heart.
      score.isFavorite = isFavorite;
      dispatch((isFavorite ? addScoreToFavorites : removeScoreFromFavorites)(score as VLScore));
    } finally {
      dispatch(changeFavoritesUpdatingStatus(false));
    }
  };

const reads = createReads();

/** Answers false when they don't come. */
const fetchFavorites = (): Thunk<Promise<boolean>> => async (dispatch, getState) => {
  if (!getIsAuthorized(getState())) return true;
  return reads.newest(async (isWanted) => {
    dispatch(changeFavoritesLoadingStatus(true));
    const sort = getFavoriteScoresSorting(getState());
    const pages = await readHeldPages(
      getFavoriteScoresState(getState()).scores.page,
      (page) => favoritesService.fetchFavorites(sort, page),
      ({ pageCount }) => pageCount,
    ).catch((cause: unknown) => {
      if (isWanted()) sendMessage('fetchFavorites', new Error('error fetch favorites', { cause }));
    });
    if (!isWanted()) return true;
    if (pages?.[0]?.scores) {
      const items = pages.flatMap(({ scores }) => scores ?? []);
      const { pageCount, totalCount } = pages[0];
      dispatch(updateFavoriteScores({ items, page: pages.length, pageCount, totalCount }));
      updateSpotlightIndex(items, spotlightDomains.FAVORITES);
    }
    dispatch(changeFavoritesLoadingStatus(false));
    return !!pages;
  });
};

export const getHasAllFavorites = (state: RootState) => {
  const { page, pageCount } = getFavoriteScoresState(state).scores;
  return page >= pageCount;
};

/** Appends the page behind those that are loaded. Answers false when it doesn't come. */
const readNextPage =
  (isWanted: IsWanted): Thunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const { page, pageCount } = getFavoriteScoresState(getState()).scores;
    const sort = getFavoriteScoresSorting(getState());
    const found = await favoritesService.fetchFavorites(sort, page + 1).catch(() => undefined);
    if (!found?.scores || !isWanted()) return false;
    // A favourite that was added meanwhile has pushed a known one onto this page.
    const { scoreIds } = getFavoriteScoresState(getState());
    const moreItems = found.scores.filter(({ id }) => !scoreIds.includes(id));
    dispatch(loadMoreFavoriteScores({ moreItems, page: page + 1, pageCount }));
    updateSpotlightIndex(moreItems, spotlightDomains.FAVORITES);
    return true;
  };

const loadMoreFavorites = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  if (getHasAllFavorites(getState())) return;
  await reads.nextPage(async (isWanted) => {
    dispatch(changeFavoritesLoadingStatus(true));
    await dispatch(readNextPage(isWanted));
    if (isWanted()) dispatch(changeFavoritesLoadingStatus(false));
  });
};

/** Answers whether all of them are there now. */
const loadRemainingFavorites = (): Thunk<Promise<boolean>> => (dispatch, getState) =>
  reads.newest(async (isWanted) => {
    while (!getHasAllFavorites(getState())) if (!(await dispatch(readNextPage(isWanted)))) return false;
    return true;
  });

const searchText = (text: string) => void store.dispatch(changeFavoritesSearchText(text));

export const favoritesThunks = {
  /** Of a score beyond the pages that are loaded, its record tells. */
  isInFavorites: (score?: Score | null) => {
    if (!score) return false;
    const { scoreIds, removedIds } = getStoreValue(getFavoriteScoresState);
    return scoreIds.includes(score.id) || (!removedIds.includes(score.id) && !!score.isFavorite);
  },
  fetchFavorites,
  loadMoreFavorites,
  loadRemainingFavorites,
  /** Loads nothing: the list's screen does when it sees the new order. */
  sortFavorites: (sortKind: TSortKindEnum, sortOrder: TSortOrderEnum) =>
    void store.dispatch(changeFavoritesSorting(sortKind, sortOrder)),
  searchText,
  cancelSearch: () => searchText(''),
  addToFavorites: (score: Score) => changeFavorites(score, true),
  removeFromFavorites: (score: Score) => changeFavorites(score, false),
};
