/*
 * Checks how visitor keys are stored and what happens to a guest's data at sign-in. The first test
 * calls `storeVisitorKey` directly, while the others send requests with the headers of one shared
 * client, first as a guest and then with the account's token.
 */
import { beforeEach, expect, test } from 'vitest';
import { queryRows, db, runInTransaction } from '../database/database';
import { callTestControl, type Fields, createApiKeyHeaders, send } from '../testClient';
import { storeVisitorKey } from './visitors';

beforeEach(() => callTestControl('reset', {}));

test('all users are stored, but only the newest 5000 guests', () => {
  runInTransaction(() => {
    // The user comes third, so they would be among the first to go if users counted as guests. Of
    // the 5999 guests, the oldest 999 are removed, which leaves `client/1001` to `client/6000`.
    for (let i = 1; i <= 6000; i++) storeVisitorKey(i === 3 ? 'user/2' : `client/${i}`);
  });
  const storedNames = queryRows(db.selectFrom('visitors').select('name').orderBy('id')).map(({ name }) => name);
  expect(storedNames.filter((name) => name.startsWith('user/'))).toEqual(['user/1', 'user/2']);
  expect(storedNames.filter((name) => name.startsWith('client/'))).toEqual(
    Array.from({ length: 5000 }, (_, i) => `client/${i + 1001}`),
  );
});

const providerToken = Buffer.from('{"id":"g-9","name":"Nora"}').toString('base64url');

// Anna already has quiz answers, so hers must win over the guest's. The other accounts have none
// and take over "Banjo".
test.each<[way: string, call: string, sent: Fields, answers: string[]]>([
  ['a sign-up', 'POST /auth/login', { username: 'nora', email: 'n@example.test', password: 'a' }, ['Banjo']],
  ['a sign-up with only an email address', 'POST /auth/login', { email: 'n@example.test', type: 'email' }, ['Banjo']],
  ['a sign-in with a provider', 'POST /auth/oauth', { provider: 'google', access_token: providerToken }, ['Banjo']],
  ['a sign-in', 'PUT /auth/login', { field: 'ben', password: 'practice-1' }, ['Banjo']],
  ['a sign-in with saved answers', 'PUT /auth/login', { field: 'anna', password: 'practice-1' }, ['Piano', 'Cello']],
])(
  "%s moves the guest's data to the account, but keeps existing quiz answers",
  async (_way, endpoint, fields, answers) => {
    const headers = createApiKeyHeaders('shared');
    const guestAnswers = '[{"quiz_page_id":37,"values":[388],"type":"question"}]';
    // An empty token makes this a guest's request, so the answers are stored under the client id
    // in `headers`.
    await send('POST /quiz/question-answer', { quiz_id: 25, answers: guestAnswers }, '', headers);
    await send('GET /ebook/info', { id: 407 }, '', headers);
    const { token } = (await send(endpoint, fields, '', headers)).body;

    // Without a token, this reads what the guest on the same client has. It returns undefined if
    // there are no answers.
    const getInstruments = async (userToken = '') => {
      const [page] = (await send('GET /quiz/question-answer', { key: 2 }, userToken, headers)).body;
      return page?.values.map(({ value }: { value: string }) => value);
    };
    const getLastOpened = async (userToken = '') =>
      (await send('GET /ebook/section/list', {}, userToken, headers)).body[0].data[0]?.id;
    expect([await getInstruments(token), await getLastOpened(token)]).toEqual([answers, 407]);
    // The guest's rows must be gone after the move, or the next person on this client would see
    // them.
    expect([await getInstruments(), await getLastOpened()]).toEqual([undefined, undefined]);
  },
);
