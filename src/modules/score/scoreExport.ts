import { SaveDocumentModule } from '@platform';
import { createReadTracker } from '@/api';
import { copyFile, directiryPaths, downloadFile2, exists, platform, Share, unlink } from '@/core';
import { getCommonScores } from '@/legacy/commonScores';
import { changeMidiMp3Loading } from '@/legacy/scoreInfo';
import { ActionSheetContexts, changeActionSheetModalStatus, closeScoreSheet } from '@/legacy/settings';
import { translate } from '@/locale';
import { shareWebLink } from '@/modules/links/shareWebLink';
import { showRateScore } from '@/modules/rating/ratingPrompt';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { createModuleState, getStoreValue, store, type Thunk, createSameUserCheck } from '@/store';
import { checkConnectionSafely, ensureNetwork } from '@/system';
import { okay, presentAlert, showAlertNotification } from '@/ui';
import { rzn } from './rzn';
import { showFetchScoreInfoErrorsPopup } from './scoreErrors';
import { createEventValue, getScoreMetaEvent } from './scoreEvents';
import { getExistingScoreUrl } from './scoreFiles';
import { getDuration, type ScoreRecord } from './scoreRecord';
import { performGetScoreInfoRequest, performGetScoreShareRequest } from './scoreServices';
import { isScoreInFront, isScoreOpen, scoreStoreChunk } from './scoreStoreChunk';

const { getCurrentScore, getIsSuccessLoading } = scoreStoreChunk.props;

/** "Für Elise" goes out as "Fr_Elise": every system takes such a name. */
export const getExportName = ({ id, title = '' }: ScoreRecord) =>
  title.replace(/[^A-Za-z ]/g, '').replaceAll(' ', '_') || String(id);

const getExportPath = (score: ScoreRecord, kind: string) =>
  `${directiryPaths.cachesDirectory}/${getExportName(score)}.${kind}`;

const getExportEvent = (score: ScoreRecord, type: string) => ({
  ...getScoreMetaEvent(score),
  ...createEventValue('export_type', type, 0),
});
const reportExport = (score: ScoreRecord, type: string) =>
  reportEvent(AnalyticsEvents.SCORE_DOWNLOAD, getExportEvent(score, type));

export const showDownloadFailure = () =>
  void presentAlert({ rawTitle: 'Error', rawMessage: 'Download failed', buttons: [okay] });

/** The engine answers later, by an event of its view. */
export const rznExportPDF =
  (score: ScoreRecord, path: string): Thunk<Promise<void>> =>
  async (dispatch) => {
    try {
      await rzn.sdk.exportPdf(path);
      reportExport(score, 'pdf');
      dispatch(showRateScore(score, ActionSheetContexts.EXPORT));
    } catch (error) {
      sendMessage('tempDownloadPDF', error);
      showDownloadFailure();
    }
  };

/** A score that is a PDF already: a copy goes out under the score's title. */
export const tempDownloadPDF =
  (score: ScoreRecord, path: string, exportName: string): Thunk<Promise<void>> =>
  async (dispatch) => {
    try {
      const stored = (await getExistingScoreUrl(score.id)) ?? (await getExistingScoreUrl(score.id, true));
      if (!stored) throw new Error('No PDF', { cause: `PDF file URL is null at downloading. Score ID: ${score.id}` });
      await copyFile(stored, path);
      reportExport(score, 'pdf');
      const content = { url: `file://${path}`, type: 'application/pdf', title: exportName, subject: exportName };
      await Share.open({ ...content, failOnCancel: false }).finally(() =>
        dispatch(showRateScore(score, ActionSheetContexts.EXPORT)),
      );
    } catch (error) {
      sendMessage('tempDownloadPDF', error);
      showDownloadFailure();
    }
  };

const isOpening = (id: number) => isScoreOpen(id)(store.getState()) && !getStoreValue(getIsSuccessLoading);

/** A score that is still opening is waited for, and then known better. Answers nothing when its user has left it. */
async function whenOpened(score: ScoreRecord) {
  if (!isOpening(score.id)) return score;
  await new Promise<void>((resolve) => {
    const stop = store.subscribe(() => {
      if (isOpening(score.id)) return;
      stop();
      resolve();
    });
  });
  return isScoreOpen(score.id)(store.getState()) ? getStoreValue(getCurrentScore) : undefined;
}

/** Pressed again while the score opens, its PDF comes once. */
const openings = createReadTracker();

export const exportToPDF =
  (asked?: ScoreRecord | null): Thunk<Promise<void>> =>
  async (dispatch) => {
    if (!checkConnectionSafely()) return;
    try {
      dispatch(changeActionSheetModalStatus(false));
      showAlertNotification({ title: translate('alertNotifications.downloading') });
      if (!asked) return void presentAlert({ title: 'alerts.failure_download_pdf_score.title', buttons: [okay] });
      const score = await openings.newest(async (isWanted) => {
        const opened = await whenOpened(asked);
        return isWanted() ? opened : undefined;
      });
      if (!score) return;
      const path = getExportPath(score, 'pdf');
      if (await exists(path)) await unlink(path);
      void dispatch(score.isPdf ? tempDownloadPDF(score, path, getExportName(score)) : rznExportPDF(score, path));
    } catch (error) {
      sendMessage('exportToPDF', error);
    }
  };

async function handOver(path: string, kind: string, title?: string) {
  const url = `file://${path}`;
  if (platform.isAndroid) await SaveDocumentModule.saveDocuments([url]);
  else await Share.open({ url, type: `application/${kind}`, title, subject: title, saveToFiles: true });
}

type SoundKind = 'mid' | 'mp3';

/**
 * In ms. The service makes a score's sound when somebody first asks for it, and says nothing until it's done. That takes
 * seconds for every minute, on a busy machine more.
 */
const getLongestSilence = (score: ScoreRecord) => 60_000 + 200 * getDuration(score);

/** The paths of files on their way, by score and kind. */
const exported = createModuleState('user', () => ({ onTheWay: new Map<string, string>() }));

/** Tells whether the file was fetched and handed over. Pressed again meanwhile, it still comes once. */
export const downloadFile =
  (score: ScoreRecord, kind: SoundKind): Thunk<Promise<boolean>> =>
  async (dispatch) => {
    if (!checkConnectionSafely()) return false;
    showAlertNotification({ title: translate('alertNotifications.downloading') });
    const { onTheWay } = exported;
    const file = `${score.id}.${kind}`;
    if (onTheWay.has(file)) return false;
    // "Sonata No. 1" and "Sonata No. 2" have one name, and whoever asks for a path gets what is on its way there.
    const usual = getExportPath(score, kind);
    const path = [...onTheWay.values()].includes(usual) ? getExportPath(score, file) : usual;
    onTheWay.set(file, path);
    return dispatch(fetchAndHandOver(score, kind, path)).finally(() => onTheWay.delete(file));
  };

const fetchAndHandOver =
  (score: ScoreRecord, kind: SoundKind, path: string): Thunk<Promise<boolean>> =>
  async (dispatch) => {
    const isSameUser = createSameUserCheck();
    dispatch(changeMidiMp3Loading(true));
    try {
      const info = await performGetScoreInfoRequest(score.id, 'ONLINE');
      const fromUrl = info.fileUrl(kind) ?? '';
      const connectionTimeout = getLongestSilence(info.score);
      const answer = await downloadFile2({ fromUrl, toFile: path, connectionTimeout });
      if (!isSameUser()) {
        if (answer.type === 'success') await unlink(path);
        return false;
      }
      dispatch(changeMidiMp3Loading(false));
      if (answer.type === 'error') {
        sendMessage('downloadFile', answer.error);
        showDownloadFailure();
        return false;
      }
      reportExport(score, kind === 'mid' ? 'midi' : kind);
      await handOver(path, kind, score.title);
      return true;
    } catch (error) {
      if ((error as { error?: { domain?: string } }).error?.domain === 'CANCELLED') return false;
      dispatch(changeMidiMp3Loading(false));
      void showFetchScoreInfoErrorsPopup(error);
      return false;
    }
  };

export const exportToMIDI =
  (score: ScoreRecord): Thunk<Promise<void>> =>
  async (dispatch) => {
    reportEvent(AnalyticsEvents.SCORE_EXPORT_MIDI_CLICK);
    if (await dispatch(downloadFile(score, 'mid'))) reportEvent(AnalyticsEvents.SCORE_EXPORT_MIDI);
  };

export const exportToMP3 =
  (score: ScoreRecord): Thunk<Promise<void>> =>
  async (dispatch) => {
    reportEvent(AnalyticsEvents.SCORE_DOWNLOAD_CLICK, getExportEvent(score, 'mp3'));
    if (await dispatch(downloadFile(score, 'mp3'))) reportEvent(AnalyticsEvents.SCORE_EXPORT_MP3);
  };

/** Offers the score's link. When that is there, `checkWanted` answers whether the user still waits for it. */
async function shareLink(score: ScoreRecord, checkWanted = () => true) {
  const official = getStoreValue(getCommonScores).isOffScores;
  try {
    const { url } = await performGetScoreShareRequest(score.id);
    if (!checkWanted()) return;
    await shareWebLink(score.title, url);
    reportEvent(AnalyticsEvents.SCORE_SHARE, getScoreMetaEvent(score, official));
  } catch (error) {
    if (!String((error as Partial<Error>).message).includes('User did not share')) sendMessage('share', error);
  }
}

export const shareScoreLink =
  (score: ScoreRecord): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    if (!checkConnectionSafely()) return;
    dispatch(changeMidiMp3Loading(true));
    await shareLink(score, () => {
      dispatch(closeScoreSheet());
      dispatch(changeMidiMp3Loading(false));
      return isScoreInFront(score.id)(getState());
    });
    dispatch(showRateScore(score, ActionSheetContexts.SHARE));
    dispatch(changeMidiMp3Loading(false));
  };

/** No screen uses it today. */
export async function simpleShare(score: ScoreRecord, onEnd: () => void) {
  await ensureNetwork();
  await shareLink(score);
  onEnd();
  store.dispatch(showRateScore(score, ActionSheetContexts.SHARE));
}
