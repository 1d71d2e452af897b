/*
 * Opens scores through the `openScore` thunk and checks what the user ends up with: the record in
 * the store, the local file, and any alert, toast or step back. `mockOpenScore` sets the score in
 * front and returns spies, while `callTestControl` and `setNextFileResponse` prepare how the test
 * service answers. Such an answer applies to a coming request, so it has to be prepared before the
 * `open` that should meet it. Later tests cover cached files per user, saved scores without a
 * connection, deep links, and files picked on the device.
 */
import { render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { NotStoredError } from '@platform';
import { clearDeviceCalls, failNextDeviceCalls, getDeviceCalls } from '@platform/deviceHooks';
import { fileSystem } from '@/core';
import {
  cacheRoot,
  guestCacheFolder,
  documentsFolder,
  listFiles,
  setNextFileResponse,
  putFile,
  setConnected,
  mockOpenScore,
  signIn,
  resetApp,
} from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { NewAlertNotifications, SafeAreaProvider } from '@/ui';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import { handleOpenDeepLinkURL } from './deepLinkThunks';
import { createOfflineScoreModel } from './saved/offlineScore';
import { openOfflineFile } from './saved/openOfflineFile';
import { songbookStoreChunk } from './saved/songbookStoreChunk';
import { prepareCache } from './scoreFiles';
import type { ScoreRecord } from './scoreRecord';
import { scoreStoreChunk } from './scoreStoreChunk';
import { getLocalFileUrl, openScore } from './scoreThunks';

beforeEach(resetApp);

const getCurrentScore = () => getStoreValue(scoreStoreChunk.props.getCurrentScore);
/**
 * An empty result proves that a score was opened without asking the service for its record.
 */
const getInfoRequests = () => getLoggedRequests('/v2/score/info');
/**
 * Returns the thunk's promise. Most tests await it, but some hold on to it in order to act while
 * the score is still loading.
 */
const open = (score: ScoreRecord) => store.dispatch(openScore(score));

test('opening a score loads its record and its file', async () => {
  mockOpenScore({ id: 1001 });
  await setNextFileResponse(1001);
  await open({ id: 1001 });
  expect(getCurrentScore()).toMatchObject({ id: 1001, title: 'Moonlight Walk' });
  // Nobody has signed in here, so the file lands in the guests' cache folder. Its name is the
  // score id, a dash and more digits.
  expect(await getLocalFileUrl({ id: 1001 })).toMatch(/\/Cached\/guests\/1001-\d+\.vlpz$/);
});

describe('opening a score', () => {
  const downloadFailedAlert = ['Error', 'Failed download file. Please try again.', 'Close'];
  const blockedMessage = 'The copyright holder for this score has not made it available in your country';

  // Each row has a function that causes the failure, and the title, message and button of the
  // expected alert. They are functions so that the failure is prepared inside the test, after
  // `resetApp`, and not while the table is built.
  test.each([
    ['its file is missing', () => setNextFileResponse(1001, { status: 404 }), downloadFailedAlert],
    ['the download breaks off', () => setNextFileResponse(1001, { body: 'notes', drop: 2 }), downloadFailedAlert],
    [
      'the device is full',
      async () => (await setNextFileResponse(1001), failNextDeviceCalls('fileSystem.downloadFile')),
      downloadFailedAlert,
    ],
    [
      'the network fails',
      () => callTestControl('next', { path: '/v2/score/info', drop: 'before' }),
      ['Error', 'Network request failed', 'Close'],
    ],
    [
      'the reply contains no files',
      () => callTestControl('next', { path: '/v2/score/info', body: '{}' }),
      ['Error', 'global.error_parse_response', 'Close'],
    ],
    [
      'the service has an error',
      () => callTestControl('next', { path: '/v2/score/info', status: 500, code: 'global.bad_luck' }),
      ['Oops!', /please try refreshing\s+status: 500\s+code: global.bad_luck/, 'Go back'],
    ],
    [
      'the score is blocked in the user’s country',
      () => callTestControl('next', { path: '/v2/score/info', status: 403, code: 'score.country_blocked' }),
      [blockedMessage, '', 'Ok'],
    ],
  ])('shows an alert and then goes back if %s', async (_, prepare, [title, message, button]) => {
    const { goBack } = mockOpenScore({ id: 1001 });
    await prepare();
    await open({ id: 1001 });
    const alert = await screen.findByRole('alertdialog', { name: title });
    // The blocked score has its whole text in the title, so its empty message is skipped. The
    // message for status 500 is a pattern because whitespace separates its parts.
    if (message) expect(alert.textContent).toMatch(message);
    // The screen has to stay until the user closes the alert. Going back earlier would take them
    // away before they have read the reason.
    expect(goBack).not.toHaveBeenCalled();
    await userEvent.click(screen.getByRole('button', { name: button }));
    await waitFor(() => expect(goBack).toHaveBeenCalledOnce());
  });

  test.each([
    [404, 'global.not_found', 'not found'],
    [400, 'global.too_many_requests', 'Please try again later'],
  ])('shows a toast and goes back after a %d with the code %s', async (status, code, text) => {
    const { goBack } = mockOpenScore({ id: 1001 });
    // The toast is looked up as rendered text, so the component that shows notifications has to be
    // mounted. Unlike the alerts above, a toast has no button to wait for, and the app goes back
    // by itself.
    render(<NewAlertNotifications />, { wrapper: SafeAreaProvider });
    await callTestControl('next', { path: '/v2/score/info', status, code });
    await open({ id: 1001 });
    expect(await screen.findByText(text)).toBeTruthy();
    expect(goBack).toHaveBeenCalledOnce();
  });

  test('doesn’t go back after the alert if another score is open by then', async () => {
    mockOpenScore({ id: 1001 });
    await setNextFileResponse(1001, { status: 404 });
    await open({ id: 1001 });
    const closeButton = await screen.findByRole('button', { name: 'Close' });
    // Puts another score in front while the alert about 1001 is still open. The new `goBack` spy
    // belongs to 1002, which a late step back would wrongly close.
    const { goBack } = mockOpenScore({ id: 1002 });
    await userEvent.click(closeButton);
    // Waits until the alert is gone. Otherwise the check below could pass just because the
    // button's handler hadn't run yet.
    await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());
    expect(goBack).not.toHaveBeenCalled();
  });
});

test('a score that the user leaves while it is loading shows no error and doesn’t replace the next score', async () => {
  mockOpenScore({ id: 1001 });
  // `where` limits the delay to the request for 1001. The 10 ms leave time to switch scores before
  // the reply arrives.
  await callTestControl('next', { path: '/v2/score/info', where: { id: 1001 }, delay_ms: 10 });
  await setNextFileResponse(1001, { status: 404 });
  // Not awaited, so that the next line replaces the score in front while 1001 is still loading.
  const opening = open({ id: 1001 });
  mockOpenScore({ id: 1002, title: 'Another' });
  await opening;
  // `toEqual` compares the whole record, so even a single extra field merged in from 1001 would
  // fail the test.
  expect(getCurrentScore()).toEqual({ id: 1002, title: 'Another' });
  expect(screen.queryByRole('alertdialog')).toBeNull();
});

test('reopening a score while its first download fails starts a new download and shows no error', async () => {
  mockOpenScore({ id: 1001 });
  // Prepares two answers for the same file: the first breaks off after a delay, and the second is
  // complete. The delay keeps the first download running when the second `open` starts.
  await setNextFileResponse(1001, { body: 'notes', drop: 2, delay_ms: 200 });
  await setNextFileResponse(1001);
  clearDeviceCalls();
  await Promise.all([open({ id: 1001 }), open({ id: 1001 })]);
  expect(await getLocalFileUrl({ id: 1001 })).toBeTruthy();
  // Looks at the recorded device calls and not at the screen, so an alert that was shown and has
  // disappeared again would count too.
  expect(getDeviceCalls().filter(({ api }) => api === 'BaseAlert.alertWithArgs')).toEqual([]);
});

test('a cached score only opens offline for the user who opened it, or for everyone if a guest opened it', async () => {
  const openAndCheckFile = async (id: number) => {
    await open({ id });
    return !!(await getLocalFileUrl({ id }));
  };
  // A guest opens 1001, then user 1 opens 1006. These are the two cached files that user 2 tries
  // to open below.
  await setNextFileResponse(1001);
  await openAndCheckFile(1001);
  await signIn(1);
  await callTestControl('next', { path: '/files/scores/*', body: 'notes for anna' });
  expect(await openAndCheckFile(1006)).toBe(true);

  await signIn(2);
  // Drops two info requests, one for each of the two opens below, so only a cached file can make
  // them succeed.
  await callTestControl('next', { path: '/v2/score/info', drop: 'before', times: 2 });
  // User 2 gets 1001, which a guest cached, but not 1006, which belongs to user 1.
  expect([await openAndCheckFile(1001), await openAndCheckFile(1006)]).toEqual([true, false]);
  // Back as user 1, 1006 still opens without the service, so switching users has hidden the file
  // but not deleted it.
  await signIn(1);
  await callTestControl('next', { path: '/v2/score/info', drop: 'before' });
  expect(await openAndCheckFile(1006)).toBe(true);
});

test('cached files from earlier versions, which all users shared, are deleted and never opened', async () => {
  // A file directly in the cache root has the old, shared layout. The one in the guests' folder
  // has the current layout and has to survive.
  await putFile(`${cacheRoot}/1006-1.vlpz`, 'notes for anna');
  await putFile(`${guestCacheFolder}/1001-1.vlpz`, 'notes of 1001');
  // Checked before `prepareCache` runs, while the old file still exists. This shows that the
  // lookup itself ignores it, and doesn't depend on the cleanup.
  expect(await getLocalFileUrl({ id: 1006 })).toBeNull();
  await prepareCache();
  expect([await listFiles(cacheRoot), await listFiles(guestCacheFolder)]).toEqual([['guests'], ['1001-1.vlpz']]);
});

test('a saved score opens offline, and updates its record when the device is online', async () => {
  const savedScore = createOfflineScoreModel({ id: 1001, title: 'Old title', authorName: 'ben' });
  await putFile(`${documentsFolder}/1001-1.vlpz`, 'notes');
  mockOpenScore(savedScore);
  setConnected(false);
  await open(savedScore);
  expect(await getInfoRequests()).toEqual([]);
  expect(getCurrentScore()).toMatchObject({ title: 'Old title', authorName: 'ben', isOffline: true });
  expect(await getLocalFileUrl(savedScore)).toBe(`${documentsFolder}/1001-1.vlpz`);

  setConnected(true);
  await open(savedScore);
  // The title now comes from the service, but `isOffline` has to stay true, or the score would no
  // longer count as saved. `waitFor` allows the update to arrive after `open` has resolved.
  await waitFor(() => expect(getCurrentScore()).toMatchObject({ title: 'Moonlight Walk', isOffline: true }));
  expect(screen.queryByRole('alertdialog')).toBeNull();
});

test.each([
  ['without a network', { drop: 'before' }],
  ['during an outage', { status: 503 }],
  ['while the service doesn’t respond', { delay_ms: 14_000 }],
])('a link to a saved score opens the saved file %s', async (_, fault) => {
  // The saved record is only in the songbook. The score opened below has just an id, as from a
  // link, so the app has to find the saved one by that id.
  store.dispatch(
    songbookStoreChunk.actions.setScores([createOfflineScoreModel({ id: 1001, title: 'Moonlight Walk' })]),
  );
  await putFile(`${documentsFolder}/1001-1.vlpz`, 'notes');
  mockOpenScore({ id: 1001 });
  await callTestControl('next', { path: '/v2/score/info', ...fault });
  await open({ id: 1001 });
  expect(await getLocalFileUrl({ id: 1001 })).toBe(`${documentsFolder}/1001-1.vlpz`);
  expect(getCurrentScore()).toMatchObject({ title: 'Moonlight Walk' });
  expect(screen.queryByRole('alertdialog')).toBeNull();
});

test('a saved score whose file is missing shows an error offline, and is downloaded again online', async () => {
  const savedScore = createOfflineScoreModel({ id: 1001, title: 'Moonlight Walk' });
  const { goBack } = mockOpenScore(savedScore);
  setConnected(false);
  await open(savedScore);
  await screen.findByText('Failed download file. Please try again.');
  await userEvent.click(screen.getByText('Close'));
  await waitFor(() => expect(goBack).toHaveBeenCalledOnce());

  setConnected(true);
  await setNextFileResponse(1001);
  await open(savedScore);
  // The new file goes to the documents folder and not to the cache, because the score is a saved
  // one.
  expect(await getLocalFileUrl(savedScore)).toMatch(`${documentsFolder}/1001-`);
});

test('offline, a saved score that can’t be read because the disk is full shows an alert about the disk', async () => {
  const savedScore = createOfflineScoreModel({ id: 1001, title: 'Moonlight Walk' });
  mockOpenScore(savedScore);
  setConnected(false);
  // Rejects every call until `mockRestore`, which the test needs at its end because later tests
  // share the same `fileSystem` object.
  const ensurePersistence = vi.spyOn(fileSystem, 'ensurePersistence').mockRejectedValue(new NotStoredError('full'));
  void open(savedScore);
  expect(await screen.findByRole('alertdialog', { name: /No room left/ })).toBeTruthy();
  await userEvent.click(screen.getByRole('button', { name: 'Ok' }));
  ensurePersistence.mockRestore();
});

test('a link opens the score whose id it contains, and does nothing without an id', () => {
  const { dispatch } = mockOpenScore(null);
  ['vellora://score/1001', 'vellora://score/', 'vellora://score/new'].forEach((link) =>
    store.dispatch(handleOpenDeepLinkURL(link)),
  );
  // Three links but one navigation: `score/` has no id, and `new` isn't a number.
  expect(dispatch).toHaveBeenCalledOnce();
  expect(dispatch.mock.lastCall![0].payload.params).toEqual({ score: { id: 1001 }, isDeepLink: true });
});

test('a score file from the device is copied and opened, without a request to the service', async () => {
  const { dispatch } = mockOpenScore(null);
  await putFile('/device/downloads/song.vlpz', 'notes');
  await store.dispatch(openOfflineFile('/device/downloads/song.pdf'));
  await store.dispatch(openOfflineFile('file:///device/downloads/song.vlpz'));
  expect(dispatch).toHaveBeenCalledOnce();

  // The id is only known from the navigation's parameters. The copy is named after it, without the
  // dash and number that downloaded files have.
  const { score } = dispatch.mock.lastCall![0].payload.params;
  expect(await listFiles(documentsFolder)).toEqual([`${score.id}.vlpz`]);
  await open(score);
  expect(getCurrentScore()).toEqual(score);
  expect(await getInfoRequests()).toEqual([]);

  // The extension is right but no such file exists, so this failure comes from the copying and not
  // from the extension check.
  await store.dispatch(openOfflineFile('/device/downloads/gone.vlpz'));
  expect(await screen.findByRole('alertdialog', { name: 'Error on open file' })).toBeTruthy();
  await userEvent.click(screen.getByRole('button', { name: 'Ok' }));
});
