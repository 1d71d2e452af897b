import { beforeEach, expect, test } from 'vitest';
import { insertAll, createId, runInTransaction } from '../database/database';
import { callTestControl, type Fields, createApiKeyHeaders, send, createAccessToken } from '../testClient';

beforeEach(() => callTestControl('reset', {}));

const endpoints: [call: string, write: Fields, read: Fields][] = [
  ['/score/comment', { score_id: 2005 }, { score_id: 2005 }],
  ['/course/comment', { course_id: 304 }, { course_id: 304 }],
  ['/ebook/comment', { id: 402 }, { ebook_id: 402 }],
];

test.each(endpoints)('%s limits how much one user can write, without affecting others', async (call, fields) => {
  const [anna, ben] = [await createAccessToken(1), await createAccessToken(2)];
  const write = (token: string, body: string) => send(`POST ${call}`, { ...fields, body }, token);
  const { id } = (await write(anna, '山'.repeat(5000))).body;
  for (let i = 1; i < 30; i++) expect((await write(anna, 'short')).status).toBe(200);
  const rejection = { status: 422, body: { message: expect.stringMatching(/^You have written too much/) } };
  expect(await write(anna, 'short')).toMatchObject(rejection);
  expect(await write(ben, 'short')).toMatchObject({ status: 200 });

  await send(`DELETE ${call}`, call.startsWith('/ebook') ? { id } : { comment_id: id }, anna);
  expect(await write(anna, 'x'.repeat(9900))).toMatchObject(rejection);
  expect((await write(anna, 'short')).status).toBe(200);
});

test.each(endpoints)('%s replaces a text that is sent again, and counts only its new length', async (call, fields) => {
  const anna = await createAccessToken(1);
  const write = async (key: string, length: number) => {
    const headers = { ...createApiKeyHeaders(), 'Idempotency-Key': key };
    return (await send(`POST ${call}`, { ...fields, body: 'x'.repeat(length) }, anna, headers)).status;
  };
  expect([await write('a', 6000), await write('b', 10), await write('a', 9000)]).toEqual([200, 200, 200]);
  expect([await write('b', 2000), await write('a', 8000), await write('b', 2000)]).toEqual([422, 200, 200]);
});

test.each(endpoints.slice(0, 2))('a thread in %s is full after 30 comments', async (call, fields) => {
  const write = async (user: number, extraFields: Fields) =>
    send(`POST ${call}`, { ...fields, body: 'And then?', ...extraFields }, await createAccessToken(user));
  let { id: parent_id } = (await write(1, {})).body;
  const postReply = async (i: number) => {
    const { status, body } = await write(1 + (i % 2), { parent_id });
    parent_id = body.id ?? parent_id;
    return status;
  };
  for (let i = 1; i < 30; i++) expect(await postReply(i)).toBe(200);
  expect(await postReply(30)).toBe(422);
  expect((await write(1, {})).status).toBe(200);
});

test("a list without paging has a limited size, but contains the latest texts and the user's own", async () => {
  const anna = await createAccessToken(1);
  const write = async (call: string, fields: Fields, token = anna): Promise<number> =>
    (await send(`POST ${call}`, { body: 'First', ...fields }, token)).body.id;
  const questionId = await write('/course/comment', { course_id: 304 }, await createAccessToken(2));
  const replyId = await write('/course/comment', { course_id: 304, parent_id: questionId });
  const ownIds = [[questionId, replyId], [await write('/ebook/comment', { id: 402 })]];
  const createTexts = () =>
    Array.from({ length: 3000 }, (_, i) => ({
      id: createId(),
      songbook: 402,
      course: 304,
      author: 101 + (i % 59),
      body: '山'.repeat(1 + (i % 2) * 5000),
      dateCreated: 0,
      parent: null,
    }));
  runInTransaction(() => {
    insertAll('courseComments', createTexts());
    insertAll('reviews', createTexts());
  });
  for (const [i, [call, , fields]] of endpoints.slice(1).entries()) {
    const { body } = await send(`GET ${call}`, fields, anna);
    const ids = body.comments.map(({ id }: { id: number }) => id);
    expect(ids).toEqual(expect.arrayContaining(ownIds[i]!));
    expect(ids.length).toBeGreaterThan(20);
    expect(body.total_count).toBe(3000 + ownIds[i]!.length);
    expect(body.comments[0].id).toBeGreaterThan(body.comments[1].id);
    expect(Buffer.byteLength(JSON.stringify(body))).toBeLessThan(2_000_000);
  }
});
