import { NotKeptError } from '@platform';
import { isPermanentError } from '@/api';
import { directiryPaths, getIsOffline, readDir } from '@/core';
import { getCommonScores } from '@/legacy/commonScores';
import { ActionSheetContexts, changeActionSheetModalStatus } from '@/legacy/settings';
import { translate } from '@/locale';
import { showRateScore } from '@/modules/rating/ratingPrompt';
import { fromRazonaMetaData } from '@/modules/score/offlineScore';
import { savePreview } from '@/modules/score/savedPreviews';
import { closeScoreScreen, showFetchScoreInfoErrorsPopup } from '@/modules/score/scoreErrors';
import { getScoreMetaEvent } from '@/modules/score/scoreEvents';
import { createOfflineScore, getExistingScoreUrl, getScoreFileID, getScoreNameParts } from '@/modules/score/scoreFiles';
import { mergeWithSource, isDeviceFile, type ScoreRecord } from '@/modules/score/scoreRecord';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { getStoreValue, type Thunk, createSameUserCheck } from '@/store';
import { alertIfNotStored } from '@/system';
import { showAlertNotification, presentAlert } from '@/ui';
import { songbookService } from './songbookService';
import { isPurchased, songbookStoreChunk } from './songbookStoreChunk';

const { getArrivingScores } = songbookStoreChunk.props;

export const isScoreSaved = (score: ScoreRecord) =>
  isPurchased(score) ? songbookService.isInSongBookOrder(score) : songbookService.isInSongBook(score);
const save = (score: ScoreRecord) =>
  isPurchased(score) ? songbookService.addIntoToOrdersSongBook(score) : songbookService.addIntoSongBook(score);

/** A list that the browser refuses to store would be gone after a restart, and its file would lie there for nobody. */
async function saveForGood(entry: ScoreRecord) {
  save(entry);
  const loss = songbookService.getLoss();
  if (!loss) return;
  await songbookService.removeFromSongBook(entry, true);
  throw loss;
}

/** Whoever leaves meanwhile has the score among those that are on their way, and gets it when they come back. */
async function fetchAndSave(score: ScoreRecord) {
  const isSameUser = createSameUserCheck();
  songbookService.expectFile(score);
  const entry = await createOfflineScore(score);
  if (isSameUser()) await saveForGood(entry);
  void savePreview(score).then(() => songbookService.removeUnownedFiles(score));
}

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

    if (isOffline) {
      if (!isScoreSaved(score)) save(score);
      return;
    }
    const isSameUser = createSameUserCheck();
    try {
      await fetchAndSave(score);
      if (!isSameUser()) return;
      showAlertNotification({ title: translate('alertNotifications.songbook.add_exp') });
      if (canAskForRating) dispatch(showRateScore(score, ActionSheetContexts.ADD_TO_SONGBOOK));
    } catch (error) {
      if (!isSameUser()) return;
      songbookService.stopExpecting(score);
      // Who can't save a score can still read it.
      void (error instanceof NotKeptError ? alertIfNotStored(error) : showFetchScoreInfoErrorsPopup(error, score.id));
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
      if (shouldGoBack) closeScoreScreen(score.id);
    });
  };

export const toggleScoreInSongbook =
  (score: ScoreRecord, isFromScoreScreen = false): Thunk<Promise<void>> =>
  (dispatch) =>
    dispatch(
      isScoreSaved(score)
        ? removeFromSongBook(score, true, isFromScoreScreen)
        : addIntoSongBook(score, false, isFromScoreScreen),
    );

/** Renews the entry of a saved score. */
export const updateInSongbook =
  (score: ScoreRecord): Thunk =>
  () => {
    if (isScoreSaved(score)) save(score);
  };

/** Goes on with what a sign-out or the end of the app has cut short. Without a network or a sound service it waits on. */
async function finishSaving(score: ScoreRecord) {
  const isSameUser = createSameUserCheck();
  try {
    const hasFile = !!(await getExistingScoreUrl(score.id, true));
    if (!isSameUser()) return;
    if (hasFile) save(score);
    // What it was opened from is gone, or couldn't be read. The service knows another score by its number, if any.
    else if (isDeviceFile(score)) songbookService.stopExpecting(score);
    else if (!getStoreValue(getIsOffline)) await fetchAndSave(score);
  } catch (error) {
    if (isPermanentError(error) && isSameUser()) songbookService.stopExpecting(score);
  }
}

/** Brings what the user has begun to save into the list. */
export const finishPendingSaves = (): Thunk<Promise<unknown>> => (_dispatch, getState) =>
  Promise.all(getArrivingScores(getState()).map((entry) => finishSaving(mergeWithSource(entry))));

/** Finds saved files that have no entry either. They don't tell whose they are: only who shares the device with nobody gets them. */
export const updateSongBook = (): Thunk<Promise<void>> => async (dispatch) => {
  await dispatch(finishPendingSaves());
  const files = (await readDir(directiryPaths.documentDirectory)) ?? [];
  if (!songbookService.isOnlyUser()) return;
  for (const file of files) {
    const name = file.isFile() ? getScoreNameParts(file.name) : undefined;
    if (!name) continue;
    // Only scores of the catalogue have revisions.
    const entry = { ...fromRazonaMetaData(getScoreFileID(name.identifier)), isDeviceFile: !name.revision };
    // A file doesn't tell that it was bought.
    if (songbookService.isInSongBookOrder(entry)) continue;
    dispatch(addIntoSongBook(entry, true)).catch((error) => sendMessage('updateSongBook', error));
  }
};
