import { createReadsByKey, type IsWanted } from '@/api';
import { getLibrarySearchText } from '@/legacy/library';
import {
  changeLoadingUserScoresStatusAction,
  getMyScoresSorting,
  getUserScoresCurrentPage,
  getUserScoresEndReached,
  getUserScoresSorting,
  replaceUserScoresAction,
  setSortingOfUserScoresAction,
  type UploadsList,
} from '@/legacy/userScores';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { TSortKindEnum, TSortOrderEnum } from '@/records/scoreSorting';
import { sendMessage } from '@/reporting';
import { createModuleState, type Thunk } from '@/store';
import { type UploadsQuery, userScoresService } from './userScoresService';

type Query = Omit<UploadsQuery, 'page'>;

const perPage = 15;
const defaultSort = { kind: TSortKindEnum.DATE_UPDATED, order: TSortOrderEnum.DESC };
const getReads = createReadsByKey<UploadsList>();

/** What each list was filled by. Its further pages continue that, whatever has been typed or chosen since. */
const loaded = createModuleState('person', () => ({ queries: new Map<UploadsList, Query>() }));

const loadUserScores =
  (userId: UploadsList, page: number, query: Query): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const uploaderId = (userId === 'mine' ? getUserId(getState()) : userId) ?? 0;
    if (page > 1 && getUserScoresEndReached(userId, getState())) return;
    async function read(isWanted: IsWanted) {
      dispatch(changeLoadingUserScoresStatusAction(true));
      try {
        const found = await userScoresService.performGetUserScoresRequest(uploaderId, { ...query, page, perPage });
        if (!isWanted()) return;
        loaded.queries.set(userId, query);
        dispatch(replaceUserScoresAction({ userId, ...found }));
      } catch (error) {
        sendMessage('updateUserScores', error);
      } finally {
        if (isWanted()) dispatch(changeLoadingUserScoresStatusAction(false));
      }
    }
    const reads = getReads(userId);
    await (page === 1 ? reads.newest(read) : reads.nextPage(read));
  };

const loadFirstPage =
  (userId: UploadsList, query: Query): Thunk<Promise<void>> =>
  (dispatch, getState) => {
    const { kind, order } = getUserScoresSorting(userId, getState()) ?? defaultSort;
    dispatch(setSortingOfUserScoresAction({ userId, sortKind: kind, sortOrder: order }));
    return dispatch(loadUserScores(userId, 1, query));
  };

const loadNextPage =
  (userId: UploadsList, query: Query): Thunk<Promise<void>> =>
  (dispatch, getState) => {
    const page = getUserScoresCurrentPage(userId, getState()) + 1;
    return dispatch(loadUserScores(userId, page, (page > 1 && loaded.queries.get(userId)) || query));
  };

/** A profile shows a user's uploads in one order. */
export const updateUserScores = (userId: number) => loadFirstPage(userId, { sort: defaultSort });
/** For a profile that may open next. One that is open already keeps its pages. */
export const prepareUserScores =
  (userId: number): Thunk =>
  (dispatch, getState) => {
    if (!getUserScoresCurrentPage(userId, getState())) void dispatch(updateUserScores(userId));
  };
export const loadMoreUserScores = (userId: number) => loadNextPage(userId, { sort: defaultSort });

/** The user's own uploads follow their sorting and the Library's search. */
const forMyScores = (load: typeof loadFirstPage) => (): Thunk<Promise<void>> => async (dispatch, getState) => {
  const sort = getMyScoresSorting(getState()) ?? defaultSort;
  if (getUserId(getState())) await dispatch(load('mine', { sort, searchText: getLibrarySearchText(getState()) }));
};

export const updateMyScores = forMyScores(loadFirstPage);
export const loadMoreMyScores = forMyScores(loadNextPage);

/** After a change to the user's uploads, in all lists that hold them. */
export const renewUploads = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  const userId = getUserId(getState());
  if (userId && getUserScoresCurrentPage(userId, getState())) void dispatch(updateUserScores(userId));
  await dispatch(updateMyScores());
};

export const setSortingForMyScores =
  (sortKind: TSortKindEnum, sortOrder: TSortOrderEnum): Thunk =>
  (dispatch) =>
    void dispatch(setSortingOfUserScoresAction({ userId: 'mine', sortKind, sortOrder }));
