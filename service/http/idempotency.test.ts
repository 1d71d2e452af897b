import { beforeEach, expect, test } from 'vitest';
import { callTestControl, type Fields, apiKeyHeaders, send, createUserToken } from '../testClient';

let anna: string;
beforeEach(async () => {
  await callTestControl('reset', {});
  anna = await createUserToken(1);
});

const withKey = (key: string) => ({ ...apiKeyHeaders(), 'Idempotency-Key': key });
const key = '"8e03978e-40d5-43e8"';
const sendKeyed = (call: string, fields: Fields = {}, token = '') => send(call, fields, token, withKey(key));

const fields = { title: 'Evenings' };

test.each<[string, 'the same set' | 'a new set', { fields?: Fields; user?: number; key?: string; after?: number }]>([
  ['as it was, in another session', 'the same set', {}],
  ['without the quotes', 'the same set', { key: '8e03978e-40d5-43e8' }],
  ['with other words, which it has then', 'the same set', { fields: { title: 'Mornings', description: 'Early' } }],
  ['by somebody else', 'a new set', { user: 2 }],
  ['with another key', 'a new set', { key: '"b"' }],
  ['after a day', 'a new set', { after: 24 * 3600 }],
])('what makes a set and is sent again %s gets %s', async (_how, expected, again) => {
  const first = await sendKeyed('POST /collection/set', fields, anna);
  await callTestControl('settings', { clock_shift_s: again.after ?? 0 });
  const { status, body } = await send(
    'POST /collection/set',
    again.fields ?? fields,
    await createUserToken(again.user ?? 1),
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
])('%s: what was deleted meanwhile is made anew, and is there once from then on', async (call, idField, subject) => {
  const post = (body: string) => sendKeyed(call, { ...subject, body }, anna);
  const { body: deleted } = await post('Bar 12');
  await send(call.replace('POST', 'DELETE'), { [idField]: deleted.id }, anna);
  const { body: made } = await post('Bar 12');
  const { body: changed } = await post('Bar 13');
  expect(made.id).not.toBe(deleted.id);
  expect(changed).toEqual({ ...made, ...('body' in made && { body: 'Bar 13' }) });
});

test('who signs up twice at once has one account and one session, and so has who asks again later', async () => {
  const signUp = () =>
    sendKeyed('POST /auth/login', { username: 'nora', email: 'nora@example.test', password: 'quaver' });
  const [first, second] = await Promise.all([signUp(), signUp()]);
  expect(first).toMatchObject({ status: 200, body: { is_new_user: true } });
  expect(second.body).toEqual(first.body);
  expect((await signUp()).body).toEqual(first.body);
});

test('a deleted account answers its owner once more, and nobody else', async () => {
  expect((await sendKeyed('DELETE /user/me', {}, anna)).status).toBe(200);
  expect(await sendKeyed('DELETE /user/me', {}, anna)).toMatchObject({ status: 200, body: {} });
  expect((await send('DELETE /user/me', {}, anna, withKey('"b"'))).status).toBe(401);
  expect((await sendKeyed('DELETE /user/me', {}, 'forged')).status).toBe(401);
});

test('what was refused is tried anew', async () => {
  const rename = () => sendKeyed('PUT /collection/set', { set_id: 900_001, title: 'Mornings' }, anna);
  expect((await rename()).status).toBe(404);
  await send('POST /collection/set', fields, anna);
  expect((await rename()).status).toBe(200);
});
