import { getServerTimestamp } from '@/api';
import { ActionTypes } from '@/legacy/actionTypes';
import { getRecentlyScores } from '@/legacy/commonScores';
import type { VLScore } from '@/legacy/VLScore';
import { sendMessage } from '@/reporting';
import type { Thunk } from '@/store';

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
