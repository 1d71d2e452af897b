import { removeScoreFromLists } from '@/legacy/commonScores';
import {
  changeActionSheetModalScore,
  changeActionSheetModalStatus,
  closeScoreSheet,
  openActionSheet,
} from '@/legacy/settings';
import { translate } from '@/locale';
import { userScoresService } from '@/modules/uploads/userScoresService';
import { reloadUploads } from '@/modules/uploads/userScoresThunks';
import { sendMessage } from '@/reporting';
import type { Thunk } from '@/store';
import { checkConnectionSafely } from '@/system';
import { showAlertNotification } from '@/ui';
import { songbookService } from './saved/songbookService';
import { confirmScoreRemoval, updateInSongbook } from './saved/songbookThunks';
import { closeScoreScreen, showFetchScoreInfoErrorsPopup } from './scoreErrors';
import { loadScoreRecord } from './scoreLoading';
import type { ScoreRecord } from './scoreRecord';
import { performGetScoreInfoRequest } from './scoreServices';

/** Reloads the record of the open score, for example after a rating. */
export const updateCurrentScore =
  ({ id, isOffline }: ScoreRecord): Thunk<Promise<void>> =>
  async (dispatch) => {
    try {
      const score = await loadScoreRecord(id);
      if (isOffline) dispatch(updateInSongbook(score));
    } catch (error) {
      void showFetchScoreInfoErrorsPopup(error, id);
    }
  };

/** Deletes a score that the user has uploaded, if they confirm it. */
export const removeFromMyScores =
  (score: ScoreRecord, shouldGoBack = false): Thunk<Promise<void>> =>
  async (dispatch) => {
    if (!(await checkConnectionSafely())) return;
    await confirmScoreRemoval(score, async () => {
      try {
        await userScoresService.deleteUserScoreRequest(score.id);
      } catch (error) {
        showAlertNotification({ title: translate('alerts.something_went_wrong'), text: score.title });
        return sendMessage('removeFromMyScores', error);
      }
      if (shouldGoBack) closeScoreScreen(score.id);
      closeScoreSheet();
      await songbookService.removeFromSongBook(score, true);
      await reloadUploads();
      // Also removes the score from the recently viewed scores, where it was added when its screen closed.
      dispatch(removeScoreFromLists(score.id));
    });
  };

/** Loads a score's record and shows it in the app-wide action sheet. */
export const showInfo =
  ({ id }: ScoreRecord): Thunk<Promise<void>> =>
  async (dispatch) => {
    dispatch(changeActionSheetModalStatus(false));
    try {
      const { score } = await performGetScoreInfoRequest(id, 'ONLINE', true);
      openActionSheet(changeActionSheetModalScore(score));
    } catch (error) {
      void showFetchScoreInfoErrorsPopup(error, id);
    }
  };
