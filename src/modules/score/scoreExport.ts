import { SaveDocumentModule } from '@platform';
import { createReadTracker } from '@/api';
import { copyFile, directiryPaths, downloadFile2, exists, platform, Share, unlink } from '@/core';
import { getCommonScoresState } from '@/legacy/commonScores';
import { changeMidiMp3Loading } from '@/legacy/scoreInfo';
import { ActionSheetContexts, changeActionSheetModalStatus, closeScoreSheet } from '@/legacy/settings';
import { translate } from '@/locale';
import { shareWebLink } from '@/modules/links/shareWebLink';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { createStateOutsideStore, getStoreValue, store, type Thunk, createSameUserCheck, waitForState } from '@/store';
import { checkConnectionSafely, ensureNetwork } from '@/system';
import { okay, presentAlert, showAlertNotification } from '@/ui';
import { showRateScore } from './ratingPrompt';
import { rzn } from './rzn';
import { showFetchScoreInfoErrorsPopup } from './scoreErrors';
import { createEventParam, getScoreMetaEvent } from './scoreEvents';
import { getExistingScoreUrl } from './scoreFiles';
import { getDuration, type ScoreRecord } from './scoreRecord';
import { performGetScoreInfoRequest, performGetScoreShareRequest } from './scoreServices';
import { isScoreInFront, isScoreOpen, scoreStoreChunk } from './scoreStoreChunk';

const { getCurrentScore, getIsSuccessLoading } = scoreStoreChunk.props;

/** Returns a file name that works on every system, such as "Fr_Elise" for "Für Elise". */
export const getExportName = ({ id, title = '' }: ScoreRecord) =>
  title.replace(/[^A-Za-z ]/g, '').replaceAll(' ', '_') || String(id);

const getExportPath = (score: ScoreRecord, suffix: string) =>
  `${directiryPaths.cachesDirectory}/${getExportName(score)}.${suffix}`;

const getExportEvent = (score: ScoreRecord, type: string) => ({
  ...getScoreMetaEvent(score),
  ...createEventParam('export_type', type, 0),
});
const reportExport = (score: ScoreRecord, type: string) =>
  reportEvent(AnalyticsEvents.SCORE_DOWNLOAD, getExportEvent(score, type));

export const showDownloadFailure = () =>
  void presentAlert({ rawTitle: 'Error', rawMessage: 'Download failed', buttons: [okay] });

/** Starts the engine's PDF export. The result arrives later, as the event `onExportPdf` of `RZNView`. */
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

/** Shares a copy of a score that is a PDF already, with the score's title as its file name. */
export const tempDownloadPDF =
  (score: ScoreRecord, path: string, exportName: string): Thunk<Promise<void>> =>
  async (dispatch) => {
    try {
      const storedPath = (await getExistingScoreUrl(score.id)) ?? (await getExistingScoreUrl(score.id, true));
      if (!storedPath)
        throw new Error('No PDF', { cause: `PDF file URL is null at downloading. Score ID: ${score.id}` });
      await copyFile(storedPath, path);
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

const isOpening = (id: number) => getStoreValue(isScoreOpen(id)) && !getStoreValue(getIsSuccessLoading);

/** If the score is still opening, waits for its full record. Resolves to undefined if the user leaves it meanwhile. */
async function waitForFullRecord(score: ScoreRecord) {
  if (!isOpening(score.id)) return score;
  await waitForState(() => !isOpening(score.id));
  return getStoreValue(isScoreOpen(score.id)) ? getStoreValue(getCurrentScore) : undefined;
}

/** Makes sure that repeated taps while a score opens only export one PDF. */
const pdfExports = createReadTracker();

export const exportToPDF =
  (requestedScore?: ScoreRecord | null): Thunk<Promise<void>> =>
  async (dispatch) => {
    if (!(await checkConnectionSafely())) return;
    try {
      dispatch(changeActionSheetModalStatus(false));
      showAlertNotification({ title: translate('alertNotifications.downloading') });
      if (!requestedScore)
        return void presentAlert({ title: 'alerts.failure_download_pdf_score.title', buttons: [okay] });
      const score = await pdfExports.runLatest(async (isCurrent) => {
        const fullRecord = await waitForFullRecord(requestedScore);
        return isCurrent() ? fullRecord : undefined;
      });
      if (!score) return;
      const path = getExportPath(score, 'pdf');
      if (await exists(path)) await unlink(path);
      void dispatch(score.isPdf ? tempDownloadPDF(score, path, getExportName(score)) : rznExportPDF(score, path));
    } catch (error) {
      sendMessage('exportToPDF', error);
    }
  };

async function exportFile(path: string, kind: string, title?: string) {
  const url = `file://${path}`;
  if (platform.isAndroid) await SaveDocumentModule.saveDocuments([url]);
  else await Share.open({ url, type: `application/${kind}`, title, subject: title, saveToFiles: true });
}

type SoundKind = 'mid' | 'mp3';

/**
 * Returns how long the download of a sound file may send no data, in ms. It's long, because the service only creates
 * the file on the first request, which takes several seconds for each minute of music.
 */
const getConnectionTimeout = (score: ScoreRecord) => 60_000 + 200 * getDuration(score);

/** File paths of the running exports. The keys consist of score id and type, such as "1001.mp3". */
const exportState = createStateOutsideStore('user', () => ({ pendingPaths: new Map<string, string>() }));

/** Downloads a sound file, and saves or shares it. Resolves to false if this fails or is already running. */
export const downloadFile =
  (score: ScoreRecord, kind: SoundKind): Thunk<Promise<boolean>> =>
  async () => {
    if (!(await checkConnectionSafely())) return false;
    showAlertNotification({ title: translate('alertNotifications.downloading') });
    const { pendingPaths } = exportState;
    const exportKey = `${score.id}.${kind}`;
    if (pendingPaths.has(exportKey)) return false;
    // "Sonata No. 1" and "Sonata No. 2" have the same export name. If both are exported at once, they need two paths.
    const defaultPath = getExportPath(score, kind);
    const path = [...pendingPaths.values()].includes(defaultPath) ? getExportPath(score, exportKey) : defaultPath;
    pendingPaths.set(exportKey, path);
    return downloadAndExport(score, kind, path).finally(() => pendingPaths.delete(exportKey));
  };

async function downloadAndExport(score: ScoreRecord, kind: SoundKind, path: string) {
  const isSameUser = createSameUserCheck();
  store.dispatch(changeMidiMp3Loading(true));
  try {
    const info = await performGetScoreInfoRequest(score.id, 'ONLINE');
    const connectionTimeout = getConnectionTimeout(info.score);
    const result = await downloadFile2({ fromUrl: info.fileUrl(kind) ?? '', toFile: path, connectionTimeout });
    if (!isSameUser()) {
      if (result.type === 'success') await unlink(path);
      return false;
    }
    store.dispatch(changeMidiMp3Loading(false));
    if (result.type === 'error') {
      sendMessage('downloadFile', result.error);
      showDownloadFailure();
      return false;
    }
    reportExport(score, kind === 'mid' ? 'midi' : kind);
    await exportFile(path, kind, score.title);
    return true;
  } catch (error) {
    if ((error as { error?: { domain?: string } }).error?.domain === 'CANCELLED') return false;
    store.dispatch(changeMidiMp3Loading(false));
    void showFetchScoreInfoErrorsPopup(error);
    return false;
  }
}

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

/** Opens the share dialog with the score's link, unless `onLinkLoaded` returns false. */
async function shareLink(score: ScoreRecord, onLinkLoaded = () => true) {
  const isOfficial = getStoreValue(getCommonScoresState).isOffScores;
  try {
    const { url } = await performGetScoreShareRequest(score.id);
    if (!onLinkLoaded()) return;
    await shareWebLink(score.title, url);
    reportEvent(AnalyticsEvents.SCORE_SHARE, getScoreMetaEvent(score, isOfficial));
  } catch (error) {
    if (!String((error as Partial<Error>).message).includes('User did not share')) sendMessage('share', error);
  }
}

export async function shareScoreLink(score: ScoreRecord) {
  if (!(await checkConnectionSafely())) return;
  store.dispatch(changeMidiMp3Loading(true));
  await shareLink(score, () => {
    closeScoreSheet();
    store.dispatch(changeMidiMp3Loading(false));
    return getStoreValue(isScoreInFront(score.id));
  });
  store.dispatch(showRateScore(score, ActionSheetContexts.SHARE));
  store.dispatch(changeMidiMp3Loading(false));
}

/** Shares the score's link. Not used yet. */
export async function simpleShare(score: ScoreRecord, onEnd: () => void) {
  await ensureNetwork();
  await shareLink(score);
  onEnd();
  store.dispatch(showRateScore(score, ActionSheetContexts.SHARE));
}
