/*
 * Opens a score file that the user picks on the device. The path determines the id, the id
 * determines where the copy is stored, and the score screen receives a small record with that id.
 * The score is listed as pending before its file is copied, and progress is shown until the
 * attempt ends.
 */
import { copyFile, exists, getFileExtension } from '@/core';
import { changeProccessingProgressAction } from '@/legacy/scoreInfo';
import { translate } from '@/locale';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { legacyUtils } from '@/records/legacyUtils';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { type Thunk, createSameUserCheck } from '@/store';
import { okay, presentAlert } from '@/ui';
import { getOfflineScoreFileUrl, getScoreNameParts, scoreExtension } from '../scoreFiles';
import type { ScoreRecord } from '../scoreRecord';
import { scoreStoreChunk } from '../scoreStoreChunk';
import { songbookService } from './songbookService';

/** Opens a score file from the device. Copies it first, so that it can stay in the songbook. */
export const openOfflineFile =
  (url: string): Thunk<Promise<void>> =>
  async (dispatch) => {
    const showProgress = (progress: number, text: string | null) =>
      dispatch(changeProccessingProgressAction(progress, text));
    const openingText = translate('locale_file_status.open');
    reportEvent(AnalyticsEvents.SCORE_LOAD_OFFLINE, { url });
    try {
      // Files with another extension end here without an alert. The `finally` block still runs and
      // resets the progress.
      if (getFileExtension(url) !== scoreExtension) return;
      dispatch(scoreStoreChunk.actions.setIsSuccessLoading(false));
      showProgress(0.1, translate('locale_file_status.start'));

      // The same path gives the same id, so choosing a file again finds its earlier copy and
      // songbook entry.
      const id = legacyUtils.hashCode(url);
      const targetPath = getOfflineScoreFileUrl(id, 0, scoreExtension);
      const isCopied = await exists(targetPath);
      showProgress(0.2, translate('locale_file_status.copy'));
      // The file's name is shown if the score itself has no title.
      const title = getScoreNameParts(url)?.fileName;
      const score: ScoreRecord = { id, title, isOffline: true, isDeviceFile: true };
      // Must be created before the copying starts, because it is compared with the user who is
      // signed in afterwards.
      const isSameUser = createSameUserCheck();
      // Don't replace a saved entry, because it has the score's own title.
      if (!songbookService.isInSongBook(score)) songbookService.addPendingScore(score);
      if (!isCopied) await copyFile(url, targetPath);
      // If the user changed during the copying, the score must not open on the next user's screen.
      // The pending entry stays with the user who chose the file.
      if (!isSameUser()) return;

      showProgress(0.5, translate('locale_file_status.font_loading'));
      showProgress(0.6, openingText);
      showProgress(0.7, openingText);
      NavigationService.navigate(Screen.score, { score });
      showProgress(0.8, openingText);
      showProgress(0.9, openingText);
      showProgress(1, openingText);
    } catch (error) {
      sendMessage('openOfflineFile', error);
      const rawMessage = (error as Partial<Error>).message;
      void presentAlert({ rawTitle: 'Error on open file', rawMessage, buttons: [okay] });
    } finally {
      showProgress(0, null);
    }
  };
