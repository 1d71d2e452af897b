import { beforeEach, expect, test } from 'vitest';
import { callTestControl, type Fields, createApiKeyHeaders, send, createAccessToken } from '../testClient';

let anna: string;
beforeEach(async () => {
  await callTestControl('reset', {});
  anna = await createAccessToken(1);
});

const withKey = (key: string) => ({ ...createApiKeyHeaders(), 'Idempotency-Key': key });
const key = '"8e03978e-40d5-43e8"';
const sendKeyed = (call: string, fields: Fields = {}, token = '') => send(call, fields, token, withKey(key));

const fields = { title: 'Evenings' };

test.each<[string, 'the same set' | 'a new set', { fields?: Fields; user?: number; key?: string; after?: number }]>([
  ['unchanged in another session', 'the same set', {}],
  ['without quotes around the key', 'the same set', { key: '8e03978e-40d5-43e8' }],
  ['with other texts', 'the same set', { fields: { title: 'Mornings', description: 'Early' } }],
  ['by another user', 'a new set', { user: 2 }],
  ['with another key', 'a new set', { key: '"b"' }],
  ['after a day', 'a new set', { after: 24 * 3600 }],
])('a request to create a set, repeated %s, returns %s', async (_how, expected, again) => {
  const first = await sendKeyed('POST /collection/set', fields, anna);
  await callTestControl('settings', { clock_shift_s: again.after ?? 0 });
  const { status, body } = await send(
    'POST /collection/set',
    again.fields ?? fields,
    await createAccessToken(again.user ?? 1),
    withKey(again.key ?? key),
  );
  expect({ status, isFirst: body.id === first.body.id }).toEqual({ status: 200, isFirst: expected !== 'a new set' });
  expect(body).toMatchObject(again.fields ?? fields);
});

test.each([
  ['POST /score/comment', 'comment_id', { score_id: 1009 }],
  ['POST /ebook/comment', 'id', { id: 401 }],
  ['POST /course/comment', 'comment_id', { course_id: 304 }],
  ['POST /collection/set', 'set_id', { title: 'Evenings' }],
])('after an entry is deleted, repeating %s twice creates only one new entry', async (call, idField, subject) => {
  const post = (body: string) => sendKeyed(call, { ...subject, body }, anna);
  const { body: deleted } = await post('Bar 12');
  await send(call.replace('POST', 'DELETE'), { [idField]: deleted.id }, anna);
  const { body: made } = await post('Bar 12');
  const { body: changed } = await post('Bar 13');
  expect(made.id).not.toBe(deleted.id);
  expect(changed).toEqual({ ...made, ...('body' in made && { body: 'Bar 13' }) });
});

test('a sign-up that is repeated at once or later creates one account and returns the same session', async () => {
  const signUp = () =>
    sendKeyed('POST /auth/login', { username: 'nora', email: 'nora@example.test', password: 'quaver' });
  const [first, second] = await Promise.all([signUp(), signUp()]);
  expect(first).toMatchObject({ status: 200, body: { is_new_user: true } });
  expect(second.body).toEqual(first.body);
  expect((await signUp()).body).toEqual(first.body);
});

test('repeating the deletion of an account succeeds only with the same key and token', async () => {
  expect((await sendKeyed('DELETE /user/me', {}, anna)).status).toBe(200);
  expect(await sendKeyed('DELETE /user/me', {}, anna)).toMatchObject({ status: 200, body: {} });
  expect((await send('DELETE /user/me', {}, anna, withKey('"b"'))).status).toBe(401);
  expect((await sendKeyed('DELETE /user/me', {}, 'forged')).status).toBe(401);
});

test('a request that failed is handled again if it is repeated', async () => {
  const rename = () => sendKeyed('PUT /collection/set', { set_id: 900_001, title: 'Mornings' }, anna);
  expect((await rename()).status).toBe(404);
  await send('POST /collection/set', fields, anna);
  expect((await rename()).status).toBe(200);
});
