/*
 * Tests the account routes from sign-up to deletion by sending them requests and checking status
 * codes and reply bodies. Where no route can produce the needed state, tests go around the routes:
 * the test controls create sessions that have already expired, direct SQL changes stored rows, and
 * a faked clock skips days. Tokens are checked by using them, and this is itself part of the
 * scenario, because using a new token ends the validity of the one it replaced. The order of the
 * calls within a test therefore matters.
 */
import { createHook } from 'node:async_hooks';
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { db, executeUpdate, runInTransaction } from '../../database/database';
import { callTestControl, database, type Fields, send, createAccessToken } from '../../testClient';
import { getLookalikeKey } from '../../text';

// Tests can rely on user 1 being "anna" with the password "practice-1", whatever an earlier test
// signed up, changed or deleted.
beforeEach(() => callTestControl('reset', {}));

/**
 * Moves the clock forward until the end of the test. Only `Date` is faked: with faked timers too,
 * anything in a request that waits for a timeout would hang.
 */
const advanceDays = (days: number) => {
  vi.useFakeTimers({ toFake: ['Date'], now: Date.now() + days * 24 * 3600_000 });
  onTestFinished(() => void vi.useRealTimers());
};

/**
 * Not a passive check. The request uses the token, so after it returns true, the refresh token
 * that was exchanged for this session is refused.
 */
const isTokenValid = async (token: string) => (await send('GET /collection/favorites', {}, token)).status === 200;

test('a refresh token is rejected if it is expired, forged or its replacement has been used', async () => {
  // The access token is created one second past its expiry, while the refresh token of the same
  // session is still good.
  const { body: firstSession } = await callTestControl('session', { user: 1, access_s: -1 });
  expect(await isTokenValid(firstSession.token)).toBe(false);
  // The expired access token is sent along, as a client would do, and must not prevent the
  // refresh.
  const { body: secondSession } = await send(
    'POST /auth/refresh',
    { refresh_token: firstSession.refresh_token },
    firstSession.token,
  );
  // This first use of the new session is what makes `firstSession.refresh_token` one of the
  // rejected tokens below.
  expect(await isTokenValid(secondSession.token)).toBe(true);

  // In order: a token whose replacement has been used, an access token in place of a refresh
  // token, a text that was never issued, and a refresh token that expired a second ago.
  const rejectedTokens = [
    firstSession.refresh_token,
    secondSession.token,
    'forged',
    (await callTestControl('session', { user: 1, refresh_s: -1 })).body.refresh_token,
  ];
  for (const refresh_token of rejectedTokens)
    expect((await send('POST /auth/refresh', { refresh_token })).status).toBe(401);
  // The reverse mix-up: a refresh token doesn't open a route that needs an access token.
  expect(await isTokenValid(secondSession.refresh_token)).toBe(false);
});

test('a token refresh can be repeated, even days later, until one of the new tokens is used', async () => {
  const refresh = (refresh_token: string) => send('POST /auth/refresh', { refresh_token });
  const { refresh_token: firstToken } = (await callTestControl('session', { user: 1 })).body;
  const { body: secondSession } = await refresh(firstToken);
  // Nothing from the second session has been used yet, so the client may have missed the reply and
  // can ask again.
  expect((await refresh(firstToken)).status).toBe(200);
  // Refreshing with the second session's token counts as using it, so the first token is refused
  // on the next line. Using an access token has the same effect, as the third session shows.
  const { body: thirdSession } = await refresh(secondSession.refresh_token);
  expect((await refresh(firstToken)).status).toBe(401);
  expect((await refresh(secondSession.refresh_token)).status).toBe(200);
  expect(await isTokenValid(thirdSession.token)).toBe(true);
  expect((await refresh(secondSession.refresh_token)).status).toBe(401);

  // The reply is dropped, as if it got lost. A week later, the same token must still give a
  // working session.
  await refresh(thirdSession.refresh_token);
  advanceDays(7);
  const { body: lastSession } = await refresh(thirdSession.refresh_token);
  expect(await isTokenValid(lastSession.token)).toBe(true);
  expect((await refresh(thirdSession.refresh_token)).status).toBe(401);
});

test('an older refresh token works for a user who could not sign in again, until they have a password', async () => {
  const refresh = async (refresh_token: string) => (await send('POST /auth/refresh', { refresh_token })).body;
  // Signing up with only an email address creates an account without a password. If its tokens got
  // lost, the user might have no other way in.
  const signUp = await send('POST /auth/login', { type: 'email', email: 'nora@example.test', access_token: 'a' });
  const oldToken = signUp.body.refresh_token;
  let session = signUp.body;
  // Two rounds put `oldToken` two generations behind, with both replacements used. For a user with
  // a password, it would be refused by now.
  for (let count = 0; count < 2; count++) {
    session = await refresh(session.refresh_token);
    expect(await isTokenValid(session.token)).toBe(true);
  }
  // The browser crashes, and starts again with the first token.
  session = await refresh(oldToken);
  expect(await isTokenValid(session.token)).toBe(true);
  session = await refresh(session.refresh_token);
  expect(await isTokenValid(session.token)).toBe(true);

  // Once the host has set a password, the user can sign in again.
  runInTransaction(() => executeUpdate(db.updateTable('users').set({ password: 'hash' }).where('name', '=', 'nora')));
  // `refresh` returns the body whatever the status is, so a refusal shows up as a message instead
  // of tokens.
  expect(await refresh(oldToken)).toMatchObject({ message: 'The session has ended' });
  // The password only ends the leniency for old tokens. The latest refresh token, which hasn't
  // been exchanged yet, goes on working.
  expect(await isTokenValid((await refresh(session.refresh_token)).token)).toBe(true);
});

test('a reset by the test controls ends every session', async () => {
  const token = await createAccessToken(1);
  await callTestControl('reset', {});
  expect((await send('GET /score/search', {}, token)).status).toBe(401);
});

test('a new user can sign in with their name or email address, but only with their password', async () => {
  await send('POST /auth/login', { username: 'Nora', email: 'nora@example.test', password: 'quaver' });
  const login = async (nameOrEmail: string, password: string) =>
    (await send('PUT /auth/login', { field: nameOrEmail, password })).status;
  // Names and addresses are compared by their keys, so case and the trailing space below make no
  // difference. The password is compared exactly. An unknown name gets the same 403 as a wrong
  // password, which doesn't reveal whether the account exists.
  expect(await login('nora', 'quaver')).toBe(200);
  expect(await login('Nora@example.test ', 'quaver')).toBe(200);
  expect(await login('nora', 'Quaver')).toBe(403);
  expect(await login('nobody', 'quaver')).toBe(403);
});

// Each account is a name and the part of its address before the @. In the first row, only the
// names collide ("nora" and "Nora"), in the second only the addresses ("a" and "A").
test.each([
  ['name', ['nora', 'a'], ['Nora', 'b']],
  ['email address', ['nora', 'a'], ['other', 'A']],
])('if two users sign up at the same time with the same %s, only one of them succeeds', async (_what, ...accounts) => {
  const signUp = async ([username, email]: string[]) =>
    (await send('POST /auth/login', { username: username!, email: `${email}@example.test`, password: 'quaver' }))
      .status;
  // Both requests can pass the first availability check while neither user is stored, as hashing
  // the password comes in between. The second check, inside the transaction, stops the later one.
  // The set ignores which of them wins; two successes would give just {200}.
  expect(new Set(await Promise.all(accounts.map(signUp)))).toEqual(new Set([200, 422]));
});

test("a user can still sign in if their email address is someone else's user name", async () => {
  await send('POST /auth/login', { username: 'anna@example.test', email: 'x@example.test', password: 'mine' });
  // The text matches the new user by name and user 1 by email address. Sign-in tries the password
  // on both, so it decides who gets in.
  const { body } = await send('PUT /auth/login', { field: 'anna@example.test', password: 'practice-1' });
  expect(body.user_id).toBe(1);
});

test.each([
  ['аnna', 'with a letter from another script', 422],
  ['an\u200dna', 'with an invisible character', 422],
  ['ＡＮＮＡ', 'in full-width letters', 422],
  ['\u200b', 'without a visible character', 422],
  ['Анна', 'in another script', 200],
  ['Zoë', 'with an accent', 200],
  ['O’Neil', 'with an apostrophe', 200],
  ['山田 花子', 'in two words', 200],
])('if "anna" is taken, a sign-up as "%s", %s, gets a %i', async (username, _how, status) => {
  // The address is unused, so a 422 can only come from the name.
  const fields = { username, email: 'new@example.test', password: 'quaver' };
  expect((await send('POST /auth/login', fields)).status).toBe(status);
});

test('a new user can’t have a name that is shown backwards and so looks like another one', async () => {
  // U+202E makes the text after it run from right to left, so this name would be displayed as
  // "nora". The sign-up isn't refused: the mark is removed, and "aron" is stored.
  const fields = { username: '\u202earon', email: 'aron@example.test', password: 'quaver' };
  expect((await send('POST /auth/login', fields)).body.username).toBe('aron');
});

// In many fonts, "rn" looks like "m", but merging them would lock out people with a real,
// different name.
test('the names "Arno" and "Amo" aren\'t treated as lookalikes', () =>
  expect(getLookalikeKey('Arno')).not.toBe(getLookalikeKey('Amo')));

test('older accounts with names that look alike can still sign in', async () => {
  const { body: nora } = await send('POST /auth/login', { username: 'nora', email: 'n@example.test', password: 'a' });
  // Written straight to the table, because a sign-up with this name, which starts with a Cyrillic
  // letter, is refused while "anna" exists. Both users now have the same name key, so either
  // spelling finds both, and the password tells them apart.
  runInTransaction(() =>
    executeUpdate(
      db
        .updateTable('users')
        .set({ name: 'аnna', nameKey: getLookalikeKey('аnna') })
        .where('id', '=', nora.user_id),
    ),
  );
  const login = async (nameOrEmail: string, password: string) =>
    (await send('PUT /auth/login', { field: nameOrEmail, password })).body.user_id;
  expect(await login('аnna', 'a')).toBe(nora.user_id);
  expect(await login('anna', 'practice-1')).toBe(1);
});

test('a session can be refreshed and used even if the disk is read-only', async () => {
  const { refresh_token } = (await callTestControl('session', { user: 1 })).body;
  // SQLite now refuses writes on this connection but still reads, much like a read-only disk.
  database.exec('PRAGMA query_only = 1');
  const consoleSpy = vi.spyOn(console, 'error').mockReturnValue();
  // Registered before the requests, so that it also runs if an expectation fails. Otherwise, the
  // reset before the next test couldn't write.
  onTestFinished(() => {
    database.exec('PRAGMA query_only = 0');
    consoleSpy.mockRestore();
  });
  const { status, body } = await send('POST /auth/refresh', { refresh_token });
  expect(status).toBe(200);
  expect(await isTokenValid(body.token)).toBe(true);
});

const consent = '[{"type":10,"value":1}]';
const newUser = { username: 'new', password: 'a' };

// A plain sign-up gets a bare code for a problem with the address. The pattern asks for two words
// in a row, so a code doesn't match it. In the second row, address and password are right but the
// name isn't, so the request must not sign in to that account.
test.each<[string, Fields, string | RegExp]>([
  ['a taken email address', { ...newUser, email: 'ANNA@example.test' }, '51'],
  [
    'another user’s email address and password',
    { ...newUser, email: 'anna@example.test', password: 'practice-1' },
    '51',
  ],
  ['a malformed email address', { ...newUser, email: 'anna' }, '1'],
  ['a taken name', { ...newUser, username: 'Anna', email: 'new@example.test' }, /\w+ \w+/],
  ['a taken email address without a name and password', { email: 'anna@example.test', type: 'email' }, /\w+ \w+/],
  ['a malformed email address together with a consent', { ...newUser, email: 'anna', consent }, /\w+ \w+/],
])('a sign-up with %s is rejected with the code or message that its form expects', async (_, fields, message) => {
  const { status, body } = await send('POST /auth/login', fields);
  expect(status).toBe(422);
  expect(body.message).toMatch(message);
});

/** Counts the passwords that are hashed during a request, since hashing takes nearly all of its time. */
async function countHashedPasswords(sendRequest: () => Promise<unknown>) {
  let count = 0;
  // Node announces each new asynchronous operation to the hook, with a type name that is
  // "SCRYPTREQUEST" for scrypt. The hook sees the whole process, so requests must be counted one
  // at a time.
  const hook = createHook({
    init(_id, type) {
      if (type === 'SCRYPTREQUEST') count++;
    },
  }).enable();
  await sendRequest();
  hook.disable();
  return count;
}

test('the time of a rejected sign-up doesn’t reveal the name of the user with this email address', async () => {
  // After ten wrong passwords, the one of the right user isn't compared any more.
  for (let attempt = 1; attempt <= 12; attempt++)
    for (const username of ['new', 'anna']) {
      // "anna" owns the address and "new" doesn't. Both must cost exactly one hash, from comparing
      // the password; the taken address then ends the request before a new password is hashed.
      const fields = { username, email: 'anna@example.test', password: 'wrong' };
      expect(await countHashedPasswords(() => send('POST /auth/login', fields)), `${username}, ${attempt}`).toBe(1);
    }
});

test('a sign-up with only an email address creates an account without a password, whose unused name doesn’t reveal the address', async () => {
  // The name is the first run of at least two letters: "j" is skipped, "anna" is found, and as
  // it's taken, it becomes "anna2". The surname, year and domain don't appear in it.
  const email = 'j.anna.mayer-2011@other.test';
  const { body } = await send('POST /auth/login', { email, type: 'email' });
  expect(body).toMatchObject({ username: 'anna2', email, is_new_user: true, avatar: null });
  expect((await send('PUT /auth/login', { field: 'anna2', password: 'practice-1' })).status).toBe(403);
});

test('a user who signed up with only an email address can only sign in again on the same device', async () => {
  const signUp = async (access_token: string, email = 'nora@example.test') =>
    (await send('POST /auth/login', { type: 'email', email, access_token })).body.user_id;
  const noraId = await signUp('of her device');
  advanceDays(99);
  // The account is found by a hash of the device's token and the lowercased address, so the
  // capital letter doesn't matter, and neither do the 99 days.
  expect(await signUp('of her device', 'Nora@example.test')).toBe(noraId);
  // Another token gives another hash, and an empty one gives none. Both requests then count as new
  // sign-ups with a taken address, and the error has no `user_id`.
  for (const token of ['another', '']) expect(await signUp(token)).toBeUndefined();
  expect(await signUp('of her device', 'anna@example.test')).toBeUndefined();
});

test('a session ends after a month, unless the user would have no way to sign in again', async () => {
  const access_token = Buffer.from('{"id":"g-9"}').toString('base64url');
  const sessions = await Promise.all([
    send('PUT /auth/login', { field: 'anna', password: 'practice-1' }),
    send('POST /auth/oauth', { provider: 'google', access_token }),
    send('POST /auth/login', { type: 'email', email: 'nora@example.test', access_token: 'a' }),
  ]);
  advanceDays(31);
  const refreshRequests = sessions.map(({ body }) => send('POST /auth/refresh', { refresh_token: body.refresh_token }));
  // In the order of the sign-ins above: the users with a password or a Google account can sign in
  // again, so their sessions end. The one with only an email address keeps theirs.
  expect((await Promise.all(refreshRequests)).map(({ status }) => status)).toEqual([401, 401, 200]);
});

test('the first sign-in with a provider creates a new account, even if another one has the same email address', async () => {
  const access_token = Buffer.from('{"id":"a-1","email":"anna@example.test","name":"Änne"}').toString('base64url');
  const credentials = { access_token, provider: 'apple' };
  // The check only looks the account up. It creates nothing, so the sign-in after it still reports
  // a new user.
  expect((await send('POST /auth/oauth-user-check', credentials)).status).toBe(403);
  const { body: createdUser } = await send('POST /auth/oauth', credentials);
  // The address belongs to user 1, so the new account is stored without it. Linking the two would
  // let a provider's token open user 1's account.
  expect(createdUser).toMatchObject({ is_new_user: true, username: 'Änne', email: '' });
  expect((await send('POST /auth/oauth', credentials)).body).toMatchObject({
    is_new_user: false,
    user_id: createdUser.user_id,
  });
  expect((await send('POST /auth/oauth-user-check', credentials)).status).toBe(200);
  expect((await send('POST /auth/oauth-user-check', { ...credentials, access_token: 'x' })).status).toBe(422);
});

test('a provider id of more than 254 characters is rejected, not truncated', async () => {
  const signIn = async (id: string) => {
    const access_token = Buffer.from(JSON.stringify({ id })).toString('base64url');
    return (await send('POST /auth/oauth', { access_token, provider: 'google' })).status;
  };
  // The two longer ids have 255 characters and differ only in the last one. Cut to 254, both would
  // become `longestId` and open its account.
  const longestId = 'x'.repeat(254);
  expect([await signIn(longestId), await signIn(`${longestId}a`), await signIn(`${longestId}b`)]).toEqual([
    200, 422, 422,
  ]);
});

test('if the captcha is turned on, signing in requires it, but signing up with only an email address doesn’t', async () => {
  await callTestControl('settings', { captcha: true });
  const credentials = { field: 'anna', password: 'practice-1' };
  expect((await send('GET /auth/capcha')).body.is_required).toBe(1);
  expect((await send('PUT /auth/login', credentials)).status).toBe(422);
  expect((await send('PUT /auth/login', { ...credentials, capcha: 'solved' })).status).toBe(200);
  expect((await send('POST /auth/login', { email: 'a@example.test', type: 'email' })).status).toBe(200);
});

test('deleting a user also deletes everything they created', async () => {
  const benToken = await createAccessToken(2);
  const annaToken = await createAccessToken(1);
  // Gives Ben a favorite too, so that the deletion has to cover more than his profile and scores.
  await send('POST /collection/favorites', { score_id: 1005 }, benToken);
  await send('DELETE /user/me', {}, benToken);
  expect((await send('GET /score/search', {}, benToken)).status).toBe(401);
  expect((await send('GET /user/profile/info', { user_id: 2 })).status).toBe(404);
  expect((await send('GET /score/info', { id: 1001 })).status).toBe(404);
  expect((await send('GET /user/profile/statistics', {}, annaToken)).body.counters).toMatchObject({
    followers_count: 4,
    following_count: 5,
  });
  // Anna's lists must still load, which they might not if an entry still pointed to the deleted
  // user or his scores.
  for (const endpoint of ['GET /user/feed/dashboard', 'GET /score/view', 'GET /collection/favorites']) {
    expect((await send(endpoint, { verb_ids: '20,21,22,26,30,31' }, annaToken)).status).toBe(200);
  }
  const { comments } = (await send('GET /course/comment', { course_id: 301 })).body;
  // User 2 is gone from the authors, and the remaining comments keep their order. User 104 appears
  // twice because they wrote two of them.
  expect(comments.map(({ user }: { user: { id: number } }) => user.id)).toEqual([131, 1, 104, 118, 104]);
  // This route answers 404 if a name is free, so "ben" can be taken again.
  expect((await send('GET /auth/username-check', { username: 'ben' })).status).toBe(404);
});
