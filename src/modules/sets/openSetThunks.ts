import {
  apiEndpoints,
  createReadTrackersByKey,
  getApi,
  countAndJoinById,
  type PageLoader,
  createPageLoader,
} from '@/api';
import { BROWSE_SEARCH_SORT, getSortInBrowse } from '@/legacy/filters';
import { changeIsLoading, changeSetWithScores, getSetWithScoresFn, type SetWithScores } from '@/legacy/users';
import { getSearchState, processSearchOptions } from '@/modules/explore/searchOptions';
import { withLoadingFlag } from '@/modules/users/withLoadingFlag';
import { emptyPagedList } from '@/records/pagedList';
import type { VLScore } from '@/records/VLScore';
import { catchAndReport, sendMessage } from '@/reporting';
import type { Thunk } from '@/store';
import { requestSet } from './setServices';

/** Of each user, one set is open. */
const getReads = createReadTrackersByKey<number>();

const scoresOf =
  (setId: number, userId: number): Thunk<PageLoader> =>
  (dispatch, getState) =>
    createPageLoader<SetWithScores>(getReads(userId), {
      ...countAndJoinById,
      getHeld() {
        const open = getSetWithScoresFn(userId)(getState());
        return open.set?.id === setId ? open : emptyPagedList;
      },
      hold: (set) => dispatch(changeSetWithScores(set, userId)),
      request: (page) => requestSet(setId, userId, page),
      showLoading: (isLoading) => dispatch(changeIsLoading(isLoading)),
    });

/** Opens a set of this user with its first page. Answers whether that has come. */
export const fetchSetWithScores =
  (setId: number, userId: number): Thunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const held = getSetWithScoresFn(userId)(getState()).set;
    // What was open before mustn't be continued, nor edited and deleted in place of the set that was meant.
    const opened = { ...emptyPagedList, set: held?.id === setId ? held : undefined };
    dispatch(changeSetWithScores({ ...opened, missing: 'loading' }, userId));
    try {
      return !!(await dispatch(scoresOf(setId, userId)).reload());
    } catch (error) {
      sendMessage('fetchSet', error);
      dispatch(changeSetWithScores({ ...opened, missing: 'failed' }, userId));
      return false;
    }
  };

/** The pages of the set that is open, if one is. */
const openScoresOf =
  (userId: number): Thunk<PageLoader | undefined> =>
  (dispatch, getState) => {
    const { set } = getSetWithScoresFn(userId)(getState());
    return set && dispatch(scoresOf(set.id, userId));
  };

/** Reads the open set anew. Until then, or without an answer, what is there stays. */
const reloadOpenSet =
  (userId: number): Thunk<Promise<unknown>> =>
  (dispatch) =>
    catchAndReport('fetchSet', undefined, async () => dispatch(openScoresOf(userId))?.reload());

/** After changes to some of the user's sets. */
export const reloadOpenSetIfChanged =
  (changedIds: number[], userId: number): Thunk =>
  (dispatch, getState) => {
    const openId = getSetWithScoresFn(userId)(getState()).set?.id;
    if (openId && changedIds.includes(openId)) void dispatch(reloadOpenSet(userId));
  };

/** For a screen that comes back to the front: the set as it was open there, and then as it is now. */
export const restoreSet =
  (held: SetWithScores, userId: number): Thunk<Promise<unknown>> =>
  (dispatch) => {
    getReads(userId).drop();
    dispatch(changeSetWithScores(held, userId));
    return dispatch(held.missing && held.set ? fetchSetWithScores(held.set.id, userId) : reloadOpenSet(userId));
  };

export const loadMoreScoresForSet =
  (userId: number): Thunk<Promise<unknown>> =>
  (dispatch) =>
    catchAndReport('load more scores for set', undefined, async () => dispatch(openScoresOf(userId))?.readNext());

/** Answers whether the open set is whole now. */
export const loadRemainingScores =
  (userId: number): Thunk<Promise<boolean>> =>
  (dispatch) =>
    catchAndReport(
      'load more scores for set',
      false,
      async () => (await dispatch(openScoresOf(userId))?.readRest()) ?? true,
    );

const comparisons: Record<string, (a: VLScore, b: VLScore) => number> = {
  [BROWSE_SEARCH_SORT.RATING]: (a, b) => (a.ratingCount ?? 0) - (b.ratingCount ?? 0),
  [BROWSE_SEARCH_SORT.VIEWS]: (a, b) => (a.revision ?? 0) - (b.revision ?? 0),
  [BROWSE_SEARCH_SORT.COMMENTS]: (a, b) => (b.commentsCount ?? 0) - (a.commentsCount ?? 0),
};

/** Puts the loaded scores in the order that Browse is set to. The set's own order, on the service, stays. */
export const reloadSetWithScores =
  (userId: number): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    try {
      const sort = getSortInBrowse(getState());
      const params = { ...processSearchOptions(getSearchState(getState())), v: '1.2' };
      await dispatch(withLoadingFlag(() => getApi().get({ url: apiEndpoints.scoreSearchEndpoint, params, needs: [] })));
      const held = getSetWithScoresFn(userId)(getState());
      const compare = comparisons[sort];
      if (compare) dispatch(changeSetWithScores({ ...held, items: held.items.toSorted(compare) }, userId));
    } catch (error) {
      sendMessage('reload Set', error);
    }
  };
