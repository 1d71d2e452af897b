import { apiEndpoints, createReadTrackersByKey, getApi, pageMergeMethods, createPageLoader } from '@/api';
import { succeeds } from '@/core';
import { BROWSE_SEARCH_SORT, getSortInBrowse } from '@/legacy/filters';
import { changeIsLoading, changeSetWithScores, getSetWithScoresFn, type SetWithScores } from '@/legacy/users';
import { getSearchState, processSearchOptions } from '@/modules/explore/searchOptions';
import { emptyPagedList } from '@/records/pagedList';
import type { VLScore } from '@/records/VLScore';
import { sendMessage } from '@/reporting';
import { getStoreValue, store, type Thunk } from '@/store';
import { requestSet } from './setServices';
import { withLoadingFlag } from './withLoadingFlag';

/** Read trackers by user id, as the store holds one open set for each user. */
const getReadTracker = createReadTrackersByKey<number>();

const createScoreLoader = (setId: number, userId: number) =>
  createPageLoader<SetWithScores>(getReadTracker(userId), {
    ...pageMergeMethods,
    getList() {
      const storedSet = getStoreValue(getSetWithScoresFn(userId));
      return storedSet.set?.id === setId ? storedSet : emptyPagedList;
    },
    setList: (set) => store.dispatch(changeSetWithScores(set, userId)),
    request: (page) => requestSet(setId, userId, page),
    showLoading: (isLoading) => store.dispatch(changeIsLoading(isLoading)),
  });

/** Loads the first page of a set, and stores it as the user's open set. Resolves to whether the page has loaded. */
export const fetchSetWithScores =
  (setId: number, userId: number): Thunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const currentSet = getSetWithScoresFn(userId)(getState()).set;
    // Clear the previous set. Otherwise, loading more, editing or deleting would affect it instead of this one.
    const emptySet = { ...emptyPagedList, set: currentSet?.id === setId ? currentSet : undefined };
    dispatch(changeSetWithScores({ ...emptySet, emptyReason: 'loading' }, userId));
    try {
      return !!(await createScoreLoader(setId, userId).reload());
    } catch (error) {
      sendMessage('fetchSet', error);
      dispatch(changeSetWithScores({ ...emptySet, emptyReason: 'failed' }, userId));
      return false;
    }
  };

/** Returns the page loader of the open set, if there is one. */
function getOpenSetLoader(userId: number) {
  const { set } = getStoreValue(getSetWithScoresFn(userId));
  return set && createScoreLoader(set.id, userId);
}

/** Reloads the open set. Keeps the old scores until the new ones have loaded, or if the request fails. */
const reloadOpenSet = (userId: number) =>
  getOpenSetLoader(userId)
    ?.reload()
    .catch((error) => sendMessage('fetchSet', error));

export function reloadOpenSetIfChanged(changedIds: number[], userId: number) {
  const openSetId = getStoreValue(getSetWithScoresFn(userId)).set?.id;
  if (openSetId && changedIds.includes(openSetId)) void reloadOpenSet(userId);
}

/** Called when the user goes back to a set's screen or editor. Restores the set that it showed, and then reloads it. */
export function restoreAndReloadSet(previousSet: SetWithScores, userId: number) {
  getReadTracker(userId).drop();
  store.dispatch(changeSetWithScores(previousSet, userId));
  return previousSet.emptyReason && previousSet.set
    ? store.dispatch(fetchSetWithScores(previousSet.set.id, userId))
    : reloadOpenSet(userId);
}

export const loadMoreScoresForSet =
  (userId: number): Thunk<Promise<unknown>> =>
  async () =>
    getOpenSetLoader(userId)
      ?.readNext()
      .catch((error) => sendMessage('load more scores for set', error));

/** Resolves to whether the open set is fully loaded. */
export const loadRemainingScores = (userId: number) =>
  succeeds(Promise.resolve(getOpenSetLoader(userId)?.readRest()), 'load more scores for set');

const comparators: Record<string, (a: VLScore, b: VLScore) => number> = {
  [BROWSE_SEARCH_SORT.RATING]: (a, b) => (a.ratingCount ?? 0) - (b.ratingCount ?? 0),
  [BROWSE_SEARCH_SORT.VIEWS]: (a, b) => (a.revision ?? 0) - (b.revision ?? 0),
  [BROWSE_SEARCH_SORT.COMMENTS]: (a, b) => (b.commentsCount ?? 0) - (a.commentsCount ?? 0),
};

/**
 * Sorts the loaded scores of the open set by the order selected in Browse, but doesn't save the new order. The reply to
 * the search request isn't used.
 */
export const reloadSetWithScores =
  (userId: number): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const getOpenSet = () => getSetWithScoresFn(userId)(getState());
    try {
      const storedSet = getOpenSet();
      const compare = comparators[getSortInBrowse(getState())];
      const params = { ...processSearchOptions(getSearchState(getState())), v: '1.2' };
      await withLoadingFlag(() => getApi().get({ url: apiEndpoints.scoreSearchEndpoint, params, needs: [] }));
      // The user may have opened the editor meanwhile, which needs the saved order.
      if (!compare || getOpenSet() !== storedSet) return;
      dispatch(changeSetWithScores({ ...storedSet, items: storedSet.items.toSorted(compare) }, userId));
    } catch (error) {
      sendMessage('reload Set', error);
    }
  };
