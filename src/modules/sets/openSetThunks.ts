import { apiEndpoints, createReadsByKey, getApi } from '@/api';
import { BROWSE_SEARCH_SORT, getSortInBrowse } from '@/legacy/filters';
import { changeMoreScoresForSet, changeSetWithScores, getSetWithScoresFn, type SetWithScores } from '@/legacy/users';
import type { VLScore } from '@/legacy/VLScore';
import { whileLoading } from '@/modules/users/whileLoading';
import { sendMessage } from '@/reporting';
import type { Thunk } from '@/store';
import { requestSet } from './setServices';

/** Of each user, one set is open. */
const getReads = createReadsByKey<number>();

export function hasMorePages({ info }: SetWithScores) {
  const { currentPage = 0, pageCount = 0, totalCount = 0 } = info ?? {};
  return currentPage < pageCount && totalCount > 0;
}

/** Opens a set of this user with its first page. Answers whether that has come. */
export const fetchSetWithScores =
  (setId: number, userId: number): Thunk<Promise<boolean>> =>
  (dispatch, getState) =>
    getReads(userId).newest(async (isWanted) => {
      const held = getSetWithScoresFn(userId)(getState());
      dispatch(changeSetWithScores({ ...held, scores: [] }, userId));
      try {
        const opened = await requestSet(setId, userId);
        if (isWanted()) dispatch(changeSetWithScores(opened, userId));
        return isWanted();
      } catch (error) {
        sendMessage('fetchSet', error);
        // What was open before mustn't be continued, nor edited and deleted in place of the set that was meant.
        const set = held.set?.id === setId ? held.set : undefined;
        if (isWanted()) dispatch(changeSetWithScores({ set, scores: [] }, userId));
        return false;
      }
    });

/** Answers whether a page has come. */
export const loadMoreScoresForSet =
  (userId: number): Thunk<Promise<boolean | undefined>> =>
  (dispatch, getState) =>
    getReads(userId).nextPage(async (isWanted) => {
      const held = getSetWithScoresFn(userId)(getState());
      const { set, info } = held;
      if (!set || !hasMorePages(held)) return false;
      try {
        const page = await dispatch(whileLoading(() => requestSet(set.id, userId, (info?.currentPage ?? 0) + 1)));
        if (isWanted()) dispatch(changeMoreScoresForSet(page, userId));
        return isWanted();
      } catch (error) {
        sendMessage('load more scores for set', error);
        return false;
      }
    });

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
      const params = { sort, v: '1.2' };
      await dispatch(whileLoading(() => getApi().get({ url: apiEndpoints.scoreSearchEndpoint, params, needs: [] })));
      const held = getSetWithScoresFn(userId)(getState());
      const compare = comparisons[sort];
      if (compare) dispatch(changeSetWithScores({ ...held, scores: held.scores?.toSorted(compare) }, userId));
    } catch (error) {
      sendMessage('reload Set', error);
    }
  };
