/*
 * Checks which files survive a cleanup, a sign-out and the deletion of an account. The tests use
 * the started app with its file system and the test service, and look at the folders afterwards.
 * Cached scores have a folder for each user, while saved scores and the HQ sound lie elsewhere.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { followOtherTab, sessionThunks } from '@/modules/auth/sessionThunks';
import { profileThunks } from '@/modules/profile/profileThunks';
import { downloadScoreFile, getExistingScoreUrl } from '@/modules/score/scoreFiles';
import { hqSoundfontPath } from '@/modules/score/soundfontThunks';
import {
  cacheRoot,
  documentsFolder,
  listFiles,
  setNextFileResponse,
  putFile,
  signIn,
  resetApp,
} from '@/modules/startedApp.test.setup';
import { globalStorage, store } from '@/store';
import { revision } from '../../service/api/objects';
import { callTestControl } from '../../service/testClient';
import { deleteOldCacheFiles } from './temporaryFiles';
import './wiring';

beforeEach(resetApp);
afterEach(() => void vi.useRealTimers());

test('cached files are deleted after a month without use, but saved scores and the HQ sound stay', async () => {
  // Only the date is faked, so that timers and requests still run. Months count from 0, so this is
  // March 1.
  vi.useFakeTimers({ toFake: ['Date'], now: new Date(2026, 2, 1) });
  await signIn(1);
  const savedPath = `${documentsFolder}/1004-1.vlpz`;
  for (const path of ['/device/caches/Etude.pdf', '/device/caches/picked/1/Etude.vlpz', hqSoundfontPath, savedPath])
    await putFile(path, 'notes');
  for (const id of [1001, 1002, 1006]) {
    await setNextFileResponse(id);
    await downloadScoreFile({ id }, 'ONLINE');
  }

  // Nineteen days later, nothing is a month old. Downloading 1001 again and looking up the URL of
  // 1002 both count as use, but 1006 isn't touched.
  vi.setSystemTime(new Date(2026, 2, 20));
  await signIn(1);
  await downloadScoreFile({ id: 1001 }, 'ONLINE');
  await getExistingScoreUrl(1002);
  await deleteOldCacheFiles();
  expect(await listFiles(`${cacheRoot}/1`)).toHaveLength(3);

  // On April 10, files last used on March 1 are 40 days old and exceed the limit of 30. Scores
  // 1001 and 1002 were used 21 days ago, so they stay.
  vi.setSystemTime(new Date(2026, 3, 10));
  await deleteOldCacheFiles();
  expect(await listFiles(`${cacheRoot}/1`)).toEqual([`1001-${revision}.vlpz`, `1002-${revision}.vlpz`]);
  // The exported file is gone, and so is the folder of the picked one.
  expect(await listFiles('/device/caches')).toEqual(['soundfonts']);
  expect([await listFiles('/device/caches/soundfonts'), await listFiles(documentsFolder)]).toEqual([
    ['hqsf.sf2'],
    ['1004-1.vlpz'],
  ]);
});

test('a sign-out deletes the user’s recordings, but a change of user in another tab doesn’t', async () => {
  const caches = '/device/caches';
  await signIn(1);
  await putFile(`${caches}/anna.wav`, 'take');
  await store.dispatch(sessionThunks.logout());
  // Polls, because the files may be deleted a little later than the sign-out ends.
  await vi.waitFor(async () => expect(await listFiles(caches)).not.toContain('anna.wav'));

  await signIn(1);
  // Imitates another tab, which changes the user in the storage that all tabs share.
  globalStorage.set('currentUserId', 2);
  await putFile(`${caches}/ben.wav`, 'take');
  followOtherTab();
  // Gives a wrong deletion time to happen. Without this pause, the check could pass too early.
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(await listFiles(caches)).toContain('ben.wav');
});

test('deleting an account removes its cached scores, even pending downloads, but not those of other users', async () => {
  // User 1 comes last, and is therefore the one who is signed in when the account is deleted.
  for (const id of [2, 1]) {
    await signIn(id);
    await setNextFileResponse(1001);
    await downloadScoreFile({ id: 1001 }, 'ONLINE');
  }
  await setNextFileResponse(1002, { body: 'notes', delay_ms: 300 });
  const pendingDownload = downloadScoreFile({ id: 1002 }, 'ONLINE');
  // The service drops a rule once it's used. An empty list means that the request has arrived and
  // its delayed response is still pending.
  await vi.waitUntil(async () => !(await callTestControl('next')).body.rules.length);
  await store.dispatch(profileThunks.remove());
  // Only after this could a late file have been written to the deleted user's folder.
  await pendingDownload;
  // The folder of user 1 remains, but is empty.
  expect(await listFiles(cacheRoot)).toEqual(['1', '2']);
  expect([await listFiles(`${cacheRoot}/1`), await listFiles(`${cacheRoot}/2`)]).toEqual([
    [],
    [`1001-${revision}.vlpz`],
  ]);
});
