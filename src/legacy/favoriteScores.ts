import { TSortKindEnum, TSortOrderEnum } from '@/records/scoreSorting';
import type { VLScore } from '@/records/VLScore';
import { createSelector, type RootState } from '@/store';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

interface Paging {
  page: number;
  pageCount: number;
}

const initialState = {
  searchText: '',
  lastPageIndex: 0,
  partsCount: 0,
  scoreIds: [] as number[],
  /** Taken out in this run: copies of their records may still say otherwise. */
  removedIds: [] as number[],
  scores: { items: [] as VLScore[], page: 0, pageCount: 0, totalCount: 0 },
  isLoading: false,
  isUpdating: false,
  sortText: '',
  sortOrder: TSortOrderEnum.DESC as TSortOrderEnum,
  sortKind: TSortKindEnum.DATE_ADDED as TSortKindEnum,
};
export type FavoriteScoresState = typeof initialState;

const getIds = (scores: VLScore[]) => scores.map(({ id }) => id);

export const FavoriteReducer = createLegacyReducer('person', initialState, {
  [ActionTypes.UPDATE_SCORES_OF_FAVORITES]: (
    _,
    { items, page, pageCount, totalCount }: FavoriteScoresState['scores'],
  ) => ({ scores: { items, page, pageCount, totalCount }, scoreIds: getIds(items) }),
  [ActionTypes.LOAD_MORE_SCORES_OF_FAVORITES]: (
    { scores, scoreIds },
    { moreItems, page, pageCount }: Paging & { moreItems: VLScore[] },
  ) => ({
    scores: { ...scores, items: [...scores.items, ...moreItems], page, pageCount },
    scoreIds: [...scoreIds, ...getIds(moreItems)],
  }),
  [ActionTypes.ADD_SCORE_TO_FAVORITES]: ({ scores, scoreIds, removedIds }, { score }: { score: VLScore }) => ({
    removedIds: removedIds.filter((id) => id !== score.id),
    scores: { ...scores, items: [score, ...scores.items] },
    scoreIds: scoreIds.includes(score.id) ? scoreIds : [...scoreIds, score.id],
  }),
  [ActionTypes.REMOVE_SCORE_FROM_FAVORITES]: ({ scores, scoreIds, removedIds }, { score }: { score: VLScore }) => ({
    removedIds: [...removedIds, score.id],
    scores: { ...scores, items: scores.items.filter(({ id }) => id !== score.id) },
    scoreIds: scoreIds.filter((id) => id !== score.id),
  }),
  [ActionTypes.REPLACE_SCORES_OF_FAVORITES]: ['sortKind', 'sortOrder'],
  [ActionTypes.CHANGE_LOADING_STATUS_OF_FAVORITES]: ['isLoading'],
  [ActionTypes.CHANGE_UPDATING_STATUS_OF_FAVORITES]: ['isUpdating'],
  [ActionTypes.CHANGE_SORT_TEXT_FAVORITES]: ['sortText'],
  [ActionTypes.CHANGE_SEARCH_TEXT_FAVORITES]: ['searchText'],
  [ActionTypes.CLEAR_FAVORITES_SCORES]: () => initialState,
});

export const changeFavoritesLoadingStatus = (isLoading: boolean) =>
  FavoriteReducer.action(ActionTypes.CHANGE_LOADING_STATUS_OF_FAVORITES, { isLoading });
export const changeFavoritesUpdatingStatus = (isUpdating: boolean) =>
  FavoriteReducer.action(ActionTypes.CHANGE_UPDATING_STATUS_OF_FAVORITES, { isUpdating });
export const updateFavoriteScores = (list: FavoriteScoresState['scores']) =>
  FavoriteReducer.action(ActionTypes.UPDATE_SCORES_OF_FAVORITES, list);
export const loadMoreFavoriteScores = (list: Paging & { moreItems: VLScore[] }) =>
  FavoriteReducer.action(ActionTypes.LOAD_MORE_SCORES_OF_FAVORITES, list);
export const addScoreToFavorites = (score: VLScore) =>
  FavoriteReducer.action(ActionTypes.ADD_SCORE_TO_FAVORITES, { score });
export const removeScoreFromFavorites = (score: VLScore) =>
  FavoriteReducer.action(ActionTypes.REMOVE_SCORE_FROM_FAVORITES, { score });
export const changeFavoritesSorting = (sortKind: TSortKindEnum, sortOrder: TSortOrderEnum) =>
  FavoriteReducer.action(ActionTypes.REPLACE_SCORES_OF_FAVORITES, { sortKind, sortOrder });
export const changeFavoritesSearchText = (searchText: string) =>
  FavoriteReducer.action(ActionTypes.CHANGE_SEARCH_TEXT_FAVORITES, { searchText });
export const clearFavoritesScores = () => FavoriteReducer.action(ActionTypes.CLEAR_FAVORITES_SCORES);

export const getFavoriteScoresState = createSliceSelector('favoriteScores', initialState);
export const getFavoritesScores = (state: RootState) => getFavoriteScoresState(state).scores.items;
export const getFavoritesScoresTotalCount = (state: RootState) => getFavoriteScoresState(state).scores.totalCount;
export const getFavoriteScoresSorting = createSelector(
  [
    (state: RootState) => getFavoriteScoresState(state).sortKind,
    (state: RootState) => getFavoriteScoresState(state).sortOrder,
  ],
  (kind, order) => ({ kind, order }),
);
export const getFavoritesLoadingStatus = (state: RootState) => getFavoriteScoresState(state).isLoading;
export const getFavoritesUpdatingStatus = (state: RootState) => getFavoriteScoresState(state).isUpdating;
/** Takes the slice, not the root. */
export const getFavoritesScoreIds = (slice: Pick<FavoriteScoresState, 'scoreIds'>) => slice.scoreIds;
