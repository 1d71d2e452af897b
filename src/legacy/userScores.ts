import { TSortKindEnum, TSortOrderEnum } from '@/records/scoreSorting';
import type { VLScore } from '@/records/VLScore';
import { createSelector, type RootState } from '@/store';
import { ActionTypes } from './actionTypes';
import { createLegacyReducer, createSliceSelector } from './legacyReducer';

type ScoresMap = Record<number, VLScore>;

export interface UploadsQuery {
  sort: { kind: TSortKindEnum; order: TSortOrderEnum };
  searchText?: string;
}

export const isSameQuery = (one: UploadsQuery, other?: UploadsQuery) =>
  one.sort.kind === other?.sort.kind && one.sort.order === other.sort.order && one.searchText === other.searchText;

const defaultEntry = {
  scoreIds: [] as number[],
  scoresMap: {} as ScoresMap,
  /** The last page loaded. */
  currentPage: 0,
  totalPages: 1,
  totalItems: 0,
  sortKind: TSortKindEnum.DATE_UPDATED as TSortKindEnum,
  sortOrder: TSortOrderEnum.DESC as TSortOrderEnum,
  endReached: false,
  /** What the pages answer. Further ones continue that, whatever has been typed or chosen since. */
  query: undefined as UploadsQuery | undefined,
};
export type UserScoresEntry = typeof defaultEntry;

/** A profile's list goes by its user. "My Scores" has one of its own, sorted and searched otherwise. */
export type UploadsList = number | 'mine';

export interface UserScoresState {
  isLoading: boolean;
  /** Every uploaded score seen so far, whoever's it is. */
  scoresMap: ScoresMap;
  mine?: UserScoresEntry;
  [userId: number]: UserScoresEntry;
}

interface UserScoresPage extends Pick<UserScoresEntry, 'currentPage' | 'totalPages' | 'totalItems' | 'endReached'> {
  userId: UploadsList;
  scores: VLScore[];
  /** Where the scores begin, when they are those of several pages. */
  firstPage?: number;
  query?: UploadsQuery;
}

interface UserScoresSorting extends Pick<UserScoresEntry, 'sortKind' | 'sortOrder'> {
  userId: UploadsList;
}

const initialState: UserScoresState = { isLoading: false, scoresMap: {} };

export const UserScoresReducer = createLegacyReducer('person', initialState, {
  [ActionTypes.CHANGE_LOADING_STATUS_OF_AUTHOR]: ['isLoading'],
  [ActionTypes.SET_SORTING_OF_SCORES_OF_AUTHOR]: (state, { userId, sortKind, sortOrder }: UserScoresSorting) => ({
    [userId]: { ...defaultEntry, ...state[userId], sortKind, sortOrder },
  }),
  [ActionTypes.REPLACE_SCORES_OF_AUTHOR]: (
    state,
    { userId, scores, currentPage, firstPage = currentPage, totalPages, totalItems, endReached, query }: UserScoresPage,
  ) => {
    const entry = state[userId] ?? defaultEntry;
    const held = firstPage > 1 ? entry.scoreIds : [];
    const scoreIds = [...new Set([...held, ...scores.map(({ id }) => id)])];
    const scoresMap = { ...state.scoresMap, ...Object.fromEntries(scores.map((score) => [score.id, score])) };
    const filled = { ...entry, scoreIds, scoresMap, currentPage, totalPages, totalItems, endReached, query };
    return userId === 'mine' ? { scoresMap, mine: filled } : { scoresMap, [userId]: filled };
  },
});

export const changeLoadingUserScoresStatusAction = (isLoading: boolean) =>
  UserScoresReducer.action(ActionTypes.CHANGE_LOADING_STATUS_OF_AUTHOR, { isLoading });
export const replaceUserScoresAction = (page: UserScoresPage) =>
  UserScoresReducer.action(ActionTypes.REPLACE_SCORES_OF_AUTHOR, page);
export const setSortingOfUserScoresAction = (sorting: UserScoresSorting) =>
  UserScoresReducer.action(ActionTypes.SET_SORTING_OF_SCORES_OF_AUTHOR, sorting);

const getSlice = createSliceSelector('userScores', initialState);
const getEntry = (userId: UploadsList, state: RootState) => getSlice(state)[userId] ?? defaultEntry;
const getMyEntry = (state: RootState) => getEntry('mine', state);

const readSorting = (entry: UserScoresEntry | undefined) => entry && { order: entry.sortOrder, kind: entry.sortKind };

export const getUserScoreIds = (userId: UploadsList, state: RootState) => getEntry(userId, state).scoreIds;
export const getUserScoresMap = (userId: UploadsList, state: RootState) => getEntry(userId, state).scoresMap;
export const getUserScoresCurrentPage = (userId: UploadsList, state: RootState) => getEntry(userId, state).currentPage;
export const getUserScoresTotalPages = (userId: UploadsList, state: RootState) => getEntry(userId, state).totalPages;
export const getUserScoresTotalNumber = (userId: UploadsList, state: RootState) => getEntry(userId, state).totalItems;
export const getUserScoresEndReached = (userId: UploadsList, state: RootState) => getEntry(userId, state).endReached;
export const getUserScoresQuery = (userId: UploadsList, state: RootState) => getEntry(userId, state).query;
export const getUserScoresSorting = (userId: UploadsList, state: RootState) => readSorting(getSlice(state)[userId]);
export const getUserScoresLoadingStatus = (state: RootState) => getSlice(state).isLoading;

export const getMyScoreIds = (state: RootState) => getMyEntry(state).scoreIds;
export const getMyScoresMap = (state: RootState) => getMyEntry(state).scoresMap;
export const getMyScores = createSelector([getMyScoreIds, getMyScoresMap], (ids, scores) =>
  ids.flatMap((id) => scores[id] ?? []),
);
/** The scores with what they answer; nothing before the first page. */
export const getMyUploads = createSelector([getMyScores, getMyEntry], (scores, { query }) =>
  query ? { scores, query } : undefined,
);
export const getMyScoresTotalNumber = (state: RootState) => getMyEntry(state).totalItems;

/** For a component: the same object while the lists don't change. */
export const getMyScoresSortingReselect = createSelector([getSlice], ({ mine }) => readSorting(mine));
/** Nothing while the user has chosen none, unless the default is asked for. */
export const getMyScoresSorting = (state: RootState, withDefault = false) =>
  getMyScoresSortingReselect(state) ?? (withDefault ? readSorting(defaultEntry) : undefined);
