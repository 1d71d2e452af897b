import { createReadTracker, pageMergeMethods, createPageLoader } from '@/api';
import { succeeds } from '@/core';
import {
  addScoreToFavorites,
  changeFavoritesLoadingStatus,
  changeFavoritesSearchText,
  changeFavoritesSorting,
  changeFavoritesUpdatingStatus,
  getPagedFavorites,
  getFavoriteScoresSorting,
  getFavoriteScoresState,
  removeScoreFromFavorites,
  updateFavoriteScores,
} from '@/legacy/favoriteScores';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { spotlightDomains, updateSpotlightIndex } from '@/modules/spotlight/updateSpotlightIndex';
import { isFullyLoaded } from '@/records/pagedList';
import {
  getLoadedScoresForQuery,
  type SortedScores,
  type Sorting,
  type TSortKindEnum,
  type TSortOrderEnum,
} from '@/records/scoreSorting';
import type { VLScore } from '@/records/VLScore';
import { sendMessage } from '@/reporting';
import { getStoreValue, type RootState, store, type Thunk } from '@/store';
import { favoritesService } from './favoritesService';

type Score = Pick<VLScore, 'id'> & Partial<VLScore>;

/** Adds or removes a favorite, first at the service and then in the list. Throws if the request fails. */
const changeFavorites =
  (score: Score, isFavorite: boolean): Thunk<Promise<void>> =>
  async (dispatch) => {
    dispatch(changeFavoritesUpdatingStatus(true));
    try {
      if (isFavorite) await favoritesService.performAddToFavoritesRequest(score.id);
      else await favoritesService.performRemoveFromFavoritesRequest(score.id);
      dispatch((isFavorite ? addScoreToFavorites : removeScoreFromFavorites)({ ...score, isFavorite } as VLScore));
    } finally {
      dispatch(changeFavoritesUpdatingStatus(false));
    }
  };

const readTracker = createReadTracker();
export const getHasAllFavorites = (state: RootState) => isFullyLoaded(getPagedFavorites(state));

/** Returns the functions that load the favorites in the given order. */
function createListLoader(sort: Sorting) {
  const query = { sort };
  return createPageLoader<SortedScores>(readTracker, {
    ...pageMergeMethods,
    getList: () => getLoadedScoresForQuery(query, getStoreValue(getPagedFavorites)),
    setList(scores) {
      store.dispatch(updateFavoriteScores({ ...scores, query }));
      updateSpotlightIndex(scores.items, spotlightDomains.FAVORITES);
    },
    request: (page) => favoritesService.fetchFavorites(sort, page),
    showLoading: (isLoading) => void store.dispatch(changeFavoritesLoadingStatus(isLoading)),
  });
}

/** Loads the favorites in the selected order. */
const fetchFavorites = (): Thunk<Promise<void>> => async () => {
  if (!getStoreValue(getIsAuthorized)) return;
  const { reload } = createListLoader(getStoreValue(getFavoriteScoresSorting));
  await reload().catch((cause) => sendMessage('fetchFavorites', new Error('error fetch favorites', { cause })));
};

/** Loads the favorites if they haven't loaded yet. Otherwise, a newly added favorite would look like the only one. */
export async function fetchMissingFavorites() {
  const { scores, isLoading } = getStoreValue(getFavoriteScoresState);
  if (!scores.query && !isLoading) await store.dispatch(fetchFavorites());
}

/** Returns the functions that load the rest of the list. Keeps its order, even if the user has selected another one. */
const createLoadedListLoader = () =>
  createListLoader(getStoreValue(getPagedFavorites).query?.sort ?? getStoreValue(getFavoriteScoresSorting));

const loadMoreFavorites = (): Thunk<Promise<unknown>> => () =>
  succeeds(createLoadedListLoader().readNext(), 'loadMoreFavorites');

/** Resolves to whether all favorites are loaded. */
export const loadRemainingFavorites = () => succeeds(createLoadedListLoader().readRest(), 'loadMoreFavorites');

const searchText = (text: string) => void store.dispatch(changeFavoritesSearchText(text));

export const favoritesThunks = {
  /** Checks the loaded pages, and then the score's own record, since later pages may not be loaded yet. */
  isInFavorites: (score?: Score | null) => {
    if (!score) return false;
    const { scores, removedIds } = getStoreValue(getFavoriteScoresState);
    const isListed = scores.items.some(({ id }) => id === score.id);
    return isListed || (!removedIds.includes(score.id) && !!score.isFavorite);
  },
  fetchFavorites,
  loadMoreFavorites,
  /** Only selects the order. The screen of the list then loads the favorites again. */
  sortFavorites: (sortKind: TSortKindEnum, sortOrder: TSortOrderEnum) =>
    void store.dispatch(changeFavoritesSorting(sortKind, sortOrder)),
  searchText,
  cancelSearch: () => searchText(''),
  addToFavorites: (score: Score) => changeFavorites(score, true),
  removeFromFavorites: (score: Score) => changeFavorites(score, false),
};
