import { emptyPagedList } from '@/records/pagedList';
import { type SortedScores, TSortKindEnum, TSortOrderEnum } from '@/records/scoreSorting';
import { createSelector, type RootState } from '@/store';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

const defaultEntry = {
  scores: emptyPagedList as SortedScores,
  /** Order that the user has selected. Until the list has reloaded, `scores` is in the order of `scores.query`. */
  sortKind: TSortKindEnum.DATE_UPDATED as TSortKindEnum,
  sortOrder: TSortOrderEnum.DESC as TSortOrderEnum,
};
export type UserScoresEntry = typeof defaultEntry;

/** Key of a list of uploads: a user's id for the list in their profile, or "mine" for My Scores in the Library. */
export type UploadsList = number | 'mine';

export interface UserScoresState {
  isLoading: boolean;
  mine?: UserScoresEntry;
  [userId: number]: UserScoresEntry;
}

interface UserScoresSorting extends Pick<UserScoresEntry, 'sortKind' | 'sortOrder'> {
  userId: UploadsList;
}

const initialState: UserScoresState = { isLoading: false };

export const UserScoresReducer = createLegacyReducer('user', initialState, {
  [ActionTypes.CHANGE_LOADING_STATUS_OF_AUTHOR]: ['isLoading'],
  [ActionTypes.SET_SORTING_OF_SCORES_OF_AUTHOR]: (state, { userId, sortKind, sortOrder }: UserScoresSorting) => ({
    [userId]: { ...defaultEntry, ...state[userId], sortKind, sortOrder },
  }),
  [ActionTypes.REPLACE_SCORES_OF_AUTHOR]: (
    state,
    { userId, scores }: { userId: UploadsList; scores: SortedScores },
  ) => ({ [userId]: { ...defaultEntry, ...state[userId], scores } }),
});

export const changeLoadingUserScoresStatusAction = UserScoresReducer.createSetter(
  ActionTypes.CHANGE_LOADING_STATUS_OF_AUTHOR,
);
export const replaceUserScoresAction = (userId: UploadsList, scores: SortedScores) =>
  UserScoresReducer.action(ActionTypes.REPLACE_SCORES_OF_AUTHOR, { userId, scores });
export const setSortingOfUserScoresAction = (sorting: UserScoresSorting) =>
  UserScoresReducer.action(ActionTypes.SET_SORTING_OF_SCORES_OF_AUTHOR, sorting);

const getSlice = createSliceSelector('userScores', initialState);

const readSorting = (entry: UserScoresEntry | undefined) => entry && { order: entry.sortOrder, kind: entry.sortKind };

export const getUserScores = (userId: UploadsList) => (state: RootState) =>
  (getSlice(state)[userId] ?? defaultEntry).scores;
/** Returns undefined until the list has loaded, and while it only contains the results of a search. */
export function getUserScoresTotalNumber(userId: UploadsList, state: RootState) {
  const { query, info } = getUserScores(userId)(state);
  return query && !query.searchText ? info.totalCount : undefined;
}
export const getUserScoresSorting = (userId: UploadsList, state: RootState) => readSorting(getSlice(state)[userId]);
export const getUserScoresLoadingStatus = (state: RootState) => getSlice(state).isLoading;

export const getMyScores = getUserScores('mine');
export const getMyScoresTotalNumber = (state: RootState) => getUserScoresTotalNumber('mine', state);

/** Returns the same object until the slice changes, so that components don't rerender. */
export const getMyScoresSortingReselect = createSelector([getSlice], ({ mine }) => readSorting(mine));
/** Returns undefined if no order has been set yet, unless `withDefault` is true. */
export const getMyScoresSorting = (state: RootState, withDefault = false) =>
  getMyScoresSortingReselect(state) ?? (withDefault ? readSorting(defaultEntry) : undefined);
