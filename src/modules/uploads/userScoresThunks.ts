import { createReadTrackersByKey, pageMergeMethods, createPageLoader } from '@/api';
import { succeeds } from '@/core';
import { getLibrarySearchText } from '@/legacy/library';
import {
  changeLoadingUserScoresStatusAction,
  getMyScoresSorting,
  getUserScores,
  getUserScoresSorting,
  replaceUserScoresAction,
  setSortingOfUserScoresAction,
  type UploadsList,
} from '@/legacy/userScores';
import { getUserId } from '@/modules/auth/authStoreChunk';
import {
  getLoadedScoresForQuery,
  type ScoresQuery,
  type SortedScores,
  TSortKindEnum,
  TSortOrderEnum,
} from '@/records/scoreSorting';
import { catchAndReport } from '@/reporting';
import { getStoreValue, store, type Thunk } from '@/store';
import { userScoresService } from './userScoresService';

const defaultSort = { kind: TSortKindEnum.DATE_UPDATED, order: TSortOrderEnum.DESC };
const getReads = createReadTrackersByKey<UploadsList>();

/** Returns the page loader for the uploads that match a query. */
const createListLoader = (list: UploadsList, query: ScoresQuery) =>
  createPageLoader<SortedScores>(getReads(list), {
    ...pageMergeMethods,
    getCurrent: () => getLoadedScoresForQuery(query, getStoreValue(getUserScores(list))),
    setCurrent: (scores) => store.dispatch(replaceUserScoresAction(list, { ...scores, query })),
    request: (page) =>
      userScoresService.performGetUserScoresRequest(
        (list === 'mine' ? getStoreValue(getUserId) : list) ?? 0,
        query,
        page,
      ),
    showLoading: (isLoading) => store.dispatch(changeLoadingUserScoresStatusAction(isLoading)),
  });

const reload =
  (list: UploadsList, query: ScoresQuery): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const { kind, order } = getUserScoresSorting(list, getState()) ?? defaultSort;
    dispatch(setSortingOfUserScoresAction({ userId: list, sortKind: kind, sortOrder: order }));
    await succeeds(createListLoader(list, query).reload(), 'updateUserScores');
  };

/** Returns a page loader that continues the loaded list, even if the search text or the order has changed since. */
const createLoadedListLoader = (list: UploadsList) =>
  createListLoader(list, getStoreValue(getUserScores(list)).query ?? { sort: defaultSort });

const readNext =
  (list: UploadsList): Thunk<Promise<unknown>> =>
  () =>
    succeeds(createLoadedListLoader(list).readNext(), 'updateUserScores');

/** Loads the uploads on a user's profile, which always has the default order. */
export const updateUserScores = (userId: number) => reload(userId, { sort: defaultSort });
/** Loads the uploads of any user, not just the current one, unless they have already loaded. */
export function loadCurrentUserScores(userId: number) {
  if (!getStoreValue(getUserScores(userId)).query) void store.dispatch(updateUserScores(userId));
}
export const loadMoreUserScores = (userId: number) => readNext(userId);

/** Resolves to whether all uploads of the user have loaded. */
export const loadRemainingUserScores = (userId: number) =>
  catchAndReport('updateUserScores', false, createLoadedListLoader(userId).readRest);

/** Loads the signed-in user's uploads, in the selected order and filtered by the Library's search text. */
export const updateMyScores = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  const sort = getMyScoresSorting(getState()) ?? defaultSort;
  if (getUserId(getState())) await dispatch(reload('mine', { sort, searchText: getLibrarySearchText(getState()) }));
};
export const loadMoreMyScores = () => readNext('mine');

/** Called after a change to the user's uploads. Reloads all lists that contain them. */
export async function reloadUploads() {
  const userId = getStoreValue(getUserId);
  if (userId && getStoreValue(getUserScores(userId)).query) void store.dispatch(updateUserScores(userId));
  await store.dispatch(updateMyScores());
}

export const setSortingForMyScores =
  (sortKind: TSortKindEnum, sortOrder: TSortOrderEnum): Thunk =>
  (dispatch) =>
    void dispatch(setSortingOfUserScoresAction({ userId: 'mine', sortKind, sortOrder }));
