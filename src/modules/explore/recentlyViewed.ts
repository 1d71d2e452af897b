import { createReadTracker, getServerTimestamp } from '@/api';
import {
  addUnsentScoreView,
  changeRecentlyViewedScores,
  getRecentlyEvents,
  getRecentlyScores,
} from '@/legacy/commonScores';
import { updateRecentlyScores } from '@/modules/analytics/viewUpload';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { isDeviceFile, type ScoreRecord } from '@/modules/score/scoreRecord';
import { requestRecentlyScores } from '@/modules/score/scoreServices';
import { processRecentlySourceData, type VLScore } from '@/records/VLScore';
import { sendMessage } from '@/reporting';
import type { RootState, Thunk } from '@/store';
import { reportResultViews } from './resultEvents';

/** Event parameters for the list of recently viewed scores. */
export const recentlyViewedEventContext = {
  filters: [{ key: 'recently_viewed', value: '1' }],
  sort: 'date_updated',
  entity: 'recently_viewed',
};

/** Adds a score to the recently viewed ones, and queues its view for the service. Ignores files from the device. */
export const updateRecentlyEvents =
  (score: ScoreRecord, time_spent = 0): Thunk =>
  (dispatch, getState) => {
    if (isDeviceFile(score)) return;
    try {
      const dateUpdated = Math.floor(getServerTimestamp(getState()) / 1000);
      const otherScores = getRecentlyScores(getState()).filter(({ id }) => id !== score.id);
      dispatch(addUnsentScoreView({ score_id: score.id, time_spent, date_updated: dateUpdated }));
      // Clear `isOffline`. Otherwise, opening a deleted saved score from this list would save it again.
      const recentScore = { ...score, isOffline: false, dateUpdated } as VLScore;
      dispatch(changeRecentlyViewedScores([recentScore, ...otherScores]));
    } catch (error) {
      sendMessage('updateRecentlyEvents', error);
    }
  };

/** Adds scores that the service's list lacks, because their views haven't been uploaded yet. */
function addPendingViews(loadedScores: VLScore[], state: RootState) {
  const pendingViews = getRecentlyEvents(state);
  const pendingScores = getRecentlyScores(state).filter(({ id }) =>
    pendingViews.some(({ score_id }) => score_id === id),
  );
  return [...pendingScores, ...loadedScores.filter(({ id }) => !pendingScores.some((score) => score.id === id))];
}

const readTracker = createReadTracker();

/** Uploads new views, and then loads the recently viewed scores. Skips guests, who only see those of this session. */
export const fetchRecentlyScores =
  (screen = 'BrowseMain'): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (!getIsAuthorized(getState())) return;
    await readTracker.runLatest(async (isCurrent) => {
      try {
        await updateRecentlyScores();
        const loadedScores = processRecentlySourceData(await requestRecentlyScores());
        if (!loadedScores || !isCurrent()) return;
        const recentScores = addPendingViews(loadedScores, getState());
        dispatch(changeRecentlyViewedScores(recentScores));
        reportResultViews(recentScores, { ...recentlyViewedEventContext, page: 1, screen });
      } catch (error) {
        sendMessage('fetchRecentlyScores', error);
      }
    });
  };
