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
import { getStoreValue, store, type Thunk } from '@/store';
import { userScoresService } from './userScoresService';

const defaultSort = { kind: TSortKindEnum.DATE_UPDATED, order: TSortOrderEnum.DESC };
const getReadTracker = createReadTrackersByKey<UploadsList>();

/** Returns the page loader for the uploads that match a query. */
const createListLoader = (listKey: UploadsList, query: ScoresQuery) =>
  createPageLoader<SortedScores>(getReadTracker(listKey), {
    ...pageMergeMethods,
    getList: () => getLoadedScoresForQuery(query, getStoreValue(getUserScores(listKey))),
    setList: (scores) => store.dispatch(replaceUserScoresAction(listKey, { ...scores, query })),
    request: (page) =>
      userScoresService.performGetUserScoresRequest(
        (listKey === 'mine' ? getStoreValue(getUserId) : listKey) ?? 0,
        query,
        page,
      ),
    showLoading: (isLoading) => store.dispatch(changeLoadingUserScoresStatusAction(isLoading)),
  });

const reload =
  (listKey: UploadsList, query: ScoresQuery): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const { kind, order } = getUserScoresSorting(listKey, getState()) ?? defaultSort;
    dispatch(setSortingOfUserScoresAction({ userId: listKey, sortKind: kind, sortOrder: order }));
    await succeeds(createListLoader(listKey, query).reload(), 'updateUserScores');
  };

/** Returns a page loader that continues the loaded list, even if the search text or the order has changed since. */
const createLoadedListLoader = (listKey: UploadsList) =>
  createListLoader(listKey, getStoreValue(getUserScores(listKey)).query ?? { sort: defaultSort });

export const loadMoreUserScores =
  (listKey: UploadsList): Thunk<Promise<unknown>> =>
  () =>
    succeeds(createLoadedListLoader(listKey).readNext(), 'updateUserScores');

/** Loads the uploads on a user's profile, which always has the default order. */
export const updateUserScores = (userId: number) => reload(userId, { sort: defaultSort });
/** Loads the uploads of any user, not just the current one, unless they have already loaded. */
export function loadCurrentUserScores(userId: number) {
  if (!getStoreValue(getUserScores(userId)).query) void store.dispatch(updateUserScores(userId));
}

/** Resolves to whether all uploads of the user have loaded. */
export const loadRemainingUserScores = (userId: number) =>
  succeeds(createLoadedListLoader(userId).readRest(), 'updateUserScores');

/** Loads the signed-in user's uploads, in the selected order and filtered by the Library's search text. */
export const updateMyScores = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  const sort = getMyScoresSorting(getState()) ?? defaultSort;
  if (getUserId(getState())) await dispatch(reload('mine', { sort, searchText: getLibrarySearchText(getState()) }));
};
export const loadMoreMyScores = () => loadMoreUserScores('mine');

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
