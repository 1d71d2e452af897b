/*
 * Checks how score files are named, cached, replaced and saved. The tests put files into the cache
 * or documents folder, set the service's next reply, and then look at what the folders hold.
 * Downloads take two steps, as in the app: the score's info record is requested first, then passed
 * on to fetch the file. Logged requests show whether a file was fetched again.
 */
import { beforeEach, describe, expect, test, vi } from 'vitest';
import { NotStoredError } from '@platform';
import { fileSystem, getFileExtension } from '@/core';
import {
  guestCacheFolder,
  documentsFolder,
  listFiles,
  setNextFileResponse,
  putFile,
  readFile,
  resetApp,
} from '@/modules/startedApp.test.setup';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import {
  createOfflineScore,
  downloadScore,
  getExistingScoreUrl,
  getScoreFileName,
  getScoreNameParts,
} from './scoreFiles';
import { performGetScoreInfoRequest } from './scoreServices';

beforeEach(resetApp);

test.each([
  ['1234-55.vlpz', { filePath: '', fileName: '1234-55', fileType: 'vlpz', identifier: '1234', revision: '55' }],
  ['/a/b/1234.pdf', { filePath: '/a/b/', fileName: '1234', fileType: 'pdf', identifier: '1234', revision: undefined }],
  ['12-3-4.vlpz', { filePath: '', fileName: '12-3-4', fileType: 'vlpz', identifier: '12', revision: '3' }],
  ['1234-55.txt', undefined],
  ['temp.vlpzx', undefined],
])('the parts of the file name %s are %o', (name, parts) => expect(getScoreNameParts(name)).toEqual(parts));

test('file names consist of id, revision and type, and extensions are read from paths', () => {
  // Revision 0 is falsy, so it's left out like a missing one: id 1234 with revision 0 gives
  // "1234.vlpz", not "1234-0.vlpz".
  expect([getScoreFileName(1234, 55, 'vlpz'), getScoreFileName(1234, 0, 'vlpz'), getScoreFileName(1234, 55)]).toEqual([
    '1234-55.vlpz',
    '1234.vlpz',
    '1234-55',
  ]);
  expect(['/dir.old/file', '/x/y.tar.gz', undefined].map(getFileExtension)).toEqual(['', 'gz', '']);
});

describe('a score from the service', () => {
  const downloadById = async (id: number) => downloadScore(await performGetScoreInfoRequest(id, 'ONLINE'));
  const countDownloads = async () => (await getLoggedRequests('/files/*')).length;

  test('is downloaded once per revision, and its old revision is deleted', async () => {
    await putFile(`${guestCacheFolder}/1001-900.vlpz`, 'old notes');
    await setNextFileResponse(1001);
    const path = await downloadById(1001);
    expect(await getExistingScoreUrl(1001)).toBe(path);
    // This second call is the one that deletes 1001-900. The first found no cached file of the
    // current revision, so it returned after its download without deleting others.
    expect(await downloadById(1001)).toBe(path);
    expect(await countDownloads()).toBe(1);
    expect((await listFiles(guestCacheFolder)).map((name) => `${guestCacheFolder}/${name}`)).toEqual([path]);
    expect(await readFile(path)).toBe('notes of 1001');
  });

  test('is downloaded as a PDF if it is one', async () => {
    await setNextFileResponse(1003);
    expect(await downloadById(1003)).toMatch(/1003-\d+\.pdf$/);
  });

  test('is only downloaded once for simultaneous requests', async () => {
    // The delay makes the two downloads overlap. `downloadScore` only looks for files that are
    // already in the cache, so the single request depends on `downloadFile2` sharing a running
    // download.
    await setNextFileResponse(1001, { body: 'notes', delay_ms: 20 });
    const [firstPath, secondPath] = await Promise.all([downloadById(1001), downloadById(1001)]);
    expect(firstPath).toBe(secondPath);
    expect(await countDownloads()).toBe(1);
  });

  test.each([
    ['missing', { status: 404 }],
    ['cut off', { body: 'notes', drop: 3 }],
    ['lost', { drop: 'before' }],
  ])('only keeps its old revision if the new file is %s', async (_, response) => {
    // `downloadScore` never takes revision 0 for the current one, so it has to try the download
    // here.
    await putFile(`${guestCacheFolder}/1001-0.vlpz`, 'old notes');
    await setNextFileResponse(1001, response);
    await expect(downloadById(1001)).rejects.toThrow('downloadFile2');
    expect(await listFiles(guestCacheFolder)).toEqual(['1001-0.vlpz']);
  });
});

test('saving a score only keeps the file of its newest revision, and leaves other scores alone', async () => {
  await putFile(`${documentsFolder}/1001-901.vlpz`, 'old notes');
  // Written last, so it's the newest by modification time and is found before 901, although its
  // number is lower.
  await putFile(`${documentsFolder}/1001-900.vlpz`, 'newer notes');
  // This name starts with 1001 too, but ids are compared as whole numbers, so the file must stay.
  await putFile(`${documentsFolder}/10011-1.vlpz`, 'another score');
  expect(await getExistingScoreUrl(1001, true)).toBe(`${documentsFolder}/1001-900.vlpz`);

  await setNextFileResponse(1001);
  const { score } = await performGetScoreInfoRequest(1001, 'ONLINE');
  vi.spyOn(fileSystem, 'ensurePersistence').mockRejectedValueOnce(new NotStoredError('full'));
  await expect(createOfflineScore(score)).rejects.toThrow(NotStoredError);
  // The three files from above plus the new copy, which was already written when
  // `ensurePersistence` failed.
  expect(await listFiles(documentsFolder), 'old files are kept until the new one is stored').toHaveLength(4);
  expect(await createOfflineScore(score)).toMatchObject({
    id: 1001,
    title: 'Moonlight Walk',
    isOffline: true,
    source: score,
  });
  expect(await listFiles(documentsFolder)).toEqual([`1001-${score.revision}.vlpz`, '10011-1.vlpz']);
});

test.each([
  [{ urls: undefined }, 'noUrlsInResponse'],
  [{ urls: { pdf: 'x' } }, 'noVlpzOrVlpZeInResponse'],
  [{ urls: { vlpz: 'x' } }, 'isScoreSourceItemValid'],
])('an incomplete score record is rejected: %j', async (reply, cause) => {
  // `JSON.stringify` leaves out undefined values, so the first case sends just {"id":7}.
  await callTestControl('next', { path: '/v2/score/info', body: JSON.stringify({ id: 7, ...reply }) });
  await expect(performGetScoreInfoRequest(7, 'ONLINE')).rejects.toMatchObject({
    message: 'global.error_parse_response',
    cause,
  });
});
