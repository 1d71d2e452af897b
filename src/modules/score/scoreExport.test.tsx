/*
 * Exports and shares scores through the thunks of `scoreExport`, and checks the calls that reach
 * the device, the files left on it and the reported events. `getArguments` reads the recorded
 * device calls, while `setNextFileResponse` and `callTestControl` prepare what the service
 * answers. Several tests depend on timing: they wait until an export has reached a certain point
 * before they change the user, the screen or the clock.
 */
import { screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { clearDeviceCalls, getDeviceCalls } from '@platform/deviceHooks';
import { changeActionSheetModalItems, getActionSheetModalStatus, openActionSheet } from '@/legacy/settings';
import { Screen } from '@/modules/navigation/screenNames';
import {
  guestCacheFolder,
  mockCurrentScreen,
  documentsFolder,
  setNextFileResponse,
  putFile,
  readFile,
  getReportedTitles,
  setConnected,
  mockOpenScore,
  signIn,
  resetApp,
} from '@/modules/startedApp.test.setup';
import { switchUser, store } from '@/store';
import { callTestControl } from '../../../service/testClient';
import { exportToMIDI, exportToMP3, exportToPDF, getExportName, shareScoreLink } from './scoreExport';
import { scoreStoreChunk } from './scoreStoreChunk';

const score = { id: 1001, title: 'Moonlight Walk' };
/**
 * `flatMap` removes one level of arrays. A call `exportPdf(path)` adds the path itself, whereas
 * `saveDocuments([url])` adds the array `[url]`.
 */
const getArguments = (name: string) => getDeviceCalls().flatMap(({ api, args }) => (api === name ? args : []));

beforeEach(async () => {
  await resetApp();
  // This runs after the reset, so that calls made by the reset don't count.
  clearDeviceCalls();
});

// Only the letters A to Z and spaces are kept, and then spaces become underscores. "Für Elise (Op.
// 59)" loses "ü", the brackets, the dot and the digits, but keeps the space after "Op.", hence the
// underscore at the end. The second title has no such letters, so the id is used.
test.each([
  ['Für Elise (Op. 59)', 'Fr_Elise_Op_'],
  ['夜の歌', '7'],
])('the score "%s" is exported as "%s"', (title, name) => expect(getExportName({ id: 7, title })).toBe(name));

test('a PDF export deletes an older file with the same name first', async () => {
  const path = '/device/caches/Moonlight_Walk.pdf';
  await putFile(path, 'old');
  await store.dispatch(exportToPDF(score));
  // `exportToPDF` doesn't wait for the engine's export that it starts, so the call may come after
  // the dispatch has resolved.
  await waitFor(() => expect(getArguments('RznModule.exportPdf')).toEqual([path]));
  await expect(readFile(path)).rejects.toThrow();
  // The export fails, because the engine has no score here.
  await userEvent.click(await screen.findByRole('button', { name: 'Ok' }));
});

test('a PDF export waits for the score to open unless the user leaves it, and runs once for two taps', async () => {
  const { setIsSuccessLoading } = scoreStoreChunk.actions;
  mockOpenScore(score);
  const exporting = Promise.all([store.dispatch(exportToPDF(score)), store.dispatch(exportToPDF(score))]);
  // Gives both exports time to pass the connection check and start waiting. Without the pause, the
  // next check would hold even if they didn't wait for the score.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(getArguments('RznModule.exportPdf')).toEqual([]);
  store.dispatch(setIsSuccessLoading(true));
  await exporting;
  // Both calls wake up when loading ends, but only the one that is still current receives the
  // record. The other ends without an export.
  await waitFor(() => expect(getArguments('RznModule.exportPdf')).toHaveLength(1));
  // The export fails, because the engine has no score here.
  await userEvent.click(await screen.findByRole('button', { name: 'Ok' }));

  // An open score that hasn't finished loading counts as opening, so the next export has to wait
  // again.
  store.dispatch(setIsSuccessLoading(false));
  const abandonedExport = store.dispatch(exportToPDF(score));
  // The export must be waiting before the other score opens. If 1002 were open already, 1001
  // wouldn't count as opening, and its export would run at once.
  await new Promise((resolve) => setTimeout(resolve));
  mockOpenScore({ id: 1002 });
  await abandonedExport;
  // This is still the one call from the first half of the test.
  expect(getArguments('RznModule.exportPdf')).toHaveLength(1);
  expect(screen.queryByRole('alertdialog')).toBeNull();
});

// The export looks for the file of an opened score first and then for that of a saved one. Each
// row provides just one of them.
test.each([
  ['opened', guestCacheFolder],
  ['saved', documentsFolder],
])('a PDF score that was %s is exported as a copy of its file', async (_, folder) => {
  await putFile(`${folder}/1003-1.pdf`, 'pages');
  // A file of another score already has the export's name. The shared file must have the new
  // content instead.
  await putFile('/device/caches/Pages.pdf', 'another score');
  await store.dispatch(exportToPDF({ id: 1003, title: 'Pages', isPdf: true }));
  await userEvent.click(await screen.findByRole('button', { name: 'Cancel' }));
  expect(getArguments('Share.open')).toMatchObject([
    { url: 'file:///device/caches/Pages.pdf', type: 'application/pdf' },
  ]);
  // The second file shows that the stored score is still there, so it was copied and not moved.
  expect([await readFile('/device/caches/Pages.pdf'), await readFile(`${folder}/1003-1.pdf`)]).toEqual([
    'pages',
    'pages',
  ]);
});

test('exporting a PDF score whose file is missing shows an error and reports no download', async () => {
  await store.dispatch(exportToPDF({ id: 1003, isPdf: true }));
  expect((await screen.findByRole('alertdialog', { name: 'Error' })).textContent).toContain('Download failed');
  await userEvent.click(screen.getByRole('button', { name: 'Ok' }));
  // The missing file raises an error before the download would be reported.
  expect(getReportedTitles()).not.toContain('Score Download');
});

test.each([
  ['mid', exportToMIDI, 'Export MIDI: success'],
  ['mp3', exportToMP3, 'Export MP3: success'],
])(
  'a %s export saves one file after two taps, or shows an error if it fails',
  async (extension, exportScore, successTitle) => {
    await setNextFileResponse(1001);
    // Both calls use the same key, such as "1001.mid". The second finds it among the running
    // exports and stops without a download.
    await Promise.all([store.dispatch(exportScore(score)), store.dispatch(exportScore(score))]);
    expect(getArguments('SaveDocumentModule.saveDocuments')).toEqual([
      [`file:///device/caches/Moonlight_Walk.${extension}`],
    ]);
    expect(getReportedTitles()).toContain(successTitle);

    // The first half has reported a success, so the reports must be empty again before the last
    // check.
    await resetApp();
    await setNextFileResponse(1001, { status: 404 });
    await store.dispatch(exportScore(score));
    expect((await screen.findByRole('alertdialog', { name: 'Error' })).textContent).toContain('Download failed');
    await userEvent.click(screen.getByRole('button', { name: 'Ok' }));
    expect(getReportedTitles()).not.toContain(successTitle);
  },
);

test.each([
  ['MIDI', exportToMIDI],
  ['MP3', exportToMP3],
])('a failed %s export shows one alert and keeps the score open', async (_, exportScore) => {
  // The open score is the exported one, so `goBack` would be called if the export passed its id to
  // the error popup.
  const { goBack } = mockOpenScore(score);
  setConnected(false);
  await store.dispatch(exportScore(score));
  await screen.findByRole('alertdialog', { name: 'No connection' });
  await userEvent.click(screen.getByRole('button', { name: 'Ok' }));

  // The device seems to be online, but the request fails.
  setConnected(true);
  await callTestControl('next', { path: '/v2/score/info', drop: 'before' });
  await store.dispatch(exportScore(score));
  await screen.findByRole('alertdialog', { name: 'Error' });
  await userEvent.click(screen.getByRole('button', { name: 'Close' }));
  // The popup would close the screen only after its alert is gone, so the check of `goBack` has to
  // come later.
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());
  expect(goBack).not.toHaveBeenCalled();
});

test('two exports with the same file name don’t overwrite each other', async () => {
  const ids = [1001, 1002];
  for (const id of ids) await setNextFileResponse(id);
  // Both titles become "Sonata_No_", because digits and dots are dropped. The export that starts
  // second sees that path in use and saves to "Sonata_No_.1002.mp3" instead.
  await Promise.all(ids.map((id) => store.dispatch(exportToMP3({ id, title: `Sonata No. ${id}` }))));
  const paths = getArguments('SaveDocumentModule.saveDocuments').flat() as string[];
  // The paths are sorted by content, because either download may finish first.
  expect((await Promise.all(paths.map(readFile))).sort()).toEqual(['notes of 1001', 'notes of 1002']);
});

test('an MP3 export of a long score can take longer than the basic timeout of 60 s', async () => {
  // Only these two functions are faked, so other timers and the clock keep running normally.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  onTestFinished(() => void vi.useRealTimers());
  const delay_ms = 90_000; // longer than the basic timeout of 60 s
  // The allowed time is 60,000 ms plus 200 ms for each unit of `getDuration`. To outlast this
  // delay of 90,000 ms, the loaded record needs a duration above 150.
  await setNextFileResponse(1001, { body: 'sound', delay_ms });
  const exporting = store.dispatch(exportToMP3(score));
  // The list of rules is empty once the service has used the prepared response. The time may only
  // be advanced after that, when the download is already waiting.
  await vi.waitUntil(async () => !(await callTestControl('next')).body.rules.length);
  await vi.advanceTimersByTimeAsync(delay_ms);
  await exporting;
  expect(getArguments('SaveDocumentModule.saveDocuments')).toHaveLength(1);
});

test('an export that finishes after a sign-out is deleted instead of saved', async () => {
  await signIn(1);
  await setNextFileResponse(1001, { body: 'sound', delay_ms: 100 });
  const exporting = store.dispatch(exportToMP3(score));
  // The sign-out must come after the download has started. The export remembers its user at the
  // start, so an earlier switch would go unnoticed.
  await vi.waitUntil(async () => !(await callTestControl('next')).body.rules.length);
  store.dispatch(switchUser());
  await exporting;
  expect(getArguments('SaveDocumentModule.saveDocuments')).toEqual([]);
  // The download itself succeeds, so the file exists until the export sees the other user and
  // deletes it.
  await expect(readFile('/device/caches/Moonlight_Walk.mp3')).rejects.toThrow();
});

test('sharing a score sends its link, and isn’t reported if the user cancels', async () => {
  // The share dialog only opens if the score is in front when its link arrives.
  mockOpenScore(score);
  const sharing = shareScoreLink(score);
  await userEvent.click(await screen.findByRole('button', { name: 'Copy' }));
  await sharing;
  expect(getArguments('Share.open')).toMatchObject([
    { message: expect.stringMatching(/^Vellora sheet music Moonlight Walk\nhttp/) },
  ]);
  expect(getReportedTitles()).toContain('Share');

  await resetApp();
  mockOpenScore(score);
  const canceledSharing = shareScoreLink(score);
  await userEvent.click(await screen.findByRole('button', { name: 'Cancel' }));
  await canceledSharing;
  expect(getReportedTitles()).not.toContain('Share');

  // The canceled attempt has opened the dialog too, and its call would make the checks below fail.
  clearDeviceCalls();
  // The user either opens another score or moves to another screen. Both happen right after the
  // tap, before the link has loaded.
  for (const leaveScore of [() => mockOpenScore({ id: 1002 }), () => mockCurrentScreen(Screen.comments)]) {
    mockOpenScore(score);
    const abandonedSharing = shareScoreLink(score);
    leaveScore();
    await abandonedSharing;
    expect(getArguments('Share.open'), 'no share dialog if the user has left the score').toEqual([]);
  }
});

test('sharing a score doesn’t close the sheet that says that the session has expired', async () => {
  // The sheet of the score is closed only when a link arrives. As this request fails, the sheet
  // opened meanwhile must stay.
  await callTestControl('next', { path: '/v2/score/share', status: 500 });
  const sharing = shareScoreLink(score);
  openActionSheet(changeActionSheetModalItems(['Your session has expired']));
  await sharing;
  expect(getActionSheetModalStatus(store.getState())).toBe(true);
});
