import { emptyPagedList } from '@/records/pagedList';
import { type SortedScores, TSortKindEnum, TSortOrderEnum } from '@/records/scoreSorting';
import { createSelector, type RootState } from '@/store';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

const defaultEntry = {
  scores: emptyPagedList as SortedScores,
  /** The order that the user has chosen. That of the scores stands in their query. */
  sortKind: TSortKindEnum.DATE_UPDATED as TSortKindEnum,
  sortOrder: TSortOrderEnum.DESC as TSortOrderEnum,
};
export type UserScoresEntry = typeof defaultEntry;

/** A profile's list goes by its user. "My Scores" has one of its own, sorted and searched otherwise. */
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

export const changeLoadingUserScoresStatusAction = (isLoading: boolean) =>
  UserScoresReducer.action(ActionTypes.CHANGE_LOADING_STATUS_OF_AUTHOR, { isLoading });
export const replaceUserScoresAction = (userId: UploadsList, scores: SortedScores) =>
  UserScoresReducer.action(ActionTypes.REPLACE_SCORES_OF_AUTHOR, { userId, scores });
export const setSortingOfUserScoresAction = (sorting: UserScoresSorting) =>
  UserScoresReducer.action(ActionTypes.SET_SORTING_OF_SCORES_OF_AUTHOR, sorting);

const getSlice = createSliceSelector('userScores', initialState);

const readSorting = (entry: UserScoresEntry | undefined) => entry && { order: entry.sortOrder, kind: entry.sortKind };

export const getUserScores = (userId: UploadsList) => (state: RootState) =>
  (getSlice(state)[userId] ?? defaultEntry).scores;
/** Unknown until the list has come. */
export function getUserScoresTotalNumber(userId: UploadsList, state: RootState) {
  const { query, info } = getUserScores(userId)(state);
  return query && info.totalCount;
}
export const getUserScoresSorting = (userId: UploadsList, state: RootState) => readSorting(getSlice(state)[userId]);
export const getUserScoresLoadingStatus = (state: RootState) => getSlice(state).isLoading;

export const getMyScores = getUserScores('mine');
export const getMyScoresTotalNumber = (state: RootState) => getUserScoresTotalNumber('mine', state);

/** For a component: the same object while the lists don't change. */
export const getMyScoresSortingReselect = createSelector([getSlice], ({ mine }) => readSorting(mine));
/** Nothing while the user has chosen none, unless the default is asked for. */
export const getMyScoresSorting = (state: RootState, withDefault = false) =>
  getMyScoresSortingReselect(state) ?? (withDefault ? readSorting(defaultEntry) : undefined);
