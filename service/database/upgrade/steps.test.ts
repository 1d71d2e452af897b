/*
 * Checks that databases of older versions come out of an upgrade with the current schema and with
 * users' data intact. A test copies a stored database into a temporary folder, damages or extends
 * the copy with SQL, and lets `openDatabase` upgrade it. The result is then checked by SQL, or
 * through `send`, which has to reach the database that was opened last, so the upgrade must come
 * before any request. Stored databases are only copied, never opened in place. The last tests make
 * an upgrade fail and compare the content before and after.
 */
import { scryptSync } from 'node:crypto';
import { copyFileSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import Libsql from 'libsql';
import { afterAll, expect, onTestFinished, test, vi } from 'vitest';
import { type Fields, send, createAccessToken } from '../../testClient';
import { getLookalikeKey } from '../../text';
import { openDatabase } from '../open';
import { queryRawSql } from '../queryRawSql';
import { version } from './steps';

/**
 * The endpoints return different fields: comments on scores have a `thread`, those on courses a
 * `parent_id`, and those on songbooks neither.
 */
type ApiComment = { id: number; thread?: string; parent_id?: number; body: string; likes_count?: number };

const rootFolder = mkdtempSync(join(tmpdir(), 'upgrade-'));
// Windows can't delete the databases, because they're still open.
afterAll(() => process.platform === 'win32' || rmSync(rootFolder, { recursive: true }));

/**
 * `openDatabase` is given only the folder, so this name must match the one it looks for. Otherwise
 * it wouldn't find the copied database.
 */
const getFilePath = (folder: string) => join(folder, 'catalogue.db');

/**
 * Gives each call a folder of its own, so that tests neither share a database nor change the one
 * they copy.
 */
function createFolder(databasePath: string) {
  const folder = mkdtempSync(join(rootFolder, 'run-'));
  copyFileSync(databasePath, getFilePath(folder));
  return folder;
}

/** Creates a folder with the stored database of a version, changed by `statements`. */
function createVersionFolder(storedVersion: number, statements = '') {
  // The path is relative to the working directory, so the tests must run from the root of the
  // repository.
  const folder = createFolder(`service/database/upgrade/version${storedVersion}.db`);
  const sqlite = new Libsql(getFilePath(folder));
  sqlite.exec(statements);
  sqlite.close();
  return folder;
}

/** Upgrades the stored database of a version, and opens the result a second time, which must work, too. */
function upgradeAndOpen(storedVersion: number, statements?: string) {
  const folder = createVersionFolder(storedVersion, statements);
  // The first call upgrades the file. The second one gets a copy of the upgraded file and must
  // find nothing left to upgrade.
  openDatabase(folder);
  return openDatabase(createFolder(getFilePath(folder)));
}

/** Returns the definitions of all tables, indexes and triggers. Sorts columns, since their order doesn't matter. */
function getSchema(sqlite: Libsql.Database) {
  return Object.fromEntries(
    queryRawSql<[string, string]>(
      sqlite,
      "SELECT type || ' ' || name, sql FROM sqlite_schema WHERE sql IS NOT NULL",
    ).map(([name, sql]) => {
      // Quotes don't change the meaning of these names, but an upgraded table can have them where
      // a new one doesn't.
      const unquotedSql = sql.replaceAll('"', '');
      const columns = /^CREATE TABLE \w+ \((.*)\) STRICT$/.exec(unquotedSql)?.[1];
      // Splits only at commas before a word and a capital letter. "id INTEGER, name TEXT, PRIMARY
      // KEY (id, name)" gives three parts, because the comma inside the parentheses is followed by
      // "name)". Definitions that don't match the pattern above, such as those of indexes and
      // triggers, are compared as a whole.
      return [name, columns?.split(/, (?=\w+ [A-Z])/).sort() ?? unquotedSql];
    }),
  );
}

test('the schema is the same as in the stored database of the current version', () => {
  // Opened with Libsql directly, since `openDatabase` could change the stored schema before it is
  // compared.
  const storedDatabase = new Libsql(getFilePath(createVersionFolder(version)));
  expect(getSchema(openDatabase()), 'A new schema needs a new version: see service/README.md').toEqual(
    getSchema(storedDatabase),
  );
});

test('getLookalikeKey still returns the keys in the stored database of the current version', () => {
  const users = queryRawSql<[string, string]>(
    new Libsql(getFilePath(createVersionFolder(version))),
    'SELECT name, nameKey FROM users',
  );
  // If this fails, keys already stored in users' databases no longer equal newly computed ones. A
  // change to the function therefore needs an upgrade step that recreates the keys, as
  // `recreateKeys` does for version 3.
  expect(users.map(([, key]) => key)).toEqual(users.map(([name]) => getLookalikeKey(name)));
});

/**
 * With four steps, `version` is 5 and this is [1, 2, 3, 4].
 */
const olderVersions = Array.from({ length: version - 1 }, (_, i) => i + 1);

test.each(olderVersions)('an upgrade from version %i leads to the current schema', (oldVersion) =>
  expect(getSchema(upgradeAndOpen(oldVersion))).toEqual(getSchema(openDatabase())),
);

// `slice(2)` leaves versions 3 and 4. Version 2 kept changes to the sample data as JSON in `rows`,
// so its tables can't be compared one by one.
test.each(olderVersions.slice(2))('an upgrade from version %i keeps all rows of the sample data', (oldVersion) => {
  const oldDatabase = new Libsql(getFilePath(createVersionFolder(oldVersion)));
  const upgradedDatabase = upgradeAndOpen(oldVersion);
  const countRows = (sqlite: Libsql.Database, table: string) =>
    queryRawSql<[number]>(sqlite, `SELECT count(*) FROM "${table}"`)[0]![0];
  const tables = queryRawSql<[string]>(oldDatabase, "SELECT name FROM sqlite_schema WHERE type = 'table'").flat();
  // More rows are fine, fewer are not. A table that the upgrade removed would make the count
  // itself fail.
  expect(tables.filter((table) => countRows(upgradedDatabase, table) < countRows(oldDatabase, table))).toEqual([]);
});

test('an upgrade is logged once, and the next start logs nothing', () => {
  const consoleSpy = vi.spyOn(console, 'log');
  onTestFinished(() => consoleSpy.mockRestore());
  upgradeAndOpen(1);
  // Compares the whole list of calls, so a second message fails the test, whether it comes from
  // the upgrade or from the second start.
  expect(consoleSpy.mock.calls).toEqual([[expect.stringContaining(`from version 1 to ${version}`)]]);
});

// The last case wraps the comment of feed entries in an object with an `id`. Both forms have to
// lead to the same feed.
test.each([
  [1, ''],
  [2, ''],
  [
    2,
    "UPDATE rows SET value = json_set(value, '$.comment', json_object('id', value -> 'comment')) WHERE name = 'feed' AND value -> 'comment'",
  ],
])("an upgrade from version %i preserves users' additions and deletions (case %#)", async (oldVersion, statements) => {
  upgradeAndOpen(oldVersion, statements);

  // Puts a comment in one short line: id, thread or parent, likes and the start of the text. A
  // missing field leaves an empty place, hence the two spaces in "900005 0  Where is the she".
  const getComments = async (path: string, fields: Fields) =>
    (await send(`GET ${path}`, fields)).body.comments.map(({ id, thread, parent_id, body, likes_count }: ApiComment) =>
      [id, thread ?? parent_id, likes_count, body.slice(0, 16)].join(' '),
    );
  // Ids above 900000 belong to users' additions, lower ones to the sample data. The lists also
  // check the order in which both are mixed.
  expect({
    score: (await getComments('/score/comment', { score_id: 1001 })).slice(0, 7),
    page3: (await getComments('/score/comment', { score_id: 1001, page: 3 })).length,
    count: (await send('GET /score/info', { id: 1001 })).body.comments_count,
    course: await getComments('/course/comment', { course_id: 301 }),
    songbook: await getComments('/ebook/comment', { ebook_id: 401 }),
    feed: (await send('GET /user/feed/dashboard', { verb_ids: 20 }, await createAccessToken(2))).body.feed.map(
      ({ data: [comment] }: { data: ApiComment[] }) => comment!.body,
    ),
  }).toEqual({
    score: [
      '900002 46/ 1 A new thread',
      '900003 46.1/ 0 An answer to it',
      '10148 45/ 25 What is the thir',
      '900004 45.2/ 0 An answer to the',
      '10149 45.1/ 4 Whoever is aroun',
      '10150 45.1.1/ 0 Then I’ll ask my',
      '10144 44/ 6 How fast do you ',
    ],
    page3: 5,
    count: 52,
    course: [
      '900005 0  Where is the she',
      '30121 0  The lesson about',
      '30101 0  Is it normal tha',
      '30102 30101  Completely. Half',
      '30103 30101  Mine took two we',
      '30104 30101  It was there thi',
      '900006 900005  Under the stand.',
    ],
    feed: ['An answer to the seed', 'A new thread'],
    songbook: ['900007  1 Lies flat.', '40103  0 No. 12 is fine, ', '40101  3 Bound so that it'],
  });

  const { body: erik } = await send('PUT /auth/login', { field: 'erik', password: 'practice-2' });
  const { items } = (await send('GET /collection/sets', { user_id: erik.user_id })).body;
  expect(items).toMatchObject([{ id: 900_008, title: 'Evenings' }]);
  // This covers the deletions: a score that is gone must not return with the sample data that the
  // upgrade adds.
  expect((await send('GET /score/info', { id: 1005 })).status).toBe(404);
});

test('an upgrade from version 2 keeps changes to sample users and comments', async () => {
  // The new row for user 1 is copied from a stored user, including the password. That's why
  // annabel signs in with "practice-2" below, and "practice-1" no longer works for anna.
  const changedAnnaSql =
    "json_set(value, '$.name', 'annabel', '$.email', 'bel@example.test', '$.trackingId', 'seed-1')";
  upgradeAndOpen(
    2,
    `INSERT INTO rows SELECT name, '1', ${changedAnnaSql} FROM rows WHERE name = 'users';
    UPDATE rows SET value = json_set(value, '$.body', 'Edited') WHERE key IN ('10148', '30101', '40101')`,
  );
  const signIn = (nameOrEmail: string, password: string) => send('PUT /auth/login', { field: nameOrEmail, password });
  expect((await signIn('annabel', 'practice-2')).body).toMatchObject({ user_id: 1, email: 'bel@example.test' });
  expect((await signIn('anna', 'practice-1')).status).toBe(403);
  for (const [endpoint, fields] of [
    ['GET /score/comment', { score_id: 1001 }],
    ['GET /course/comment', { course_id: 301 }],
    ['GET /ebook/comment', { ebook_id: 401 }],
  ] as const)
    expect((await send(endpoint, fields)).body.comments).toContainEqual(expect.objectContaining({ body: 'Edited' }));
});

test('an upgrade from version 3 deletes the quiz answers and opened songbooks of guests, but not of users', () => {
  const guestData = `
    INSERT INTO visitors (name) VALUES ('client/a');
    INSERT INTO quizAnswers VALUES ('client/a', 25, '[388]');
    INSERT INTO openedSongbooks (visitor, songbook) VALUES ('client/a', 407)`;
  // UNION lists each visitor once, so the single row "user/1" shows that the guest is gone from
  // both tables.
  const visitorsQuery = 'SELECT visitor FROM quizAnswers UNION SELECT visitor FROM openedSongbooks';
  expect(queryRawSql(upgradeAndOpen(3, guestData), visitorsQuery)).toEqual([['user/1']]);
});

test('an upgrade from version 2 subtracts the initial views of songbooks, which are no longer stored', () => {
  // 7719 is the initial number of views and 3 are added by users, so only 3 may remain.
  const sqlite = upgradeAndOpen(2, "UPDATE rows SET value = json_set(value, '$.views', 7719 + 3) WHERE key = '401'");
  expect(queryRawSql(sqlite, 'SELECT views FROM songbookViews WHERE songbook = 401')).toEqual([[3]]);
});

test.each([
  ['with stored changes', ''],
  ['without stored changes', "DELETE FROM rows WHERE name = 'scores' AND key = '1001'"],
])('after an upgrade, each comment on a favorite score %s is in the feed exactly once', async (_name, statements) => {
  upgradeAndOpen(2, statements);
  const { feed } = (await send('GET /user/feed/dashboard', { verb_ids: 26 }, await createAccessToken(1))).body;
  const ids = feed.map(({ data: [comment] }: { data: ApiComment[] }) => comment!.id);
  // Comparing the full list also finds duplicates: a comment that was entered in the feed twice
  // would show up as a repeated id.
  expect(ids.filter((id: number) => id > 900_000)).toEqual([900_004, 900_003, 900_002]);
});

test.each([
  [
    2,
    'practice-2',
    String.raw`UPDATE rows SET value = json_set(replace(value, '"erik"', '"Tom \\ud83d \ud83c\u0000"'), '$.accounts', json('{"google":"tom\ud83c"}'))
    WHERE name = 'users'`,
  ],
  [
    3,
    'practice-1',
    String.raw`UPDATE users SET name = 'Tom \ud83d �', nameKey = 'torn' WHERE id = 1;
    INSERT INTO providerAccounts VALUES ('google', CAST(x'746f6deda0bc' AS TEXT), 1)`,
  ],
])(
  'names and ids with half an emoji still work after upgrading version %i',
  async (oldVersion, password, statements) => {
    upgradeAndOpen(oldVersion, statements);
    const tom = { username: String.raw`Tom \ud83d �` };
    expect((await send('PUT /auth/login', { field: tom.username, password })).body).toMatchObject(tom);
    // The token still contains the half emoji as a JSON escape, while the stored id has been
    // repaired. Signing in must lead to the same user anyway.
    const accessToken = Buffer.from(String.raw`{"id":"tom\ud83c"}`).toString('base64url');
    expect((await send('POST /auth/oauth', { provider: 'google', access_token: accessToken })).body).toMatchObject(tom);
  },
);

test('after an upgrade, only three sample users and those with a changed password can sign in', async () => {
  // Has the form in which the service stores passwords: the salt, a colon and the scrypt hash in
  // hexadecimal.
  const passwordHash = `salt:${scryptSync('mine', 'salt', 32).toString('hex')}`;
  upgradeAndOpen(4, `UPDATE users SET password = '${passwordHash}' WHERE id = 102`);
  const signIn = async (nameOrEmail: string, password: string) =>
    (await send('PUT /auth/login', { field: nameOrEmail, password })).body.user_id;
  const otherUsers = ['Ilse Marwood', 'Tomasz Halvick', 'carla'];
  const userIds = await Promise.all(['anna', 'ben', 'dora', ...otherUsers].map((name) => signIn(name, 'practice-1')));
  // `Promise.all` keeps the order of the names. User 102 is among the undefined ones, because
  // "practice-1" isn't the changed password.
  expect(userIds).toEqual([1, 2, 5, undefined, undefined, undefined]);
  expect(await signIn('Tomasz Halvick', 'mine')).toBe(102);
});

test('an upgrade from version 4 keeps the results of requests that may be repeated', () => {
  const sqlite = upgradeAndOpen(
    4,
    "INSERT INTO answers (id, date, answer) VALUES ('a', 0, '900001'), ('b', 0, '12ab+/==')",
  );
  // An answer made up of digits moves to `made` as a number. The second one starts with digits,
  // too, but must stay a text: a mere cast to an integer would turn it into 12.
  expect(queryRawSql(sqlite, 'SELECT id, answer, made FROM answers')).toEqual([
    ['a', null, 900_001],
    ['b', '12ab+/==', null],
  ]);
});

test('after an upgrade, the file no longer contains data that was deleted before', () => {
  const folder = createVersionFolder(
    4,
    `INSERT INTO reviews (id, songbook, author, body, dateCreated) VALUES (900001, 401, 5, 'From erik', 0);
    DELETE FROM reviews WHERE id = 900001`,
  );
  // Reads the raw bytes, since a query wouldn't show deleted rows. Latin-1 maps each byte to one
  // character, so binary data can't break the search.
  const isReadable = () => readFileSync(getFilePath(folder), 'latin1').includes('From erik');
  // Makes sure that the deleted text is still in the file at first. Without this, the last check
  // could pass for no reason.
  expect(isReadable()).toBe(true);
  openDatabase(folder);
  expect(isReadable()).toBe(false);
});

test("after an upgrade, deleting a sample comment doesn't delete a user's thread that had the same number", async () => {
  // The user's thread shares place "4" with a sample comment. `separateThreads` moves it behind
  // the last thread, to "5", and its replies from "4.1" and "4.1.1" to "5.1" and "5.1.1". Deleting
  // the sample comment then only affects place "4".
  upgradeAndOpen(
    3,
    `INSERT INTO comments (id, score, author, dateCreated, place, body)
    VALUES (900001, 2044, 2, 0, '4', 'A thread'), (900002, 2044, 3, 0, '4.1', 'An answer'), (900003, 2044, 2, 0, '4.1.1', 'Thanks')`,
  );
  await send('DELETE /score/comment', { comment_id: 114_404 }, await createAccessToken(1));
  const { comments } = (await send('GET /score/comment', { score_id: 2044 })).body;
  expect(comments.map(({ thread, body }: ApiComment) => `${thread} ${body}`).slice(0, 4)).toEqual([
    '5/ A thread',
    '5.1/ An answer',
    '5.1.1/ Thanks',
    expect.stringContaining('3/'),
  ]);
});

/** Returns the version and all rows, as an older service would read them. */
const readContent = (folder: string) =>
  queryRawSql(
    new Libsql(getFilePath(createFolder(getFilePath(folder)))),
    'SELECT user_version, rows.* FROM pragma_user_version, rows',
  );

test.each([
  ['invalid JSON', "UPDATE rows SET value = '{'"],
  ['comments without a text', "UPDATE rows SET value = json_remove(value, '$.body')"],
])('an upgrade of a database with %s fails and changes nothing', (_name, damage) => {
  const folder = createVersionFolder(2, damage);
  const originalContent = readContent(folder);
  expect(() => openDatabase(folder)).toThrow(/is damaged/);
  // Includes `user_version`, so the file must also still count as version 2. Otherwise, the next
  // start would skip steps.
  expect(readContent(folder)).toEqual(originalContent);
});

test('an upgrade that runs out of disk space changes nothing', () => {
  const folder = createVersionFolder(2);
  const originalContent = readContent(folder);
  // oxlint-disable-next-line typescript/unbound-method -- it's called with the right `this` below
  const { exec } = Libsql.prototype;
  // Replaces the method on the prototype, because `openDatabase` creates its own connection. Only
  // the exact statement of `vacuumDatabase` fails, and all others run as usual. If that statement
  // changes, this condition must change with it.
  const execSpy = vi.spyOn(Libsql.prototype, 'exec').mockImplementation(function (this: Libsql.Database, statements) {
    if (statements === 'VACUUM') throw Object.assign(new Error('disk is full'), { code: 'SQLITE_FULL' });
    return exec.call(this, statements);
  });
  onTestFinished(() => execSpy.mockRestore());
  expect(() => openDatabase(folder)).toThrow(/can't be written/);
  expect(readContent(folder)).toEqual(originalContent);
});
