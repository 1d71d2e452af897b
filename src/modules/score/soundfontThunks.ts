import { runWithTabLock } from '@platform';
import { createReadTracker, type IsCurrent } from '@/api';
import {
  directiryPaths,
  downloadFile,
  exists,
  fileSystem,
  moveFile,
  readDir,
  buildTimeConfig,
  unlink,
  unzipArchive,
} from '@/core';
import {
  changeSoundfontDownloadProgress,
  changeSoundfontDownloadProgressStatus,
  changeSoundfontEnabledStatus,
  changeSoundfontId,
  changeSoundfontPopoverVisibilityStatus,
  changeSoundfontServerData,
  changeSoundfontSize,
  changeSoundfontToastVisibilityStatus,
  getSoundfontDownloadProgress,
  getSoundfontDownloadProgressStatus,
  getSoundfontEnabledStatus,
  getSoundfontPopoverVisibilityStatus,
} from '@/legacy/HQSoundFont';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { createStateOutsideStore, getStoreValue, store, type Thunk } from '@/store';
import { alertIfNotStored } from '@/system';
import { getScoreMetaEvent } from './scoreEvents';
import { scoreStoreChunk } from './scoreStoreChunk';

const { cachesDirectory, documentDirectory } = directiryPaths;
const archivePath = `${cachesDirectory}/hqsf.zip`;
const unpackFolder = `${cachesDirectory}/soundfonts/temp`;
/** Path of the installed high-quality soundfont. */
export const hqSoundfontPath = `${cachesDirectory}/soundfonts/hqsf.sf2`;
const defaultSoundfont = 'default_font.sf2';

const serverFolder = '/static/vellora/soundfont/original';

/** Returns the soundfont that can be downloaded. Sizes are in bytes. */
export const fetchHQSoundfont = async () => ({
  id: 5,
  file: { size: buildTimeConfig.soundfontSize, path: `${serverFolder}/Vellora_General.sf2` },
  zip: { size: buildTimeConfig.soundfontArchiveSize, path: `${serverFolder}/Vellora_General.sf2.zip` },
});

/** Size of the soundfont's compressed download. */
export const soundfontMegabytes = Math.round(Number(buildTimeConfig.soundfontArchiveSize) / 1024 ** 2);

const state = createStateOutsideStore('device', () => ({ isDefaultSoundfontCopied: false }));

/**
 * Copies the soundfont that comes with the app to the documents folder, where an engine may need it. Once per session is
 * enough, because the soundfont only changes with an update, which restarts the app.
 */
export async function initDefaultSoundFont() {
  try {
    if (state.isDefaultSoundfontCopied || !(await fileSystem.existsAsset(defaultSoundfont))) return;
    await fileSystem.copyAsset(defaultSoundfont, `${documentDirectory}/${defaultSoundfont}`);
    state.isDefaultSoundfontCopied = true;
  } catch (error) {
    sendMessage('initDefaultSoundFont', error);
  }
}

export const handleFailedSoundFont = (): Thunk<Promise<void>> => async () => {
  if (!getStoreValue(getSoundfontEnabledStatus)) await initDefaultSoundFont();
};

export const toggleHQSoundfontEnabledStatus = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  dispatch(changeSoundfontEnabledStatus(!getSoundfontEnabledStatus(getState())));
  await dispatch(handleFailedSoundFont());
};

const reportScoreEvent = (title: string) =>
  reportEvent(title, getScoreMetaEvent(getStoreValue(scoreStoreChunk.props.getCurrentScore)));

const getInstalledSize = async () => (await fileSystem.stat(hqSoundfontPath).catch(() => undefined))?.size;

/** Unpacks the archive and replaces the installed soundfont. If this fails, the old soundfont stays. */
async function unpackSoundfont(isCurrent: IsCurrent) {
  if (await exists(unpackFolder)) await unlink(unpackFolder);
  if (!(await unzipArchive(archivePath, unpackFolder))) return false;
  const [file] = (await readDir(unpackFolder)) ?? [];
  const isMoved = isCurrent() && !!file?.isFile() && (await moveFile(file.path, hqSoundfontPath));
  await unlink(unpackFolder);
  return isMoved;
}

/**
 * Installs the soundfont from the archive and resolves to its size, or to undefined if that fails. Always deletes the
 * archive. If two tabs install the soundfont, the second one waits for the first and then finds it installed.
 */
const installSoundfont = (size: number, isCurrent: IsCurrent) =>
  runWithTabLock(archivePath, async () => {
    const isInstalled = isCurrent() && ((await getInstalledSize()) === size || (await unpackSoundfont(isCurrent)));
    if (await exists(archivePath)) await unlink(archivePath);
    return isInstalled ? getInstalledSize() : undefined;
  });

const progressInterval = 300;
/** Tracks the newest download, because a canceled one may still be running when the next one starts. */
const downloads = createReadTracker('device');

export const downloadSoundfontThunk = (): Thunk<Promise<void>> => async () => {
  if (!getStoreValue(getSoundfontDownloadProgressStatus)) await downloads.runLatest(downloadSoundfont);
};

async function downloadSoundfont(isCurrent: IsCurrent) {
  store.dispatch(changeSoundfontDownloadProgressStatus(true));
  store.dispatch(changeSoundfontDownloadProgress({}));
  const score = getStoreValue(scoreStoreChunk.props.getCurrentScore);
  const { id, file, zip } = await fetchHQSoundfont();
  reportEvent('ScreenSettingsMixerId: HQ-sound download begin');

  const result = await downloadFile({
    fromUrl: buildTimeConfig.webHost + zip.path,
    toFile: archivePath,
    progressInterval,
    begin({ jobId, contentLength }) {
      // The user may have canceled before the service responded.
      if (!isCurrent()) return fileSystem.stopDownload(jobId);
      store.dispatch(changeSoundfontDownloadProgress({ jobId, contentLength, bytesWritten: 0 }));
      store.dispatch(changeSoundfontToastVisibilityStatus(true));
    },
    progress: (report) => void store.dispatch(changeSoundfontDownloadProgress(report)),
  });
  const installedSize = result?.statusCode === 200 ? await installSoundfont(Number(file.size), isCurrent) : undefined;
  if (!isCurrent() && installedSize === undefined) return;
  store.dispatch(changeSoundfontDownloadProgressStatus(false));
  if (installedSize === undefined) return;

  store.dispatch(changeSoundfontId(id));
  store.dispatch(changeSoundfontSize(installedSize));
  store.dispatch(changeSoundfontEnabledStatus(true));
  reportEvent('ScreenSettingsMixerId: HQ-sound download success');
  reportEvent(AnalyticsEvents.SCORE_SETTINGS_HQ_SOUND_DOWNLOAD, getScoreMetaEvent(score));
  // The soundfont may only fit on the disk now that its archive has been deleted.
  void fileSystem.ensurePersistence(hqSoundfontPath).catch(alertIfNotStored);
}

function cancelDownload() {
  const { jobId } = getStoreValue(getSoundfontDownloadProgress);
  downloads.drop();
  store.dispatch(changeSoundfontDownloadProgressStatus(false));
  if (jobId !== undefined) fileSystem.stopDownload(jobId);
}

export const cancelDownloadingSoundfontThunk = (): Thunk<Promise<void>> => async () => {
  reportScoreEvent(AnalyticsEvents.SCORE_SETTINGS_HQ_CANCEL_CLICK);
  cancelDownload();
};

export const removeSoundfontThunk = (): Thunk<Promise<void>> => async (dispatch) => {
  reportScoreEvent(AnalyticsEvents.SCORE_SETTINGS_HQ_DELETE_CLICK);
  cancelDownload();
  if (await exists(hqSoundfontPath)) await initDefaultSoundFont();
  await runWithTabLock(archivePath, async () => {
    // Also delete the archive and the folder, which an interrupted installation may have left.
    for (const path of [hqSoundfontPath, archivePath, unpackFolder]) if (await exists(path)) await unlink(path);
  });
  dispatch(changeSoundfontId(0));
  dispatch(changeSoundfontEnabledStatus(false));
};

/** Checks whether an earlier session has installed the soundfont. */
export const checkSFThunk = (): Thunk<Promise<void>> => async (dispatch, getState) => {
  if (getSoundfontDownloadProgressStatus(getState())) return;
  const installedSize = await getInstalledSize();
  const { id, file, zip } = await fetchHQSoundfont();
  if (installedSize !== undefined) {
    dispatch(changeSoundfontSize(installedSize));
    if (installedSize === Number(file.size)) dispatch(changeSoundfontId(id));
  } else {
    dispatch(changeSoundfontId(0));
    if (getSoundfontPopoverVisibilityStatus(getState()) !== 'never')
      dispatch(changeSoundfontPopoverVisibilityStatus('visible'));
  }
  dispatch(changeSoundfontServerData({ id, size: Number(zip.size) }));
};

/** Opens the settings of the high-quality soundfont. Guests sign in first. */
export const openHQSettings = (): Thunk => () =>
  runWhenSignedIn(() => NavigationService.navigate(Screen.userSetting, { mode: 'hq_sound' }));
