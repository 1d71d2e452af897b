/*
 * Keeps the user's favorite scores as a paged list, together with the search text, the selected
 * sorting and the loading flags. Action creators feed the reducer, and the selectors build on
 * `getFavoriteScoresState`, from the slice down to the items and their total. Adding and removing
 * edit the loaded list directly and keep `removedIds` in step with it.
 */
import { emptyPagedList, withoutItem } from '@/records/pagedList';
import { type SortedScores, TSortKindEnum, TSortOrderEnum } from '@/records/scoreSorting';
import type { VLScore } from '@/records/VLScore';
import { createSelector, type RootState } from '@/store';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

const initialState = {
  searchText: '',
  lastPageIndex: 0,
  partsCount: 0,
  /** Ids of favorites that were removed in this session. Copies of their records may still have `isFavorite` set. */
  removedIds: [] as number[],
  scores: emptyPagedList as SortedScores,
  isLoading: false,
  isUpdating: false,
  sortText: '',
  /** Order that the user has selected. Until the list has reloaded, `scores` is in the order of `scores.query`. */
  sortOrder: TSortOrderEnum.DESC as TSortOrderEnum,
  sortKind: TSortKindEnum.DATE_ADDED as TSortKindEnum,
};

export const FavoriteReducer = createLegacyReducer('user', initialState, {
  [ActionTypes.UPDATE_SCORES_OF_FAVORITES]: ['scores'],
  // Keeps the old total on purpose. The next page then has a different total, which makes the whole list reload in the
  // service's order.
  [ActionTypes.ADD_SCORE_TO_FAVORITES]: ({ scores, removedIds }, { score }: { score: VLScore }) => ({
    removedIds: removedIds.filter((id) => id !== score.id),
    scores: { ...scores, items: [score, ...scores.items.filter(({ id }) => id !== score.id)] },
  }),
  // The id is recorded even if the score isn't in the loaded list, in which case `withoutItem`
  // leaves the items and the total alone. Removing a score twice records its id twice, but adding
  // it again filters out both: `[1, 1]` becomes `[]`.
  [ActionTypes.REMOVE_SCORE_FROM_FAVORITES]: ({ scores, removedIds }, { score }: { score: VLScore }) => ({
    removedIds: [...removedIds, score.id],
    scores: withoutItem(scores, score.id),
  }),
  [ActionTypes.REPLACE_SCORES_OF_FAVORITES]: ['sortKind', 'sortOrder'],
  [ActionTypes.CHANGE_LOADING_STATUS_OF_FAVORITES]: ['isLoading'],
  [ActionTypes.CHANGE_UPDATING_STATUS_OF_FAVORITES]: ['isUpdating'],
  [ActionTypes.CHANGE_SORT_TEXT_FAVORITES]: ['sortText'],
  [ActionTypes.CHANGE_SEARCH_TEXT_FAVORITES]: ['searchText'],
  // Returns every field, so this also resets the search text, the sorting, the flags and
  // `removedIds`, not just the scores.
  [ActionTypes.CLEAR_FAVORITES_SCORES]: () => initialState,
});

export const changeFavoritesLoadingStatus = FavoriteReducer.createSetter(
  ActionTypes.CHANGE_LOADING_STATUS_OF_FAVORITES,
);
export const changeFavoritesUpdatingStatus = FavoriteReducer.createSetter(
  ActionTypes.CHANGE_UPDATING_STATUS_OF_FAVORITES,
);
export const updateFavoriteScores = FavoriteReducer.createSetter(ActionTypes.UPDATE_SCORES_OF_FAVORITES);
export const addScoreToFavorites = (score: VLScore) =>
  FavoriteReducer.action(ActionTypes.ADD_SCORE_TO_FAVORITES, { score });
export const removeScoreFromFavorites = (score: VLScore) =>
  FavoriteReducer.action(ActionTypes.REMOVE_SCORE_FROM_FAVORITES, { score });
/**
 * Despite the name of its action type, this changes only the selected sorting. The loaded items
 * keep their order until `updateFavoriteScores` brings a new list.
 */
export const changeFavoritesSorting = (sortKind: TSortKindEnum, sortOrder: TSortOrderEnum) =>
  FavoriteReducer.action(ActionTypes.REPLACE_SCORES_OF_FAVORITES, { sortKind, sortOrder });
export const changeFavoritesSearchText = FavoriteReducer.createSetter(ActionTypes.CHANGE_SEARCH_TEXT_FAVORITES);
export const clearFavoritesScores = () => FavoriteReducer.action(ActionTypes.CLEAR_FAVORITES_SCORES);

export const getFavoriteScoresState = createSliceSelector('favoriteScores', initialState);
export const getPagedFavorites = (state: RootState) => getFavoriteScoresState(state).scores;
export const getFavoritesScores = (state: RootState) => getPagedFavorites(state).items;
/**
 * Can differ from the number of loaded items. With 2 of 3 favorites loaded, adding a new one gives
 * 3 items while the total stays 3.
 */
export const getFavoritesScoresTotalCount = (state: RootState) => getPagedFavorites(state).info.totalCount;
/**
 * `createSelector` returns the same object until the kind or the order changes. Building the
 * object in a plain selector would give a new reference on each call, which looks like a change to
 * subscribers that compare by reference.
 */
export const getFavoriteScoresSorting = createSelector(
  [
    (state: RootState) => getFavoriteScoresState(state).sortKind,
    (state: RootState) => getFavoriteScoresState(state).sortOrder,
  ],
  (kind, order) => ({ kind, order }),
);
export const getFavoritesLoadingStatus = (state: RootState) => getFavoriteScoresState(state).isLoading;
export const getFavoritesUpdatingStatus = (state: RootState) => getFavoriteScoresState(state).isUpdating;
