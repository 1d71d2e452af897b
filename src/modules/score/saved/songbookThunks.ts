import { NotStoredError } from '@platform';
import { isPermanentError } from '@/api';
import { directiryPaths, fileSystem, getIsOffline, readDir, succeeds } from '@/core';
import { getCommonScoresState } from '@/legacy/commonScores';
import { ActionSheetContexts, changeActionSheetModalStatus } from '@/legacy/settings';
import { translate } from '@/locale';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { createSameUserCheck, getStoreValue, ignoreResultIfUserLeft, store, type Thunk } from '@/store';
import { alertIfNotStored, alertOnceIfNotStored } from '@/system';
import { askToConfirm, showAlertNotification } from '@/ui';
import { showRateScore } from '../ratingPrompt';
import { closeScoreScreen, showFetchScoreInfoErrorsPopup } from '../scoreErrors';
import { getScoreMetaEvent } from '../scoreEvents';
import { createOfflineScore, getExistingScoreUrl, getScoreFileID, getScoreNameParts } from '../scoreFiles';
import { mergeWithSource, isDeviceFile, type ScoreRecord } from '../scoreRecord';
import { fromRazonaMetaData } from './offlineScore';
import { savePreview } from './savedPreviews';
import { songbookService } from './songbookService';
import { isPurchased, songbookStoreChunk } from './songbookStoreChunk';

const { getArrivingScores } = songbookStoreChunk.props;

export const isScoreSaved = (score: ScoreRecord) =>
  isPurchased(score) ? songbookService.isInSongBookOrder(score) : songbookService.isInSongBook(score);
const save = (score: ScoreRecord) =>
  isPurchased(score) ? songbookService.addIntoToOrdersSongBook(score) : songbookService.addIntoSongBook(score);

/** Saves a score. If the browser can't store the list, removes the score with its file and throws. */
async function saveOrThrow(entry: ScoreRecord) {
  save(entry);
  const storageError = songbookService.getStorageError();
  if (!storageError) return;
  await songbookService.removeFromSongBook(entry, true);
  throw storageError;
}

/** Downloads and saves a pending score. It stays pending if the user signs out meanwhile. */
async function fetchAndSave(score: ScoreRecord) {
  const isSameUser = createSameUserCheck();
  const entry = await createOfflineScore(score);
  // The score isn't pending any more if another attempt has saved it. The user may even have removed it since.
  if (isSameUser() && songbookService.isPending(score)) await saveOrThrow(entry);
  else await songbookService.removeUnownedFiles(score); // before a refresh of Saved Scores lists the new file
  void savePreview(score).then(() => songbookService.removeUnownedFiles(score));
}

/**
 * Saves a pending score. Downloads its file if it isn't on the device yet. The score stays pending while offline, during
 * an outage, and if the disk is full. In the last case, this rejects.
 */
async function finishSaving(score: ScoreRecord) {
  const isSameUser = createSameUserCheck();
  // Check this first, because the file also seems to be missing while the disk is too full to be read.
  await fileSystem.ensurePersistence(await getExistingScoreUrl(score.id, true));
  const hasFile = !!(await getExistingScoreUrl(score.id, true));
  if (!isSameUser()) return;
  if (hasFile) return save(score);
  // The device file is gone or unreadable. Don't download it: the service may have another score with the same id.
  if (isDeviceFile(score)) return songbookService.removePendingScore(score);
  if (getStoreValue(getIsOffline)) return;
  try {
    await fetchAndSave(score);
  } catch (error) {
    if ((await isPermanentError(error)) && isSameUser()) songbookService.removePendingScore(score);
  }
}

/** Saves a pending score, and shows a toast or an alert. */
async function saveAndNotify(score: ScoreRecord, canAskForRating: boolean) {
  try {
    await ignoreResultIfUserLeft(fetchAndSave(score));
    if (!isScoreSaved(score)) return;
    showAlertNotification({ title: translate('alertNotifications.songbook.add_exp') });
    if (canAskForRating) store.dispatch(showRateScore(score, ActionSheetContexts.ADD_TO_SONGBOOK));
  } catch (error) {
    songbookService.removePendingScore(score);
    await songbookService.removeUnownedFiles(score);
    // If the score can't be stored, keep its screen open, because the user can still read it.
    void (error instanceof NotStoredError ? alertIfNotStored(error) : showFetchScoreInfoErrorsPopup(error, score.id));
  }
}

/** Saves a score for offline use. With `isOffline`, its file is already on the device. */
export const addIntoSongBook =
  (score: ScoreRecord | null | undefined, isOffline: boolean, canAskForRating = false): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (!score || isScoreSaved(score)) return;
    if (score.isOfficial) {
      reportEvent('Dev: attempt to save official score', { isOffline, score_title: score.title });
      return;
    }
    reportEvent(
      AnalyticsEvents.SCORE_SONGBOOK_ADD,
      getScoreMetaEvent(score, getCommonScoresState(getState()).isOffScores),
    );
    if (!isOffline) reportEvent(AnalyticsEvents.SCORE_ADD_TO_LIBRARY, getScoreMetaEvent(score));
    dispatch(changeActionSheetModalStatus(false));

    // If saving is interrupted or the disk is full, `finishPendingSaves` saves this entry later.
    songbookService.addPendingScore(score);
    if (isOffline) await finishSaving(score).catch((error) => void alertOnceIfNotStored(error));
    else await saveAndNotify(score, canAskForRating);
  };

/** Asks the user whether to delete a score, and calls `remove` if they confirm. */
export async function confirmScoreRemoval({ title }: ScoreRecord, remove: () => Promise<unknown>) {
  const isConfirmed = await askToConfirm({
    rawTitle: `${translate('song_book_remove.title')} "${title}"?`,
    message: 'song_book_remove.subtitle',
    button: { id: 'remove', text: 'search.submit_button' },
  });
  if (isConfirmed) await remove();
}

export const removeFromSongBook =
  (score: ScoreRecord, shouldRemoveFiles = false, shouldGoBack = false): Thunk<Promise<void>> =>
  () => {
    const eventParams = getScoreMetaEvent(score, getStoreValue(getCommonScoresState).isOffScores);
    return confirmScoreRemoval(score, async () => {
      reportEvent(AnalyticsEvents.SCORE_SONGBOOK_REMOVE, eventParams);
      await songbookService.removeFromSongBook(score, shouldRemoveFiles);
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

/** Updates the entry of a score, if it's saved. */
export const updateInSongbook =
  (score: ScoreRecord): Thunk =>
  () => {
    if (isScoreSaved(score)) save(score);
  };

/** Completes all saves that were interrupted. */
export const finishPendingSaves = () =>
  Promise.all(getStoreValue(getArrivingScores).map((entry) => succeeds(finishSaving(mergeWithSource(entry)))));

/** Completes interrupted saves. Also adds files of unknown owners, but only if the device has a single user. */
export const updateSongBook = (): Thunk<Promise<void>> => async (dispatch) => {
  await finishPendingSaves();
  const files = (await readDir(directiryPaths.documentDirectory)) ?? [];
  if (!songbookService.isOnlyUser()) return;
  for (const file of files) {
    const nameParts = file.isFile() ? getScoreNameParts(file.name) : undefined;
    if (!nameParts) continue;
    // Only scores of the catalog have revisions.
    const entry = { ...fromRazonaMetaData(getScoreFileID(nameParts.identifier)), isDeviceFile: !nameParts.revision };
    // Skip scores in the other two lists. The file doesn't show their titles, nor whether they were purchased.
    if (songbookService.isInSongBookOrder(entry) || songbookService.isPending(entry)) continue;
    dispatch(addIntoSongBook(entry, true)).catch((error) => sendMessage('updateSongBook', error));
  }
};
