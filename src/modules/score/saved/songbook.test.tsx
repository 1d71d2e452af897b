/*
 * Tests the songbook in a started app, together with the test service and the device's file
 * system. A typical test prepares the service's next response, dispatches a thunk, and then
 * compares the lists in the store with the files in the documents folder. Both must agree, because
 * a scan of the folder can turn a leftover file into an entry again. Several tests overlap two
 * operations on purpose, so the order in which they delay, start and await calls matters.
 * Responses must be prepared after the score's record was fetched if they are meant for a later
 * request to the same path.
 */
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { NotStoredError } from '@platform';
import { failNextDeviceCalls } from '@platform/deviceHooks';
import { fileSystem, wait } from '@/core';
import { getRecentlyScores } from '@/legacy/commonScores';
import { updateRecentlyEvents } from '@/modules/explore/recentlyViewed';
import { profileThunks } from '@/modules/profile/profileThunks';
import {
  documentsFolder,
  listFiles,
  setNextFileResponse,
  putFile,
  getReportedTitles,
  setConnected,
  mockOpenScore,
  signIn,
  resetApp,
} from '@/modules/startedApp.test.setup';
import { sortScores } from '@/records/scoreSorting';
import { switchUser, getStoreValue, store } from '@/store';
import { NewAlertNotifications, SafeAreaProvider } from '@/ui';
import { callTestControl, getLoggedRequests } from '../../../../service/testClient';
import { performGetScoreInfoRequest } from '../scoreServices';
import { scoreStoreChunk } from '../scoreStoreChunk';
import { openScore } from '../scoreThunks';
import { createOfflineScoreModel } from './offlineScore';
import { openOfflineFile } from './openOfflineFile';
import { songbookService } from './songbookService';
import { isScoreInSongbook, songbookStoreChunk } from './songbookStoreChunk';
import { addIntoSongBook, finishPendingSaves, toggleScoreInSongbook, updateSongBook } from './songbookThunks';

const { setOrderScores, setScores } = songbookStoreChunk.actions;
/**
 * Reads only the list of saved scores. A score that is purchased or still pending doesn't appear
 * here, so an empty result doesn't mean that the songbook has no trace of it.
 */
const getTitles = () => getStoreValue(songbookStoreChunk.props.getScores).map(({ title }) => title);
/**
 * Sends a real request to the test service, which also appears in its request log. Tests that
 * count requests to `/v2/score/info` have to include this one.
 */
const getScore = async (id: number) => (await performGetScoreInfoRequest(id, 'ONLINE')).score;
/** Leaves out the built-in sound, which an opened score copies to the same folder. */
const listSavedFiles = async () => (await listFiles(documentsFolder)).filter((name) => name.endsWith('.vlpz'));

beforeEach(async () => {
  await resetApp();
  store.dispatch(setScores([]));
  store.dispatch(setOrderScores([]));
  // Alerts and toasts must be rendered, because the tests find them by their text and click their
  // buttons.
  render(<NewAlertNotifications />, { wrapper: SafeAreaProvider });
});

test('a score can be saved and, after a confirmation, removed with its file', async () => {
  const score = await getScore(1001);
  const { goBack } = mockOpenScore(score);
  // A file of an older revision is already there. Saving must replace it, so that only the file
  // with the current revision is left.
  await putFile(`${documentsFolder}/1001-900.vlpz`, 'older notes');
  await setNextFileResponse(1001);
  void store.dispatch(toggleScoreInSongbook(score, true));
  expect(await screen.findByText('Score has been saved for offline use')).toBeTruthy();
  await waitFor(() => expect(getTitles()).toEqual(['Moonlight Walk']));
  expect(await listSavedFiles()).toEqual([`1001-${score.revision}.vlpz`]);

  // Not awaited, because the dialog has to be answered while the call is in progress. Cancelling
  // must leave the entry in place, and the next call asks again.
  void store.dispatch(toggleScoreInSongbook(score, true));
  await userEvent.click(await screen.findByRole('button', { name: 'Cancel' }));
  expect(getTitles()).toHaveLength(1);
  void store.dispatch(toggleScoreInSongbook(score, true));
  await screen.findByRole('alertdialog', { name: 'Are you sure you want to delete "Moonlight Walk"?' });
  // `fireEvent` is faster than a simulated user, who might miss the toast: it disappears after three seconds.
  fireEvent.click(screen.getByRole('button', { name: 'Submit' }));
  expect(await screen.findByText('Score was removed from SongBook')).toBeTruthy();
  // The mock has been in place since the start of the test, so this also shows that neither saving
  // nor cancelling closed the score screen.
  expect(goBack).toHaveBeenCalledOnce();

  // The scan would list a file that was left behind, so the empty list confirms that the entry
  // can't come back.
  await store.dispatch(updateSongBook());
  expect([getTitles(), await listSavedFiles()]).toEqual([[], []]);
});

test('a deleted score isn’t saved again when the user opens it from the recently viewed scores', async () => {
  const score = await getScore(1001);
  await setNextFileResponse(1001);
  await store.dispatch(addIntoSongBook(score, false));
  const [entry] = getStoreValue(songbookStoreChunk.props.getScores);
  // The saved entry is recorded here, not the service's record. The recently viewed score
  // therefore still looks like an offline score after its removal.
  store.dispatch(updateRecentlyEvents(entry!));
  await songbookService.removeFromSongBook(entry!, true);

  // A file is available for download again, so a missing file afterwards isn't due to a lack of a
  // response.
  await setNextFileResponse(1001);
  await store.dispatch(openScore(getStoreValue(getRecentlyScores)[0]!));
  expect(await listSavedFiles()).toEqual([]);
});

test('newly saved scores can be sorted by the date on which they were created', async () => {
  // The score that is expected last is saved first. The list is then 1009, 1001, so the result
  // 1001, 1009 can only come from sorting. The creation date is found in the entry's `source`, as
  // entries have no such field of their own.
  for (const id of [1009, 1001]) {
    await setNextFileResponse(id);
    await store.dispatch(addIntoSongBook(await getScore(id), false));
  }
  const scores = getStoreValue(songbookStoreChunk.props.getScores);
  expect(sortScores(scores, 'date_created', 'asc').map(({ id }) => id)).toEqual([1001, 1009]);
});

test('a saved score opens offline with all its details', async () => {
  const score = await getScore(1001);
  mockOpenScore(score);
  await setNextFileResponse(1001);
  await store.dispatch(addIntoSongBook(score, false));
  // Without a connection, the details have to come from the entry. Fields such as `keysig` and
  // `pagesCount` aren't copied to its top level and exist only in its `source`.
  setConnected(false);
  await store.dispatch(openScore(getStoreValue(songbookStoreChunk.props.getScores)[0]!));
  const { artistName, instruments, keysig, pagesCount } = score;
  expect(getStoreValue(scoreStoreChunk.props.getCurrentScore)).toMatchObject({
    artistName,
    instruments,
    keysig,
    pagesCount,
    isOffline: true,
  });
});

// The first case fails at the download. The second one lets the download succeed and then makes
// the device's copy call fail. Either way, an alert must appear instead of the success message,
// and no entry may remain.
test.each([
  ['can’t be downloaded', () => setNextFileResponse(1001, { status: 404 }), 'Failed download file. Please try again.'],
  [
    'can’t be copied',
    async () => (await setNextFileResponse(1001), failNextDeviceCalls('fileSystem.copyFile')),
    'copyFile',
  ],
])('a score whose file %s isn’t saved', async (_, prepare, message) => {
  const score = await getScore(1001);
  mockOpenScore(score);
  await prepare();
  await store.dispatch(addIntoSongBook(score, false));
  expect(await screen.findByText(message)).toBeTruthy();
  expect(screen.queryByText('Score has been saved for offline use')).toBeNull();
  await userEvent.click(screen.getByText('Close'));
  expect(getTitles()).toEqual([]);
});

test('a device file is only listed as saved once the disk has room for it, and an alert says why', async () => {
  // Keeps rejecting until it is restored, so both the retry of the pending save and the user's own
  // save run into the full disk.
  const ensurePersistence = vi.spyOn(fileSystem, 'ensurePersistence').mockRejectedValue(new NotStoredError('full'));
  const score = { id: 77, title: 'My tune', isOffline: true, isDeviceFile: true };
  await putFile(`${documentsFolder}/77.vlpz`, 'notes');
  // The pending entry starts with the title 'scan 1'. The list ends up with 'My tune', so the
  // user's save must update the pending entry even though it fails.
  songbookService.addPendingScore({ ...score, title: 'scan 1' });
  await finishPendingSaves();
  await store.dispatch(addIntoSongBook(score, true));
  expect(await screen.findByRole('alertdialog', { name: /No room left/ })).toBeTruthy();
  await userEvent.click(screen.getByRole('button', { name: 'Ok' }));
  // The file is in the scanned folder, but the scan must not list it while its save is still
  // pending.
  await store.dispatch(updateSongBook());
  expect(getTitles()).toEqual([]);
  ensurePersistence.mockRestore();
  // With room on the disk again, the pending save completes without another action by the user.
  await finishPendingSaves();
  expect(getTitles()).toEqual(['My tune']);
});

describe('an earlier attempt to save a score that is still loading', () => {
  async function saveDuringEarlierAttempt() {
    const score = await getScore(1001);
    songbookService.addPendingScore(score);
    // Set only after `getScore`, which would otherwise use up the delay. The next request to this
    // path is the one from the pending save.
    await callTestControl('next', { path: '/v2/score/info', delay_ms: 300 });
    const earlierSave = finishPendingSaves();
    // The first logged request comes from `getScore`, and the second one shows that the earlier
    // attempt is now waiting for its delayed response. Only then does the second save start, so
    // that it finishes in between.
    await vi.waitFor(async () => expect(await getLoggedRequests('/v2/score/info')).toHaveLength(2));
    await store.dispatch(addIntoSongBook(score, false));
    expect(getTitles()).toEqual(['Moonlight Walk']);
    // The promise is wrapped in an object, because an async function that returns a promise
    // directly waits for it. The caller needs the earlier attempt while it is still running.
    return { score, earlierSave };
  }

  test.each([
    ['files', () => vi.spyOn(fileSystem, 'ensurePersistence').mockRejectedValue(new NotStoredError('full'))],
    ['the list', () => vi.spyOn(songbookService, 'getStorageError').mockReturnValue(new NotStoredError('full'))],
  ])('doesn’t remove the saved score if there is no more room for %s', async (_, fillStorage) => {
    const { score, earlierSave } = await saveDuringEarlierAttempt();
    // Storage fills up after the second save has finished and before the earlier attempt
    // continues. When that attempt fails, its cleanup must not take away the entry and file that
    // now belong to the finished save.
    const storageSpy = fillStorage();
    await earlierSave;
    storageSpy.mockRestore();
    expect(getTitles()).toEqual(['Moonlight Walk']);
    expect(await listSavedFiles()).toContain(`1001-${score.revision}.vlpz`);
  });

  test('doesn’t save the score again if the user has removed it', async () => {
    const { score, earlierSave } = await saveDuringEarlierAttempt();
    // Removes the score from the pending list too, which is how the earlier attempt can tell that
    // its result is no longer wanted.
    await songbookService.removeFromSongBook(score, true);
    await earlierSave;
    await store.dispatch(updateSongBook());
    expect(getTitles()).toEqual([]);
    await waitFor(async () => expect(await listSavedFiles()).toEqual([]));
  });
});

test('a score keeps its file if an earlier attempt to save it, with an older record, ends at the same time', async () => {
  const score = await getScore(1001);
  // The pending record has revision 900 and the user's save has the current one. Saving clears
  // files of other revisions, so two overlapping attempts could delete each other's file.
  songbookService.addPendingScore({ ...score, revision: 900 });
  await setNextFileResponse(1001, { body: 'notes', delay_ms: 100 });
  await Promise.all([finishPendingSaves(), store.dispatch(addIntoSongBook(score, false))]);
  expect(getTitles()).toEqual(['Moonlight Walk']);
  expect(await listSavedFiles()).not.toEqual([]);
});

test('a saved device file keeps its title if the user chooses the file again', async () => {
  const { dispatch } = mockOpenScore(null);
  const path = '/device/downloads/scan 1.vlpz';
  await putFile(path, 'notes');
  await store.dispatch(openOfflineFile(path));
  // Takes the record that was passed to the score screen from the last navigation action. It
  // contains the id that was derived from the path.
  const { score } = dispatch.mock.lastCall![0].payload.params;
  await store.dispatch(addIntoSongBook({ ...score, title: 'My tune' }, true));
  // The same path leads to the same id, which is already in the songbook. No pending entry with
  // the title 'scan 1' is added, so finishing pending saves has nothing that could replace 'My
  // tune'.
  await store.dispatch(openOfflineFile(path));
  await finishPendingSaves();
  expect(getTitles()).toEqual(['My tune']);
});

test('an official score is never saved', async () => {
  await store.dispatch(addIntoSongBook(await getScore(1002), false));
  expect([getTitles(), getReportedTitles()]).toEqual([[], ['Dev: attempt to save official score']]);
});

test('score files without an entry are listed with a number, and with their title once they have been opened', async () => {
  await putFile(`${documentsFolder}/1001-1.vlpz`, 'notes');
  await putFile(`${documentsFolder}/etude.pdf`, 'notes');
  await putFile(`${documentsFolder}/readme.txt`, 'text');
  await store.dispatch(updateSongBook());
  // The second scan must recognize the entries of the first one. There are two score files and two
  // reports, not four, and the text file is ignored.
  await store.dispatch(updateSongBook());
  expect(getTitles()).toEqual(['1001', expect.stringMatching(/^\d+$/)]);
  expect(getReportedTitles()).toEqual(['SongBook: add', 'SongBook: add']);

  const [entry] = getStoreValue(songbookStoreChunk.props.getScores);
  // The entry has little more than its id. Opening it loads the record from the service, and the
  // real title replaces the number.
  await store.dispatch(openScore(entry!));
  await waitFor(() => expect(getTitles()[0]).toBe('Moonlight Walk'));
});

test('purchased scores have a list of their own, where they can be updated and removed', async () => {
  const score = { id: 7, title: 'Bought', isPurchased: true };
  songbookService.addIntoToOrdersSongBook(score);
  // Has the same id as the entry before, so it replaces that entry instead of adding a second one.
  songbookService.addIntoToOrdersSongBook({ ...score, title: 'Renewed' });
  const entries = getStoreValue(songbookStoreChunk.props.getOrderScores);
  expect(entries.map(({ title }) => title)).toEqual(['Renewed']);
  // Without the flag `isPurchased`, a score with the same id is looked up in the other list, where
  // it isn't found.
  expect([getStoreValue(isScoreInSongbook(score)), getStoreValue(isScoreInSongbook({ id: 7 }))]).toEqual([true, false]);
  // The entry has its purchase flag only in `source`. Removal has to look there to choose the
  // right list.
  await songbookService.removeFromSongBook(entries[0]!);
  expect(getStoreValue(songbookStoreChunk.props.getOrderScores)).toEqual([]);
});

test('a purchased score is only saved in the list of purchased scores, even after a scan of the files', async () => {
  const score = await getScore(1013);
  await setNextFileResponse(1013);
  await store.dispatch(addIntoSongBook(score, false));
  // The downloaded file is now in the scanned folder. The scan must take the purchased list into
  // account, or the score would appear in both lists.
  await store.dispatch(updateSongBook());
  const [entry] = getStoreValue(songbookStoreChunk.props.getOrderScores);
  expect([getStoreValue(isScoreInSongbook(entry!)), getTitles()]).toEqual([true, []]);
});

test('two users of a device have separate lists of saved scores, and a file is only deleted once neither has the score', async () => {
  const score = await getScore(1001);
  mockOpenScore(score);
  await setNextFileResponse(1001);
  await store.dispatch(addIntoSongBook(score, false));

  store.dispatch(switchUser(7));
  expect(getTitles(), 'a guest’s scores move to the account that they sign in to').toEqual(['Moonlight Walk']);
  store.dispatch(switchUser());
  await store.dispatch(updateSongBook());
  expect(getTitles(), 'the next guest has no scores').toEqual([]);

  await store.dispatch(addIntoSongBook(score, false));
  // Asks for the file to be deleted too, but the account with the id 7 still has the score. The
  // file is shared, so only the guest's entry goes.
  await songbookService.removeFromSongBook(score, true);
  expect(await listSavedFiles()).toHaveLength(1);
  store.dispatch(switchUser(7));
  expect(getTitles()).toEqual(['Moonlight Walk']);
  // Now no other user has the score, so the same call deletes the file as well.
  await songbookService.removeFromSongBook(score, true);
  expect(await listSavedFiles()).toEqual([]);
  store.dispatch(switchUser());
});

test('a removed score isn’t saved again by an interrupted save that a guest has brought to the account', async () => {
  const score = await getScore(1001);
  store.dispatch(switchUser(7));
  songbookService.addIntoSongBook(score);
  store.dispatch(switchUser());
  // The guest's pending entry moves to the account at the next switch, so the account then has the
  // score in both the saved and the pending list. Removal has to clear both, or
  // `finishPendingSaves` would bring the score back.
  songbookService.addPendingScore(score);
  store.dispatch(switchUser(7));
  await songbookService.removeFromSongBook(score, true);
  await finishPendingSaves();
  expect(getTitles()).toEqual([]);
});

test('removing a score doesn’t close another screen that the user has opened meanwhile', async () => {
  const score = await getScore(1001);
  mockOpenScore(score);
  songbookService.addIntoSongBook(score);
  void store.dispatch(toggleScoreInSongbook(score, true));
  fireEvent.click(await screen.findByRole('button', { name: 'Submit' }));
  // Replaces the screen right after the confirmation, while the removal is still running. Going
  // back now would close the wrong screen.
  const { goBack } = mockOpenScore(null);
  expect(await screen.findByText('Score was removed from SongBook')).toBeTruthy();
  expect(goBack).not.toHaveBeenCalled();
});

describe('a score that is still being saved', () => {
  const [annaId, doraId] = [1, 5];

  /** Lets Anna save a score while the response to `slowPath` is delayed. */
  async function startSaving(slowPath: string) {
    await signIn(annaId);
    const score = await getScore(1001);
    mockOpenScore(score);
    // Delays only the next matching request, so the user can change while the save is waiting for
    // it.
    await callTestControl('next', { path: slowPath, delay_ms: 200 });
    const saving = store.dispatch(addIntoSongBook(score, false, true));
    await vi.waitFor(async () => expect(await getLoggedRequests(slowPath)).not.toEqual([]));
    return { saving };
  }

  test.each(['/v2/score/info', '/files/scores/1001-*'])(
    'is saved for its owner, not for the next user, if the owner signs out and %s responds late',
    async (slowPath) => {
      const { saving } = await startSaving(slowPath);
      await signIn(doraId);
      // Requests of a user who has signed out never settle.
      await Promise.race([saving, wait(400)]);
      // Runs as the next user. The scan must not give them a file that belongs to the owner's
      // unfinished save.
      await store.dispatch(updateSongBook());
      expect(getTitles()).toEqual([]);
      expect(screen.queryAllByText(/saved for offline use|Aborted|Error/)).toEqual([]);

      // The pending entry stayed in the owner's list, so the save can be completed once they are
      // back.
      await signIn(annaId);
      await finishPendingSaves();
      expect(getTitles()).toEqual(['Moonlight Walk']);
      expect(await listSavedFiles()).toContainEqual(expect.stringMatching(/^1001-/));
    },
  );

  // The rounds build on each other, because the entry has to survive one response to be tried with
  // the next. The 404 comes last, since it is the answer that empties the list.
  test('stays pending if the service is down or a proxy blocks it, but not if it doesn’t have the score', async () => {
    const score = await getScore(1001);
    songbookService.addPendingScore(score);
    const entries = getStoreValue(songbookStoreChunk.props.getArrivingScores);
    for (const [response, pendingEntries] of [
      [{ status: 503 }, entries],
      [{ status: 403, body: '<h1>Blocked</h1>' }, entries],
      [{ status: 403, body: '{"error":"Forbidden","message":"Blocked"}' }, entries],
      [{ status: 404 }, []],
    ] as const) {
      await callTestControl('next', { path: '/v2/score/info', ...response });
      await finishPendingSaves();
      expect(getStoreValue(songbookStoreChunk.props.getArrivingScores)).toEqual(pendingEntries);
    }
  });

  test('leaves no file behind if its owner deletes their account', async () => {
    await startSaving('/files/scores/1001-*');
    // The account is deleted while the file is still on its way. The file may arrive afterwards,
    // when no list has the score, and must then be cleaned up.
    await store.dispatch(profileThunks.remove());
    await waitFor(async () => expect(await listSavedFiles()).not.toContainEqual(expect.stringMatching(/^1001-/)));
  });
});

test.each([
  ['/v2/score/info', 'fails', []],
  ['/files/scores/1001-*', 'continues', ['Moonlight Walk']],
])(
  'a save whose request to %s is cut off stays pending if the page is closing, and %s if the page stays open',
  async (path, _, savedTitles) => {
    const pageWindow = render(<></>).container.ownerDocument.defaultView!;
    const getArrivingIds = () => getStoreValue(songbookStoreChunk.props.getArrivingScores).map(({ id }) => id);
    const score = await getScore(1001);
    mockOpenScore(score);
    await callTestControl('next', { path, drop: 'before' });
    // Sent before the save starts, so that the lost connection looks like a result of the closing
    // page.
    pageWindow.dispatchEvent(new Event('pagehide'));
    void store.dispatch(addIntoSongBook(score, false));
    // Waits until the service has no prepared rules left, which shows that the request was really
    // cut off.
    await vi.waitFor(async () => expect((await callTestControl('next')).body.rules).toEqual([]));
    // Gives the app time to react, as an alert that appears too late would otherwise go unnoticed.
    await wait(50);
    expect([getArrivingIds(), screen.queryByRole('alertdialog')]).toEqual([[1001], null]);

    pageWindow.dispatchEvent(new Event('pageshow'));
    // Only the case without saved titles ends with an alert. In the other case, the download goes
    // on by itself and the score gets listed.
    if (!savedTitles.length) await userEvent.click(await screen.findByText('Close'));
    await vi.waitFor(() => expect(getArrivingIds()).toEqual([]));
    expect(getTitles()).toEqual(savedTitles);
  },
);

test('an interrupted save of a device file is dropped if the file is missing, without a request to the service', async () => {
  const getPendingScores = () => getStoreValue(songbookStoreChunk.props.getArrivingScores);
  // The service has another score with the id 1001. Asking it about this device file would find
  // that score, so no request may be sent.
  songbookService.addPendingScore({ id: 1001, title: 'My own', isOffline: true, isDeviceFile: true });
  // Rejects only once. The first attempt fails because of the disk and keeps the entry, while the
  // second one finds that the file is missing and drops it.
  vi.spyOn(fileSystem, 'ensurePersistence').mockRejectedValueOnce(new NotStoredError('full'));
  await finishPendingSaves();
  expect(getPendingScores(), 'the file may still be there if the disk is too full to be read').toHaveLength(1);
  await finishPendingSaves();
  expect([getTitles(), getPendingScores()]).toEqual([[], []]);
  expect(await getLoggedRequests('/v2/score/info')).toEqual([]);
});

test('deleting an account doesn’t affect another user who signs in meanwhile', async () => {
  const [annaId, doraId] = [1, 5];
  await signIn(doraId);
  store.dispatch(setScores([createOfflineScoreModel({ id: 1002, title: 'Dora’s' })]));
  await signIn(annaId);
  const removeFiles = vi.spyOn(songbookService, 'removeAllFiles');
  // Switches the user in the middle of the deletion, while the thunk is waiting for the files to
  // be removed. Whatever it clears afterwards must not be the list of the user who is now signed
  // in.
  removeFiles.mockImplementationOnce(async () => {
    await Promise.resolve();
    store.dispatch(switchUser(doraId));
  });
  await store.dispatch(profileThunks.remove());
  expect(getTitles()).toEqual(['Dora’s']);
});

test('a score file without an entry isn’t added to the list if the device has several users', async () => {
  await signIn(1);
  // A non-empty list for another user makes the guest one of several users. It is then unclear who
  // owns a file without an entry, so the scan leaves it out.
  store.dispatch(setScores([createOfflineScoreModel({ id: 1002, title: 'Anna’s' })]));
  store.dispatch(switchUser());
  await putFile(`${documentsFolder}/1001-1.vlpz`, 'notes');
  await store.dispatch(updateSongBook());
  expect(getTitles()).toEqual([]);
});
