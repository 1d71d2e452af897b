/*
 * Checks file operations, path rules, unpacking, injected failures and downloads of the device's
 * file system. The tests share one file system, so a download test that succeeds deletes its
 * target, which a later test expects to be absent. Downloads use a real HTTP server on this
 * machine, whose answers depend on the requested path and partly on the app state. It runs in the
 * same process as the client, so it can read that state directly and can also block the client's
 * timers.
 */
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { strToU8, zipSync } from 'fflate';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { failNextDeviceCalls } from '../deviceHooks';
import { AppState, setAppState } from '../reactNative/appState';
import { fileTestControls, fileSystem } from './fileSystem';

const { documentDirectory, temporaryDirectory } = fileSystem.paths;

test('files can be written, replaced, copied, moved and deleted', async () => {
  const [firstPath, secondPath] = [`${documentDirectory}/scores/a%20b.txt`, `${documentDirectory}/b.txt`];
  await fileSystem.writeFile(`file://${firstPath}`, 'Dvořák', 'utf8');
  await fileSystem.writeFile(firstPath, 'Brahms', 'utf8');
  await fileSystem.writeFile(secondPath, 'old', 'utf8');
  expect(await fileSystem.readFile(firstPath, 'base64')).toBe(btoa('Brahms'));
  expect(await fileSystem.hash(firstPath, 'sha1')).toBe('0e4dd9bb32bdd2c524a9f7d623a62e134768f12b');

  await fileSystem.copyFile(firstPath, secondPath);
  expect(await fileSystem.readFile(secondPath)).toBe('Brahms');
  // The target already exists and is replaced, so the folder listed below still has a single
  // entry, with the 6 bytes of "Brahms".
  await fileSystem.moveFile(secondPath, firstPath);
  expect(await fileSystem.exists(secondPath)).toBe(false);
  expect(await fileSystem.readDirectory(`${documentDirectory}/scores`)).toMatchObject([
    { name: 'a%20b.txt', path: firstPath, size: 6 },
  ]);

  await fileSystem.delete(`${documentDirectory}/scores`);
  expect(await fileSystem.exists(firstPath)).toBe(false);
  await expect(fileSystem.readDirectory(`${documentDirectory}/scores`)).rejects.toThrow();
  await expect(fileSystem.delete(firstPath)).rejects.toThrow();
});

test.each(['/device/documents/../caches/x', '/device/./x', 'file:///device/..', ''])(
  'the path "%s" is rejected',
  async (path) => {
    await expect(fileSystem.writeFile(path, 'x')).rejects.toThrow('no path');
    expect(await fileSystem.exists(path)).toBe(false);
  },
);

test('clearing the temporary folder keeps the folder itself', async () => {
  await fileSystem.writeFile(`${temporaryDirectory}/deep/x`, 'x');
  await fileTestControls.clearTemp();
  // Reading a missing folder rejects, so an empty list proves that the folder is still there.
  expect(await fileSystem.readDirectory(temporaryDirectory)).toEqual([]);
});

test.each(['../escape.txt', 'a/../../escape.txt', '/escape.txt', '..\\escape.txt'])(
  'an archive with the entry "%s" is rejected, and nothing is unpacked',
  async (entryName) => {
    // The harmless entry comes first, so the check at the end also shows that it wasn't left
    // behind.
    const archive = zipSync({ 'good.txt': strToU8('good'), [entryName]: strToU8('bad') });
    await fileSystem.writeFile(`${temporaryDirectory}/bad.zip`, new Uint8Array(archive));
    await expect(fileSystem.unzipFile(`${temporaryDirectory}/bad.zip`, `${documentDirectory}/bad`)).rejects.toThrow(
      'refused',
    );
    expect(await fileSystem.exists(`${documentDirectory}/bad`)).toBe(false);
  },
);

test('if unpacking fails halfway, no folder is left', async () => {
  // Here `page` is a file, but the second entry needs a folder of that name, so the two can't both
  // be unpacked.
  const archive = zipSync({ page: strToU8('a file'), 'page/1.txt': strToU8('in a folder of its name') });
  await fileSystem.writeFile(`${temporaryDirectory}/odd.zip`, new Uint8Array(archive));
  await expect(fileSystem.unzipFile(`${temporaryDirectory}/odd.zip`, `${documentDirectory}/odd`)).rejects.toThrow();
  expect(await fileSystem.exists(`${documentDirectory}/odd`)).toBe(false);
});

test('an archive whose entries are too big in total is rejected, and nothing is unpacked', async () => {
  // Each entry really holds one byte, but the loop below makes it claim 150 MiB, so the two claim
  // 300 MiB together. With two entries, the first and the last match of the signature are their
  // two directory records.
  const archive = Buffer.from(zipSync({ a: strToU8('a'), b: strToU8('b') }, { level: 0 }));
  // The directory at the end of the archive contains the unpacked size of each entry.
  for (const offset of [archive.indexOf('PK\x01\x02'), archive.lastIndexOf('PK\x01\x02')])
    archive.writeUInt32LE(150 * 2 ** 20, offset + 24);
  await fileSystem.writeFile(`${temporaryDirectory}/big.zip`, new Uint8Array(archive));
  const unpacking = fileSystem.unzipFile(`${temporaryDirectory}/big.zip`, `${documentDirectory}/big`);
  await expect(unpacking).rejects.toThrow('too big');
  expect(await fileSystem.exists(`${documentDirectory}/big`)).toBe(false);
});

test('an archive is unpacked with its folders', async () => {
  // The two dots in `1..2.txt` are only part of a name. A check for any ".." in the text would
  // wrongly reject this entry.
  const archive = zipSync({ 'score.xml': strToU8('<score/>'), 'pages/1..2.txt': strToU8('one') });
  await fileSystem.writeFile(`${temporaryDirectory}/good.zip`, new Uint8Array(archive));
  await fileSystem.unzipFile(`${temporaryDirectory}/good.zip`, `${documentDirectory}/good`);
  expect(await fileSystem.readFile(`${documentDirectory}/good/pages/1..2.txt`)).toBe('one');
});

test('an injected failure affects only one call', async () => {
  failNextDeviceCalls('fileSystem.copyFile', { message: 'Disk full', code: 'ENOSPC' });
  // This call comes between the injection and the copy, and must not use up the failure that is
  // meant for `copyFile`.
  await fileTestControls.put(`${documentDirectory}/x`, 'x');
  await expect(fileSystem.copyFile(`${documentDirectory}/x`, `${documentDirectory}/y`)).rejects.toMatchObject({
    code: 'ENOSPC',
  });
  await expect(fileSystem.copyFile(`${documentDirectory}/x`, `${documentDirectory}/y`)).resolves.toBeUndefined();
});

/**
 * Blocks the whole thread, because nothing ever changes or notifies the value that it waits on.
 * Unlike a timer, this also stops the client, as if the device slept.
 */
const sleep = (ms: number) => Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, ms);

/** A server that sends a complete file, a web page, a 404, half a file or nothing, depending on the path. */
const server = createServer((request, response) => {
  if (request.url === '/silent') return;
  // `/interrupted` and `/suspended` only fail while the app is inactive, so a new attempt after
  // its return gets the complete file.
  const isInactive = AppState.currentState !== 'active';
  const isBroken = request.url === '/broken' || (request.url === '/interrupted' && isInactive);
  const isStuck = ['/stalled', '/stopped'].includes(request.url!) || (request.url === '/suspended' && isInactive);
  const type = request.url === '/replaced' ? 'text/html; charset=utf-8' : 'application/octet-stream';
  // The announced 10 bytes are both halves together, so a connection that closes after "12345"
  // counts as broken off.
  response.writeHead(request.url === '/missing' ? 404 : 200, { 'content-length': 10, 'content-type': type });
  response.write('12345');
  // The delay gives the first half a chance to be sent before the connection is cut.
  if (isBroken) setImmediate(() => response.destroy());
  else if (!isStuck) response.end('67890');
  if (request.url === '/slept') sleep(300);
});

let serverUrl = '';
const toFile = `${documentDirectory}/download`;

beforeAll(async () => {
  // Port 0 lets the system choose a free port, which is only known once the server listens.
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  serverUrl = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterAll(() => {
  // Requests such as `/silent` never get a complete response. Their connections have to be cut, or
  // the server would wait for them when closing.
  server.closeAllConnections();
  server.close();
});

test.each([
  ['whole', 200],
  ['missing', 404],
])('downloading a %s file saves the response and returns its status, %i', async (name, statusCode) => {
  const [begin, progress] = [vi.fn(), vi.fn()];
  const result = await fileSystem.downloadFile({
    fromUrl: `${serverUrl}/${name}`,
    toFile,
    begin,
    progress,
    progressInterval: 1000,
  });
  const { jobId } = result;
  expect(result).toEqual({ jobId, statusCode, bytesWritten: 10, path: toFile });
  expect(begin).toHaveBeenCalledExactlyOnceWith(expect.objectContaining({ jobId, statusCode, contentLength: 10 }));
  // The 10 bytes arrive within the interval of 1000 ms, so no chunk is reported. The single call
  // is the final one, after the file has been saved.
  expect(progress).toHaveBeenCalledExactlyOnceWith({ jobId, contentLength: 10, bytesWritten: 10 });
  expect(await fileSystem.readFile(toFile)).toBe('1234567890');
  await fileSystem.delete(toFile);
});

test('a file that arrives while the device sleeps is saved when the device wakes up', async () => {
  // The thread sleeps for 300 ms, longer than this timeout of 200 ms. On waking, the timeout is
  // overdue although the data has arrived, and the download must still succeed.
  const options = { fromUrl: `${serverUrl}/slept`, toFile, connectionTimeout: 200 };
  expect(await fileSystem.downloadFile(options)).toMatchObject({ bytesWritten: 10 });
  await fileSystem.delete(toFile);
});

test.each(['interrupted', 'suspended'])(
  'a download that is %s in the background starts again when the app is back',
  async (name) => {
    setAppState('background');
    const download = fileSystem.downloadFile({ fromUrl: `${serverUrl}/${name}`, toFile, connectionTimeout: 500 });
    // The app returns after 100 ms. The interrupted download has failed by then and waits for this
    // moment. The suspended one only stalls after 500 ms, when the app is already active, and
    // still starts again because it began in the background.
    setTimeout(() => setAppState(null), 100);
    expect(await download).toMatchObject({ bytesWritten: 10 });
    await fileSystem.delete(toFile);
  },
);

// The app stays in the foreground here, so a lost connection isn't retried. `replaced` fails
// despite its status 200, because the response is a web page. `stopped` aborts itself in `begin`,
// which gives a different message than a stall.
test.each([
  ['broken', {}, 'Network request failed'],
  ['replaced', {}, 'Network request failed'],
  ['silent', { connectionTimeout: 20 }, 'Network request failed'],
  ['stalled', { connectionTimeout: 200 }, 'Network request failed'],
  ['stopped', { begin: ({ jobId }: { jobId: number }) => fileSystem.stopDownload(jobId) }, 'Aborted'],
])('a %s download rejects and leaves no file', async (name, options, message) => {
  await expect(fileSystem.downloadFile({ fromUrl: `${serverUrl}/${name}`, toFile, ...options })).rejects.toThrow(
    message,
  );
  // The file is only written once the whole body has been read, so the first five bytes of a
  // broken download never reach the disk.
  expect(await fileSystem.exists(toFile)).toBe(false);
});
