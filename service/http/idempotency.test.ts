import { beforeEach, expect, test } from 'vitest';
import { callTestControl, type Fields, createApiKeyHeaders, send, createAccessToken } from '../testClient';

let annaToken: string;
beforeEach(async () => {
  await callTestControl('reset', {});
  annaToken = await createAccessToken(1);
});

const createHeaders = (key: string) => ({ ...createApiKeyHeaders(), 'Idempotency-Key': key });
const key = '"8e03978e-40d5-43e8"';
const sendWithKey = (endpoint: string, fields: Fields = {}, token = '') =>
  send(endpoint, fields, token, createHeaders(key));

const fields = { title: 'Evenings' };

test.each<[string, 'the same set' | 'a new set', { fields?: Fields; user?: number; key?: string; delay?: number }]>([
  ['unchanged in another session', 'the same set', {}],
  ['without quotes around the key', 'the same set', { key: '8e03978e-40d5-43e8' }],
  ['with other texts', 'the same set', { fields: { title: 'Mornings', description: 'Early' } }],
  ['by another user', 'a new set', { user: 2 }],
  ['with another key', 'a new set', { key: '"b"' }],
  ['after a day', 'a new set', { delay: 24 * 3600 }],
])('a request to create a set, repeated %s, returns %s', async (_how, expected, secondRequest) => {
  const firstResponse = await sendWithKey('POST /collection/set', fields, annaToken);
  await callTestControl('settings', { clock_shift_s: secondRequest.delay ?? 0 });
  const { status, body } = await send(
    'POST /collection/set',
    secondRequest.fields ?? fields,
    await createAccessToken(secondRequest.user ?? 1),
    createHeaders(secondRequest.key ?? key),
  );
  expect({ status, isFirst: body.id === firstResponse.body.id }).toEqual({
    status: 200,
    isFirst: expected !== 'a new set',
  });
  expect(body).toMatchObject(secondRequest.fields ?? fields);
});

test.each([
  ['POST /score/comment', 'comment_id', { score_id: 1009 }],
  ['POST /ebook/comment', 'id', { id: 401 }],
  ['POST /course/comment', 'comment_id', { course_id: 304 }],
  ['POST /collection/set', 'set_id', { title: 'Evenings' }],
])('after an entry is deleted, repeating %s twice creates only one new entry', async (endpoint, idField, subject) => {
  const post = (body: string) => sendWithKey(endpoint, { ...subject, body }, annaToken);
  const { body: deletedEntry } = await post('Bar 12');
  await send(endpoint.replace('POST', 'DELETE'), { [idField]: deletedEntry.id }, annaToken);
  const { body: newEntry } = await post('Bar 12');
  const { body: changedEntry } = await post('Bar 13');
  expect(newEntry.id).not.toBe(deletedEntry.id);
  expect(changedEntry).toEqual({ ...newEntry, ...('body' in newEntry && { body: 'Bar 13' }) });
});

test('a sign-up that is repeated at once or later creates one account and returns the same session', async () => {
  const signUp = () =>
    sendWithKey('POST /auth/login', { username: 'nora', email: 'nora@example.test', password: 'quaver' });
  const [firstResponse, secondResponse] = await Promise.all([signUp(), signUp()]);
  expect(firstResponse).toMatchObject({ status: 200, body: { is_new_user: true } });
  expect(secondResponse.body).toEqual(firstResponse.body);
  expect((await signUp()).body).toEqual(firstResponse.body);
});

test('repeating the deletion of an account succeeds only with the same key and token', async () => {
  expect((await sendWithKey('DELETE /user/me', {}, annaToken)).status).toBe(200);
  expect(await sendWithKey('DELETE /user/me', {}, annaToken)).toMatchObject({ status: 200, body: {} });
  expect((await send('DELETE /user/me', {}, annaToken, createHeaders('"b"'))).status).toBe(401);
  expect((await sendWithKey('DELETE /user/me', {}, 'forged')).status).toBe(401);
});

test('a request that failed is handled again if it is repeated', async () => {
  const renameSet = () => sendWithKey('PUT /collection/set', { set_id: 900_001, title: 'Mornings' }, annaToken);
  expect((await renameSet()).status).toBe(404);
  await send('POST /collection/set', fields, annaToken);
  expect((await renameSet()).status).toBe(200);
});

test('repeating a request that had nothing to change doesn’t undo a later change', async () => {
  const score = { score_id: 2002 };
  const removeFavorite = () => sendWithKey('DELETE /collection/favorites', score, annaToken);
  await removeFavorite();
  await send('POST /collection/favorites', score, annaToken);
  await removeFavorite();
  expect((await send('GET /score/info', { id: 2002 }, annaToken)).body.is_favorite).toBe(true);
});
