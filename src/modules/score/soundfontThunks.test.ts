/*
 * Runs the soundfont thunks against a test service and the file system of a test device, then
 * compares files, store state and reported titles. A download test prepares the service's response
 * before it dispatches the download, because the response applies to the next request for the
 * archive. Tests of cancellation hold a download at a certain stage by delaying or slowing that
 * response.
 */
import { strToU8, zipSync } from 'fflate';
import { beforeEach, expect, test, vi } from 'vitest';
import { failNextDeviceCalls } from '@platform/deviceHooks';
import {
  getSoundfontDownloadProgress,
  getSoundfontDownloadProgressStatus,
  getSoundfontEnabledStatus,
  getSoundfontId,
  getSoundfontPopoverVisibilityStatus,
  getSoundfontSize,
} from '@/legacy/HQSoundFont';
import {
  documentsFolder,
  listFiles,
  putFile,
  readFile,
  getReportedTitles,
  resetApp,
} from '@/modules/startedApp.test.setup';
import { switchUser, getStoreValue, store } from '@/store';
import { callTestControl } from '../../../service/testClient';
import {
  cancelDownloadingSoundfontThunk,
  checkSFThunk,
  downloadSoundfontThunk,
  hqSoundfontPath,
  removeSoundfontThunk,
} from './soundfontThunks';

/** Creates an archive without bytes above 127, because the service sends prepared responses as text. */
function createArchive() {
  // A fixed time keeps the archive's bytes the same in every run. The current time would be
  // written into its headers and could bring in bytes above 127.
  const mtime = '2020-01-01T00:00:00';
  // Level 0 stores the text as it is, so what changes unpredictably with the number is the
  // checksum. All four of its bytes must be below 128, which is true for about one text in 16, so
  // the loop ends soon.
  for (let number = 0; ; number++) {
    const text = `new sound ${number}`;
    const archive = zipSync({ 'Vellora_General.sf2': strToU8(text) }, { level: 0, mtime });
    if (archive.every((byte) => byte < 128)) return { text, body: String.fromCharCode(...archive) };
  }
}
const { text: newSound, body } = createArchive();

const path = '/static/vellora/soundfont/original/Vellora_General.sf2.zip';
const prepareResponse = (response: object) => callTestControl('next', { path, ...response });
const downloadSoundfont = () => store.dispatch(downloadSoundfontThunk());
const cancelDownload = () => store.dispatch(cancelDownloadingSoundfontThunk());
/**
 * Returns the soundfont id and whether a download is running: [5, false] means installed and idle,
 * [0, false] means not installed and idle.
 */
const getState = () =>
  [getSoundfontId, getSoundfontDownloadProgressStatus].map((selector) => getStoreValue<unknown>(selector));
const successTitle = 'ScreenSettingsMixerId: HQ-sound download success';

beforeEach(async () => {
  await resetApp();
  // Deletes the installed file and leftovers of an installation, and sets the id to 0, so that no
  // test finds the soundfont of the one before.
  await store.dispatch(removeSoundfontThunk());
});

test('the high-quality soundfont can be installed, is found after a restart, and can be removed', async () => {
  await prepareResponse({ body });
  // The second call must not start another download. The single success title below proves it.
  await Promise.all([downloadSoundfont(), downloadSoundfont()]);
  expect(await readFile(hqSoundfontPath)).toBe(newSound);
  expect(await listFiles('/device/caches')).toEqual(['soundfonts']);
  expect(await listFiles('/device/caches/soundfonts')).toEqual(['hqsf.sf2']);
  expect([...getState(), getStoreValue(getSoundfontEnabledStatus)]).toEqual([5, false, true]);
  expect(getReportedTitles().filter((title) => title === successTitle)).toHaveLength(1);

  // checkSFThunk takes the size from the file on the disk, as it would after a restart.
  await store.dispatch(checkSFThunk());
  expect(getStoreValue(getSoundfontSize)).toBe(newSound.length);

  await store.dispatch(removeSoundfontThunk());
  expect([...getState(), getStoreValue(getSoundfontEnabledStatus)]).toEqual([0, false, false]);
  await store.dispatch(checkSFThunk());
  expect(getStoreValue(getSoundfontPopoverVisibilityStatus)).toBe('visible');
  // Before the removal deletes the installed soundfont, it copies the default one to the documents
  // folder.
  expect(await listFiles(documentsFolder)).toEqual(['default_font.sf2']);
});

test('removing the soundfont also deletes the files of an interrupted installation', async () => {
  for (const path of ['/device/caches/hqsf.zip', '/device/caches/soundfonts/temp/new.sf2']) await putFile(path, 'half');
  await store.dispatch(removeSoundfontThunk());
  expect([await listFiles('/device/caches'), await listFiles('/device/caches/soundfonts')]).toEqual([
    ['soundfonts'],
    [],
  ]);
});

// The failures hit different stages: the response status, the transfer, the unpacking and the
// final move to the installed path.
test.each([
  ['a missing archive', () => prepareResponse({ status: 404 })],
  ['an incomplete archive', () => prepareResponse({ body, drop: 20 })],
  ['a broken archive', () => prepareResponse({ body: 'no archive' })],
  ['a full device', async () => (await prepareResponse({ body }), failNextDeviceCalls('fileSystem.moveFile'))],
])('%s doesn’t change the installed soundfont', async (_, prepareFailure) => {
  await prepareResponse({ body });
  await downloadSoundfont();
  // Other content makes it visible whether the failed download has touched the installed file.
  await putFile(hqSoundfontPath, 'old sound');
  await prepareFailure();
  await downloadSoundfont();
  expect(await readFile(hqSoundfontPath)).toBe('old sound');
  expect(getState()).toEqual([5, false]);
  expect(getReportedTitles().filter((title) => title === successTitle)).toHaveLength(1);
});

/**
 * The job id is stored when the service starts to respond. The first row below can't wait for it,
 * because it cancels before that moment, so it waits for the status instead.
 */
const hasStarted = () => getStoreValue(getSoundfontDownloadProgress).jobId !== undefined;
test.each([
  [
    'canceled before the service responds',
    { delay_ms: 30 },
    () => getStoreValue(getSoundfontDownloadProgressStatus),
    cancelDownload,
  ],
  ['canceled before it reports any progress', { rate: 100 }, hasStarted, cancelDownload],
  ['deleted', { rate: 100 }, hasStarted, () => store.dispatch(removeSoundfontThunk())],
])('a download that is %s stops and installs nothing', async (_, throttling, isReady, stopDownload) => {
  await prepareResponse({ body, ...throttling });
  const downloading = downloadSoundfont();
  await vi.waitUntil(isReady, { interval: 1 });
  await stopDownload();
  // The stopped download must also settle before the check, or it could still write files
  // afterwards.
  await downloading;
  expect(getState()).toEqual([0, false]);
  expect(await listFiles('/device/caches/soundfonts')).toEqual([]);
});

test('a download that is canceled after its last byte leaves no archive', async () => {
  await prepareResponse({ body });
  // Cancels at the first report with bytes. Canceling changes the store and so calls this listener
  // again; the status is false by then, which prevents endless recursion.
  const unsubscribe = store.subscribe(() => {
    const hasProgress = !!getStoreValue(getSoundfontDownloadProgress).bytesWritten;
    if (hasProgress && getStoreValue(getSoundfontDownloadProgressStatus)) void cancelDownload();
  });
  await downloadSoundfont();
  unsubscribe();
  expect(getState()).toEqual([0, false]);
  expect(await listFiles('/device/caches')).toEqual(['soundfonts']);
});

test('a canceled download neither stops nor corrupts the next one', async () => {
  await prepareResponse({ status: 500, delay_ms: 50 });
  const canceledDownload = downloadSoundfont();
  // The list of prepared responses is empty once the first request has taken the 500. Preparing
  // the next response earlier could mix up the two downloads.
  await vi.waitUntil(async () => !(await callTestControl('next')).body.rules.length);
  await cancelDownload();
  // The canceled download ends after about 50 ms, while this one is still waiting. It must not
  // reset the status or leave its result behind.
  await prepareResponse({ body, delay_ms: 500 });
  await Promise.all([canceledDownload, downloadSoundfont()]);
  expect(await readFile(hqSoundfontPath)).toBe(newSound);
});

test('a download continues after a sign-out, because all users of the device share the soundfont', async () => {
  store.dispatch(switchUser(1));
  await prepareResponse({ body, delay_ms: 30 });
  const downloading = downloadSoundfont();
  // Signs out during the 30 ms in which the service hasn't responded yet. Downloads are tracked
  // per device, so this doesn't make the running one outdated.
  store.dispatch(switchUser());
  await downloading;
  expect(getState()).toEqual([5, false]);
});
