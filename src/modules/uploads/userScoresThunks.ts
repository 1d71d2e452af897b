import { createReadsByKey, type IsWanted, readHeldPages } from '@/api';
import { getLibrarySearchText } from '@/legacy/library';
import {
  changeLoadingUserScoresStatusAction,
  getMyScoresSorting,
  getUserScoresCurrentPage,
  getUserScoresEndReached,
  getUserScoresQuery,
  getUserScoresSorting,
  getUserScoresTotalPages,
  isSameQuery,
  replaceUserScoresAction,
  setSortingOfUserScoresAction,
  type UploadsList,
  type UploadsQuery,
} from '@/legacy/userScores';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { TSortKindEnum, TSortOrderEnum } from '@/records/scoreSorting';
import { sendMessage } from '@/reporting';
import type { RootState, Thunk } from '@/store';
import { userScoresService } from './userScoresService';

const perPage = 15;
const defaultSort = { kind: TSortKindEnum.DATE_UPDATED, order: TSortOrderEnum.DESC };
const getReads = createReadsByKey<UploadsList>();

/** Brings the page behind those that are loaded, or all of these anew. Answers whether it has come. */
const loadUserScores =
  (userId: UploadsList, query: UploadsQuery, isNext: boolean, isWanted: IsWanted): Thunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const uploaderId = (userId === 'mine' ? getUserId(getState()) : userId) ?? 0;
    const read = (page: number) =>
      userScoresService.performGetUserScoresRequest(uploaderId, { ...query, page, perPage });
    const held = isSameQuery(query, getUserScoresQuery(userId, getState()))
      ? getUserScoresCurrentPage(userId, getState())
      : 0;
    dispatch(changeLoadingUserScoresStatusAction(true));
    try {
      const pages = isNext ? [await read(held + 1)] : await readHeldPages(held, read, ({ totalPages }) => totalPages);
      if (!isWanted()) return false;
      const scores = pages.flatMap((page) => page.scores);
      const firstPage = isNext ? held + 1 : 1;
      dispatch(replaceUserScoresAction({ ...pages.at(-1)!, userId, query, scores, firstPage }));
      return true;
    } catch (error) {
      sendMessage('updateUserScores', error);
      return false;
    } finally {
      if (isWanted()) dispatch(changeLoadingUserScoresStatusAction(false));
    }
  };

const loadFirstPage =
  (userId: UploadsList, query: UploadsQuery): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const { kind, order } = getUserScoresSorting(userId, getState()) ?? defaultSort;
    dispatch(setSortingOfUserScoresAction({ userId, sortKind: kind, sortOrder: order }));
    await getReads(userId).newest((isWanted) => dispatch(loadUserScores(userId, query, false, isWanted)));
  };

const loadNextPage =
  (userId: UploadsList, query: UploadsQuery): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (getUserScoresEndReached(userId, getState())) return;
    const asked = getUserScoresQuery(userId, getState()) ?? query;
    await getReads(userId).nextPage((isWanted) => dispatch(loadUserScores(userId, asked, true, isWanted)));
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

export const getHasAllUploads = (userId: number) => (state: RootState) =>
  getUserScoresCurrentPage(userId, state) >= getUserScoresTotalPages(userId, state);

/** Answers whether all of them are there now. */
export const loadRemainingUserScores =
  (userId: number): Thunk<Promise<boolean>> =>
  (dispatch, getState) =>
    getReads(userId).newest(async (isWanted) => {
      while (!getHasAllUploads(userId)(getState()))
        if (!(await dispatch(loadUserScores(userId, { sort: defaultSort }, true, isWanted)))) return false;
      return true;
    });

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
