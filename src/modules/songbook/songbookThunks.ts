import { directiryPaths, readDir } from '@/core';
import { getCommonScores } from '@/legacy/commonScores';
import { ActionSheetContexts, changeActionSheetModalStatus } from '@/legacy/settings';
import { translate } from '@/locale';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { showRateScore } from '@/modules/rating/ratingPrompt';
import { fromRazonaMetaData } from '@/modules/score/offlineScore';
import { showFetchScoreInfoErrorsPopup } from '@/modules/score/scoreErrors';
import { getScoreMetaEvent } from '@/modules/score/scoreEvents';
import { createOfflineScore, getScoreFileID, getScoreNameParts } from '@/modules/score/scoreFiles';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import type { Thunk } from '@/store';
import { showAlertNotification, presentAlert } from '@/ui';
import { isKeptByOthers, songbookService } from './songbookService';
import { isPurchased } from './songbookStoreChunk';

export const isSaved = (score: ScoreRecord) =>
  isPurchased(score) ? songbookService.isInSongBookOrder(score) : songbookService.isInSongBook(score);
const save = (score: ScoreRecord) =>
  isPurchased(score) ? songbookService.addIntoToOrdersSongBook(score) : songbookService.addIntoSongBook(score);

/** Saves a score for times without a network. `isOffline`: its file is on the device already. */
export const addIntoSongBook =
  (score: ScoreRecord | null | undefined, isOffline: boolean, canAskForRating = false): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (!score) return;
    if (score.isOfficial) {
      reportEvent('Dev: attempt to save official score', { isOffline, score_title: score.title });
      return;
    }
    reportEvent(AnalyticsEvents.SCORE_SONGBOOK_ADD, getScoreMetaEvent(score, getCommonScores(getState()).isOffScores));
    if (!isOffline) reportEvent(AnalyticsEvents.SCORE_ADD_TO_LIBRARY, getScoreMetaEvent(score));
    dispatch(changeActionSheetModalStatus(false));

    try {
      const entry = isOffline ? score : await createOfflineScore(score);
      if (!isSaved(score)) save(entry);
      if (!isOffline) showAlertNotification({ title: translate('alertNotifications.songbook.add_exp') });
      if (canAskForRating) dispatch(showRateScore(score, ActionSheetContexts.ADD_TO_SONGBOOK));
    } catch (error) {
      void showFetchScoreInfoErrorsPopup(error, score.id);
    }
  };

/** The question before a score is gone for good. */
export async function confirmRemoval({ title }: ScoreRecord, remove: () => Promise<unknown>) {
  const answer = await presentAlert({
    rawTitle: `${translate('song_book_remove.title')} "${title}"?`,
    message: 'song_book_remove.subtitle',
    buttons: [
      { id: 'remove', text: 'search.submit_button' },
      { id: 'cancel', style: 'cancel', text: 'search.cancel_button' },
    ],
  });
  if (answer === 'remove') await remove();
}

export const removeFromSongBook =
  (score: ScoreRecord, withFile = false, shouldGoBack = false): Thunk<Promise<void>> =>
  (_dispatch, getState) => {
    const event = getScoreMetaEvent(score, getCommonScores(getState()).isOffScores);
    return confirmRemoval(score, async () => {
      reportEvent(AnalyticsEvents.SCORE_SONGBOOK_REMOVE, event);
      await songbookService.removeFromSongBook(score, withFile);
      showAlertNotification({ title: translate('alertNotifications.songbook.remove') });
      if (shouldGoBack) NavigationService.goBack();
    });
  };

export const toggleScoreInSongbook =
  (score: ScoreRecord, isFromScoreScreen = false): Thunk<Promise<void>> =>
  (dispatch) =>
    dispatch(
      isSaved(score)
        ? removeFromSongBook(score, true, isFromScoreScreen)
        : addIntoSongBook(score, false, isFromScoreScreen),
    );

/** Renews the entry of a saved score. */
export const updateInSongbook =
  (score: ScoreRecord): Thunk =>
  () => {
    if (isSaved(score)) save(score);
  };

/** Finds saved files that have no entry, after a sign-out for example. */
export const updateSongBook = (): Thunk<Promise<void>> => async (dispatch) => {
  const files = (await readDir(directiryPaths.documentDirectory)) ?? [];
  for (const file of files) {
    const name = file.isFile() ? getScoreNameParts(file.name) : undefined;
    if (!name) continue;
    // Only scores of the catalogue have revisions.
    const entry = { ...fromRazonaMetaData(getScoreFileID(name.identifier)), isDeviceFile: !name.revision };
    // A file tells neither that it was bought nor whose it is.
    if (songbookService.isInSongBookOrder(entry) || isKeptByOthers(entry)) continue;
    dispatch(addIntoSongBook(entry, true)).catch((error) => sendMessage('updateSongBook', error));
  }
};
