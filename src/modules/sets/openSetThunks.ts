import { apiEndpoints, createReadsByKey, getApi, type IsWanted, readHeldPages } from '@/api';
import { BROWSE_SEARCH_SORT, getSortInBrowse } from '@/legacy/filters';
import { changeMoreScoresForSet, changeSetWithScores, getSetWithScoresFn, type SetWithScores } from '@/legacy/users';
import { getSearchState, processSearchOptions } from '@/modules/explore/searchOptions';
import { whileLoading } from '@/modules/users/whileLoading';
import type { VLScore } from '@/records/VLScore';
import { orReport, sendMessage } from '@/reporting';
import type { Thunk } from '@/store';
import { requestSet } from './setServices';

/** Of each user, one set is open. */
const getReads = createReadsByKey<number>();

/** Opens a set of this user with its first page. Answers whether that has come. */
export const fetchSetWithScores =
  (setId: number, userId: number): Thunk<Promise<boolean>> =>
  (dispatch, getState) =>
    getReads(userId).newest(async (isWanted) => {
      const held = getSetWithScoresFn(userId)(getState());
      // What was open before mustn't be continued, nor edited and deleted in place of the set that was meant.
      const before = held.set?.id === setId ? held : {};
      dispatch(changeSetWithScores({ ...before, scores: [], missing: 'loading' }, userId));
      try {
        const opened = await requestSet(setId, userId);
        if (isWanted()) dispatch(changeSetWithScores(opened, userId));
        return isWanted();
      } catch (error) {
        sendMessage('fetchSet', error);
        if (isWanted()) dispatch(changeSetWithScores({ set: before.set, scores: [], missing: 'failed' }, userId));
        return false;
      }
    });

/** Reads the open set anew, with all pages that it had. Until then, or without an answer, these stay. */
const rereadSet =
  (userId: number): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const { set, info } = getSetWithScoresFn(userId)(getState());
    if (!set) return;
    await getReads(userId).newest(async (isWanted) => {
      const pages = await orReport('fetchSet', undefined, () =>
        readHeldPages(
          info?.currentPage ?? 1,
          (page) => requestSet(set.id, userId, page),
          (page) => page.info.pageCount ?? 1,
        ),
      );
      if (!pages || !isWanted()) return;
      dispatch(changeSetWithScores({ ...pages.at(-1), scores: pages.flatMap(({ scores }) => scores) }, userId));
    });
  };

/** After changes to some of the user's sets. */
export const renewOpenSet =
  (changedIds: number[], userId: number): Thunk =>
  (dispatch, getState) => {
    const openId = getSetWithScoresFn(userId)(getState()).set?.id;
    if (openId && changedIds.includes(openId)) void dispatch(rereadSet(userId));
  };

export const getIsWhole = ({ info }: SetWithScores) => (info?.currentPage ?? 0) >= (info?.pageCount ?? 0);

/** For a screen that comes back to the front: the set as it was open there, and then as it is now. */
export const putBackSet =
  (held: SetWithScores, userId: number): Thunk =>
  (dispatch) => {
    getReads(userId).drop();
    dispatch(changeSetWithScores(held, userId));
    if (held.missing && held.set) void dispatch(fetchSetWithScores(held.set.id, userId));
    else void dispatch(rereadSet(userId));
  };

/** Appends the pages behind those that are loaded, at most so many. Answers whether all of them have come. */
const readPages =
  (userId: number, most: number, isWanted: IsWanted): Thunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    const { set, info } = getSetWithScoresFn(userId)(getState());
    const { currentPage = 0, pageCount = 0, totalCount = 0 } = info ?? {};
    if (!set || !totalCount) return true;
    try {
      for (let page = currentPage + 1; page <= Math.min(pageCount, currentPage + most); page++) {
        const more = await dispatch(whileLoading(() => requestSet(set.id, userId, page)));
        if (!isWanted()) return false;
        dispatch(changeMoreScoresForSet(more, userId));
      }
      return true;
    } catch (error) {
      sendMessage('load more scores for set', error);
      return false;
    }
  };

export const loadMoreScoresForSet =
  (userId: number): Thunk<Promise<void>> =>
  async (dispatch) => {
    await getReads(userId).nextPage((isWanted) => dispatch(readPages(userId, 1, isWanted)));
  };

/** Answers whether the open set is whole now. */
export const loadRemainingScores =
  (userId: number): Thunk<Promise<boolean>> =>
  (dispatch) =>
    getReads(userId).newest((isWanted) => dispatch(readPages(userId, Infinity, isWanted)));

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
      await dispatch(whileLoading(() => getApi().get({ url: apiEndpoints.scoreSearchEndpoint, params, needs: [] })));
      const held = getSetWithScoresFn(userId)(getState());
      const compare = comparisons[sort];
      if (compare) dispatch(changeSetWithScores({ ...held, scores: held.scores?.toSorted(compare) }, userId));
    } catch (error) {
      sendMessage('reload Set', error);
    }
  };
