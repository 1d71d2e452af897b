/*
 * Checks what the database file keeps, hides and survives: restarts, deletions, a full disk,
 * damage and a second process. Each test starts with a new database in its own folder, and
 * requests go to whichever database was opened last. A restart is simulated by opening a copy of
 * the file, so the test process itself keeps running. Some tests also use the raw connection in
 * `database` to cause failures that requests can't cause.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import {
  chmodSync,
  copyFileSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Libsql from 'libsql';
import { afterAll, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { type Fields, createApiKeyHeaders, send, createAccessToken } from '../testClient';
import { queryRows, db, executeUpdate, runInTransaction } from './database';
import { openDatabase } from './open';

const isWindows = process.platform === 'win32';

const rootFolder = mkdtempSync(join(tmpdir(), 'database-'));
const createFolder = () => mkdtempSync(join(rootFolder, 'run-'));
const getFilePath = (folder: string) => join(folder, 'catalogue.db');
// Windows can't delete the databases, because they're still open.
afterAll(() => isWindows || rmSync(rootFolder, { recursive: true }));

let folder: string;
let database: Libsql.Database;
const openFolder = () => (database = openDatabase(folder));
beforeEach(() => {
  folder = createFolder();
  openFolder();
});

/** Copies the database to a new folder, in the state in which a killed service would leave it. */
function copyFolder() {
  // Copies only the main file, without the journal and without closing the connection. Data that
  // the service hasn't written to the file by now is lost, as it would be in a crash.
  const folderCopy = createFolder();
  copyFileSync(getFilePath(folder), getFilePath(folderCopy));
  return folderCopy;
}

/**
 * From here on, `folder` and `database` refer to the copy. The old connection stays open but is no
 * longer used.
 */
function restartService() {
  folder = copyFolder();
  openFolder();
}

/**
 * Uses a connection of its own and closes it, so that the file isn't locked when a test opens it
 * afterwards.
 */
function editDatabase(filePath: string, statements: string) {
  const sqlite = new Libsql(filePath);
  sqlite.exec(statements);
  sqlite.close();
}

const signUp = async (username: string) =>
  (await send('POST /auth/login', { username, email: `${username}@example.test`, password: 'practice-2' })).body;

test('accounts and sessions survive a restart, and a refresh token stays invalid once its replacement is used', async () => {
  const { token, refresh_token, user_id } = await signUp('erik');
  const newSession = (await send('POST /auth/refresh', { refresh_token })).body;
  restartService();
  expect((await send('GET /collection/favorites', {}, token)).status).toBe(200);
  expect((await send('PUT /auth/login', { field: 'erik', password: 'practice-2' })).body).toMatchObject({ user_id });
  // The old refresh token still works, because nobody has used the new session yet. The next line
  // uses it, which makes the old token invalid, so these two lines can't be swapped.
  expect((await send('POST /auth/refresh', { refresh_token })).status).toBe(200);
  expect((await send('GET /collection/favorites', {}, newSession.token)).status).toBe(200);
  restartService();
  expect((await send('POST /auth/refresh', { refresh_token })).status).toBe(401);
  expect((await send('POST /auth/refresh', { refresh_token: newSession.refresh_token })).status).toBe(200);
});

test('a starting service waits until the previous one has released the database', async () => {
  const folderCopy = copyFolder();
  // `JSON.stringify` turns the path into a valid string literal, even with the backslashes of
  // Windows.
  const connectionCode = `new (require('libsql'))(${JSON.stringify(getFilePath(folderCopy))})`;
  const previousService = spawn(process.execPath, [
    '-e',
    `${connectionCode}.exec('BEGIN EXCLUSIVE'); console.log('has it'); setTimeout(process.exit, 60_000)`,
  ]);
  // The output only appears once the other process holds the lock. Without waiting for it,
  // `openDatabase` could come first and find the file free.
  await once(previousService.stdout, 'data');
  // `openDatabase` blocks this thread, so no timer or event could stop the other process
  // meanwhile. Its log message is the one moment at which the test can act. If it never came, the
  // other process would end after a minute.
  const consoleSpy = vi.spyOn(console, 'error').mockImplementation(() => void previousService.kill());
  onTestFinished(() => consoleSpy.mockRestore());
  openDatabase(folderCopy);
  expect(consoleSpy).toHaveBeenCalledWith(expect.stringContaining('Waiting'));
});

test('a request that is repeated after a restart gets the same response, which is stored encrypted', async () => {
  const headers = { ...createApiKeyHeaders(), 'Idempotency-Key': '"8e03978e"' };
  const signUpWithKey = () => send('POST /auth/login', { email: 'erik@example.test', type: 'email' }, '', headers);
  const { body } = await signUpWithKey();
  restartService();
  expect((await signUpWithKey()).body).toEqual(body);
  // Latin-1 maps each byte to one character, so the search works in a binary file. The idempotency
  // key mustn't be readable either.
  const fileContent = readFileSync(getFilePath(folder), 'latin1');
  for (const secret of [body.token, body.refresh_token, '8e03978e']) expect(fileContent).not.toContain(secret);
});

test('used refresh tokens are deleted after their expiry', async () => {
  const msPerDay = 24 * 3600 * 1000;
  // Only the date is fake. Real timers keep running, so that requests can finish.
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  let { refresh_token } = await signUp('erik');
  const counts = [];
  for (let i = 0; i < 4; i++) {
    vi.setSystemTime(Date.now() + 12 * msPerDay);
    ({ refresh_token } = (await send('POST /auth/refresh', { refresh_token })).body);
    counts.push(queryRows(db.selectFrom('spentTokens').select('id')).length);
  }
  // The third refresh is on day 36. By then the token from day 0 has expired and its row is gone,
  // while the one from day 12 is still stored. On day 48 that one is gone too, so the number stays
  // at two.
  expect(counts).toEqual([1, 2, 2, 2]);
});

test('unused new tokens are deleted once the refresh token that they replace has expired', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  for (const name of ['erik', 'nora']) {
    const { refresh_token } = await signUp(name);
    await send('POST /auth/refresh', { refresh_token });
    // In the second round, Erik's unused tokens are 31 days old. Finding a single row shows that
    // Nora's refresh has removed them.
    expect(queryRows(db.selectFrom('unusedPairs').select('id'))).toHaveLength(1);
    vi.setSystemTime(Date.now() + 31 * 24 * 3600_000);
  }
});

test('deleted accounts and scores stay deleted after a restart, and a new account gets a new id', async () => {
  const { token, user_id } = await signUp('erik');
  await send('DELETE /user/me', {}, token);
  await send('DELETE /collection/uploaded', { id: 1005 }, await createAccessToken(1));
  await send('DELETE /user/me', {}, await createAccessToken(2));
  restartService();
  expect((await send('GET /user/profile/info', { user_id: 2 })).status).toBe(404);
  // A restart adds catalog scores that the database lacks, so a deletion has to be remembered to
  // last. Score 1001 went with the account of user 2, and 1005 was deleted by its owner.
  for (const id of [1001, 1005]) expect((await send('GET /score/info', { id })).status).toBe(404);
  expect((await send('GET /score/search')).status).toBe(200);
  expect((await signUp('erik')).user_id).toBeGreaterThan(user_id);
});

test('the data of a deleted account can no longer be read in any file of the folder', async () => {
  // Looks at all files in the folder, because the journal could also contain old pages.
  const isReadable = () =>
    readdirSync(folder).some((name) => readFileSync(join(folder, name), 'latin1').includes('erik'));
  const { token } = await signUp('erik');
  await send('POST /score/comment', { score_id: 1009, body: 'From erik' }, token);
  // Proves that the search finds the name while the account exists. Otherwise the last check would
  // pass even if the search didn't work.
  expect(isReadable()).toBe(true);
  await send('DELETE /user/me', {}, token);
  expect(isReadable()).toBe(false);
});

test('a restart adds new scores of the catalog to an existing database', async () => {
  // Removes only the row, not through the API. To the next start, the score looks like one that
  // was added to the catalog since.
  runInTransaction(() => executeUpdate(db.deleteFrom('scores').where('id', '=', 1007)));
  restartService();
  expect((await send('GET /score/info', { id: 1007 })).status).toBe(200);
});

test.skipIf(isWindows)(
  'other system users can’t read the database and its journal, even if they could before',
  async () => {
    const getFileModes = () => readdirSync(folder).map((name) => [name, statSync(join(folder, name)).mode & 0o777]);
    // Comparing the whole list also shows that the folder has no other files.
    const expectedModes = ['catalogue.db', 'catalogue.db-journal'].map((name) => [name, 0o600]);
    expect(getFileModes()).toEqual(expectedModes);
    folder = copyFolder();
    // `copyFolder` leaves out the journal, so the test creates one. Both files are then made
    // readable for everyone, and opening the database has to take that back.
    writeFileSync(`${getFilePath(folder)}-journal`, '');
    for (const [name] of expectedModes) chmodSync(join(folder, String(name)), 0o644);
    openFolder();
    expect(getFileModes()).toEqual(expectedModes);
  },
);

test('on a full disk, writes fail with a helpful log message, but reads and token refreshes still work', async () => {
  const annaToken = await createAccessToken(1);
  const { refresh_token } = await signUp('erik');
  // With the current size as the maximum, the file can't grow. A write that needs another page
  // then fails as on a full disk.
  const pageCount = Number(database.prepare('PRAGMA page_count').raw().all([])[0]);
  const consoleSpy = vi.spyOn(console, 'error').mockReturnValue();
  onTestFinished(() => consoleSpy.mockRestore());

  database.exec(`PRAGMA max_page_count = ${pageCount}`);
  // 13 × 700 = 9100 characters are too long for one page of the database, but within the 10,000
  // that a user can write in one place. Two such comments would exceed that.
  const postComment = () =>
    send('POST /score/comment', { score_id: 1009, body: 'A long text. '.repeat(700) }, annaToken);
  let commentCount = 0;
  while ((await postComment()).status === 200) commentCount++;
  expect(consoleSpy.mock.calls.at(-1)).toEqual([
    `${getFilePath(folder)} can't be written (database or disk is full). Is the disk full, or the folder read-only? You can set DATA_DIR to another folder.`,
  ]);
  // The failed comment must not appear in the list.
  expect((await send('GET /score/comment', { score_id: 1009 })).body.comments).toHaveLength(commentCount);
  // Opening a songbook also records it for the user. That write may fail, but the reply must still
  // arrive.
  expect((await send('GET /ebook/info', { id: 401 }, annaToken)).status).toBe(200);
  const { body: newSession } = await send('POST /auth/refresh', { refresh_token });
  expect((await send('GET /collection/favorites', {}, newSession.token)).status).toBe(200);

  database.exec('PRAGMA max_page_count = 100000');
  expect((await postComment()).status).toBe(200);
});

// The last two ways have no separate sign-in: sending the sign-up again signs in to the same
// account, so the third element is left out.
test.each<[way: string, signUp: [string, Fields], signIn?: [string, Fields]]>([
  [
    'a password',
    ['POST /auth/login', { username: 'erik', email: 'erik@example.test', password: 'practice-2' }],
    ['PUT /auth/login', { field: 'erik', password: 'practice-2' }],
  ],
  ['a provider', ['POST /auth/oauth', { provider: 'google', access_token: btoa('{"id":"g-9"}') }]],
  [
    'only an email address',
    ['POST /auth/login', { type: 'email', email: 'erik@example.test', access_token: 'of the device' }],
  ],
])('signing in with %s works even if the guest’s data can’t be moved to the account', async (...testCase) => {
  const [, signUpRequest, signInRequest = signUpRequest] = testCase;
  const { user_id } = (await send(...signUpRequest)).body;
  // Sent without a token, so that the guest has an opened songbook to move. Without any guest
  // data, the sign-in would have nothing to write.
  await send('GET /ebook/info', { id: 401 });
  const consoleSpy = vi.spyOn(console, 'error').mockReturnValue();
  onTestFinished(() => consoleSpy.mockRestore());
  // From now on, SQLite rejects every write on this connection, but reads still work.
  database.exec('PRAGMA query_only = ON');
  expect(await send(...signInRequest)).toMatchObject({ status: 200, body: { user_id } });
  expect(consoleSpy.mock.calls).toEqual([[expect.stringContaining("can't be written")]]);
});

test('comments can still be read if one of them is damaged and no longer valid UTF-8', async () => {
  // The bytes are a quote, 0xFF and another quote. 0xFF never occurs in UTF-8, so it is read as
  // the replacement character, while the quotes around it must survive.
  database.exec("UPDATE comments SET body = CAST(x'22ff22' AS TEXT) WHERE id = 10148");
  const { comments } = (await send('GET /score/comment', { score_id: 1001 })).body;
  expect(comments[0]).toMatchObject({ id: 10_148, body: '"\ufffd"' });
});

// The second case leaves the first 4096 bytes intact, so the file still starts like a real
// database and the damage is further inside. The last one opens the same folder twice, and the
// first connection keeps the file locked.
test.each<[string, (file: string) => void, RegExp]>([
  ['is not a database', (file) => writeFileSync(file, 'Dear diary, '.repeat(500)), /is damaged/],
  ['is partly overwritten', (file) => writeFileSync(file, readFileSync(file).fill(7, 4096, 5000)), /is damaged/],
  ['has an unknown version', (file) => editDatabase(file, 'PRAGMA user_version = 99'), /has version 99/],
  ['is in use', (file) => void openDatabase(join(file, '..')), /is in use .* Stop that service first/],
])('a file that %s can’t be opened and stays unchanged', async (_name, damageFile, message) => {
  await signUp('erik');
  const folderCopy = copyFolder();
  damageFile(getFilePath(folderCopy));
  // Read after the damage, since the comparison is about what `openDatabase` does to the file. A
  // failed start must not repair or replace anything.
  const originalContent = readFileSync(getFilePath(folderCopy));
  expect(() => openDatabase(folderCopy)).toThrow(message);
  expect(readFileSync(getFilePath(folderCopy)).equals(originalContent)).toBe(true);
});
