import { createReads, getServerTimestamp } from '@/api';
import { ActionTypes } from '@/legacy/actionTypes';
import { getRecentlyScores } from '@/legacy/commonScores';
import { processRecentlySourceData, type VLScore } from '@/legacy/VLScore';
import { getIsAuthorized, getUserId } from '@/modules/auth/authStoreChunk';
import { requestRecentlyScores } from '@/modules/score/scoreServices';
import { sendMessage } from '@/reporting';
import type { Thunk } from '@/store';
import { reportResultViews } from './resultEvents';
import { updateRecentlyScores } from './viewUpload';

/** What events say of this list. */
export const recentlyViewedList = {
  filters: [{ key: 'recently_viewed', value: '1' }],
  sort: 'date_updated',
  entity: 'recently_viewed',
};

/** Records one view of a score, for the service and for the list of scores viewed last. */
export const updateRecentlyEvents =
  (score: Pick<VLScore, 'id'>, time_spent = 0): Thunk =>
  (dispatch, getState) => {
    try {
      const dateUpdated = Math.floor(getServerTimestamp(getState()) / 1000);
      const others = getRecentlyScores(getState()).filter(({ id }) => id !== score.id);
      const recentlyEvent = { score_id: score.id, time_spent, date_updated: dateUpdated };
      dispatch({ type: ActionTypes.CHANGE_RECENTLY_EVENTS, recentlyEvent });
      dispatch({ type: ActionTypes.CHANGE_RECENTLY_SCORES, recentlyScores: [{ ...score, dateUpdated }, ...others] });
    } catch (error) {
      sendMessage('updateRecentlyEvents', error);
    }
  };

const reads = createReads();

/** The views of this run go up first, so that the service's list has them. A guest's list is that of this run. */
export const fetchRecentlyScores =
  (screen = 'BrowseMain'): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (!getIsAuthorized(getState())) return;
    const userId = getUserId(getState());
    await reads.newest(async (isWanted) => {
      try {
        await updateRecentlyScores();
        const recentlyScores = processRecentlySourceData(await requestRecentlyScores());
        if (!recentlyScores || !isWanted() || getUserId(getState()) !== userId) return;
        dispatch({ type: ActionTypes.CHANGE_RECENTLY_SCORES, recentlyScores });
        reportResultViews(recentlyScores, { ...recentlyViewedList, page: 1, screen });
      } catch (error) {
        sendMessage('fetchRecentlyScores', error);
      }
    });
  };
