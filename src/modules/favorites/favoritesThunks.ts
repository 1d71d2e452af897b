import { createReadTracker, countAndJoinById, type PageLoader, createPageLoader } from '@/api';
import { succeeds } from '@/core';
import {
  addScoreToFavorites,
  changeFavoritesLoadingStatus,
  changeFavoritesSearchText,
  changeFavoritesSorting,
  changeFavoritesUpdatingStatus,
  getFavorites,
  getFavoriteScoresSorting,
  getFavoriteScoresState,
  removeScoreFromFavorites,
  updateFavoriteScores,
} from '@/legacy/favoriteScores';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { spotlightDomains, updateSpotlightIndex } from '@/modules/spotlight/updateSpotlightIndex';
import { isFullyLoaded } from '@/records/pagedList';
import {
  getScoresForQuery,
  type SortedScores,
  type Sorting,
  type TSortKindEnum,
  type TSortOrderEnum,
} from '@/records/scoreSorting';
import type { VLScore } from '@/records/VLScore';
import { catchAndReport, sendMessage } from '@/reporting';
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

const reads = createReadTracker();
export const getHasAllFavorites = (state: RootState) => isFullyLoaded(getFavorites(state));

/** The favourites in one order. */
const pagesIn =
  (sort: Sorting): Thunk<PageLoader> =>
  (dispatch, getState) => {
    const query = { sort };
    return createPageLoader<SortedScores>(reads, {
      ...countAndJoinById,
      getHeld: () => getScoresForQuery(query, getFavorites(getState())),
      hold(scores) {
        dispatch(updateFavoriteScores({ ...scores, query }));
        updateSpotlightIndex(scores.items, spotlightDomains.FAVORITES);
      },
      request: (page) => favoritesService.fetchFavorites(sort, page),
      showLoading: (isLoading) => void dispatch(changeFavoritesLoadingStatus(isLoading)),
    });
  };

/** Reads them in the order that is chosen by now. */
const fetchFavorites = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  if (!getIsAuthorized(getState())) return;
  const { reload } = dispatch(pagesIn(getFavoriteScoresSorting(getState())));
  await reload().catch((cause) => sendMessage('fetchFavorites', new Error('error fetch favorites', { cause })));
};

/** After a failure: a score that gets a heart meanwhile would look like the only one. */
const fetchMissingFavorites = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  const { scores, isLoading } = getFavoriteScoresState(getState());
  if (!scores.query && !isLoading) await dispatch(fetchFavorites());
};

/** Further pages continue the list that is there, whatever order has been chosen since. */
const continueFavorites = (): Thunk<PageLoader> => (dispatch, getState) =>
  dispatch(pagesIn(getFavorites(getState()).query?.sort ?? getFavoriteScoresSorting(getState())));

const loadMoreFavorites = (): Thunk<Promise<unknown>> => (dispatch) =>
  succeeds(dispatch(continueFavorites()).readNext(), 'loadMoreFavorites');

/** Answers whether all of them are there now. */
const loadRemainingFavorites = (): Thunk<Promise<boolean>> => (dispatch) =>
  catchAndReport('loadMoreFavorites', false, dispatch(continueFavorites()).readRest);

const searchText = (text: string) => void store.dispatch(changeFavoritesSearchText(text));

export const favoritesThunks = {
  /** Of a score beyond the pages that are loaded, its record tells. */
  isInFavorites: (score?: Score | null) => {
    if (!score) return false;
    const { scores, removedIds } = getStoreValue(getFavoriteScoresState);
    const isListed = scores.items.some(({ id }) => id === score.id);
    return isListed || (!removedIds.includes(score.id) && !!score.isFavorite);
  },
  fetchFavorites,
  fetchMissingFavorites,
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
