/*
 * Sends real requests to check how much text a user can write in one place, how long a thread can
 * get and how much an unpaged list returns. The data is reset before each test, so totals start
 * from the same state. The expected statuses follow from the limits in `textLimits.ts`, where a
 * line counts as at least 40 characters.
 */
import { beforeEach, expect, test } from 'vitest';
import { insertAll, createId, runInTransaction } from '../database/database';
import { callTestControl, type Fields, createApiKeyHeaders, send, createAccessToken } from '../testClient';

beforeEach(() => callTestControl('reset', {}));

/**
 * The order matters: the thread test takes the first two entries and the list test the last two,
 * matched by index with `ownIds`. Write and read fields are separate because `/ebook/comment`
 * takes `id` in one case and `ebook_id` in the other.
 */
const endpoints: [call: string, write: Fields, read: Fields][] = [
  ['/score/comment', { score_id: 2005 }, { score_id: 2005 }],
  ['/course/comment', { course_id: 304 }, { course_id: 304 }],
  ['/ebook/comment', { id: 402 }, { ebook_id: 402 }],
];

test.each(endpoints)('%s limits how much one user can write, without affecting others', async (path, fields) => {
  const [annaToken, benToken] = [await createAccessToken(1), await createAccessToken(2)];
  const postText = (token: string, body: string) => send(`POST ${path}`, { ...fields, body }, token);
  const { id } = (await postText(annaToken, '山'.repeat(5000))).body;
  // Anna now has 30 texts but only 5000 + 29 × 40 = 6160 characters, so the next rejection is due
  // to their number.
  for (let i = 1; i < 30; i++) expect((await postText(annaToken, 'short')).status).toBe(200);
  const rejection = { status: 422, body: { message: expect.stringMatching(/^You have written too much/) } };
  expect(await postText(annaToken, 'short')).toMatchObject(rejection);
  expect(await postText(benToken, 'short')).toMatchObject({ status: 200 });

  // Leaves 29 short texts, which count as 1160 characters. From here on only length can cause a
  // rejection: 9900 is too much, and so are 244 nearly empty lines, which count as 9760.
  await send(`DELETE ${path}`, path.startsWith('/ebook') ? { id } : { comment_id: id }, annaToken);
  for (const body of ['x'.repeat(9900), `x${'\n'.repeat(243)}x`])
    expect(await postText(annaToken, body)).toMatchObject(rejection);
  // Each line has 39 characters and counts as 40, like the empty last one: 201 × 40 + 1160 = 9200,
  // which fits.
  const poem = 'The moon has risen, golden stars appear\n'.repeat(200);
  expect((await postText(annaToken, poem)).status).toBe(200);
});

test.each(endpoints)('%s replaces a text that is sent again, and counts only its new length', async (path, fields) => {
  const annaToken = await createAccessToken(1);
  const postText = async (key: string, length: number) => {
    const headers = { ...createApiKeyHeaders(), 'Idempotency-Key': key };
    return (await send(`POST ${path}`, { ...fields, body: 'x'.repeat(length) }, annaToken, headers)).status;
  };
  expect([await postText('a', 6000), await postText('b', 10), await postText('a', 9000)]).toEqual([200, 200, 200]);
  // With "a" at 9000, 2000 more for "b" is too much. Once "a" shrinks to 8000, the total is
  // exactly 10,000, which is still allowed.
  expect([await postText('b', 2000), await postText('a', 8000), await postText('b', 2000)]).toEqual([422, 200, 200]);
});

test.each(endpoints.slice(0, 2))('a thread in %s is full after 30 comments', async (path, fields) => {
  const postText = async (userId: number, extraFields: Fields) =>
    send(`POST ${path}`, { ...fields, body: 'And then?', ...extraFields }, await createAccessToken(userId));
  let { id: parent_id } = (await postText(1, {})).body;
  // Replies to the latest comment, so the thread gets deeper each time. The two users alternate
  // and write 15 comments each, which keeps them below their own limit of 30. A rejected reply has
  // no id, so the parent stays.
  const postReply = async (i: number) => {
    const { status, body } = await postText(1 + (i % 2), { parent_id });
    parent_id = body.id ?? parent_id;
    return status;
  };
  for (let i = 1; i < 30; i++) expect(await postReply(i)).toBe(200);
  expect(await postReply(30)).toBe(422);
  expect((await postText(1, {})).status).toBe(200);
});

test("a list without paging has a limited size, but contains the latest texts and the user's own", async () => {
  const annaToken = await createAccessToken(1);
  const postText = async (path: string, fields: Fields, token = annaToken): Promise<number> =>
    (await send(`POST ${path}`, { body: 'First', ...fields }, token)).body.id;
  const questionId = await postText('/course/comment', { course_id: 304 }, await createAccessToken(2));
  const replyId = await postText('/course/comment', { course_id: 304, parent_id: questionId });
  const ownIds = [[questionId, replyId], [await postText('/ebook/comment', { id: 402 })]];
  // Inserted directly, because the API would stop each of the 59 authors at 30 texts. Bodies
  // alternate between 3 and 15,003 bytes, so the byte limit of a page is reached after about 26
  // texts, long before the limit of 150.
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
  for (const [i, [path, , fields]] of endpoints.slice(1).entries()) {
    const { body } = await send(`GET ${path}`, fields, annaToken);
    const ids = body.comments.map(({ id }: { id: number }) => id);
    // These are older than the 3000 inserted texts, so they're only found because the user's own
    // texts are added to the page. For the course, that includes the question that Anna replied
    // to.
    expect(ids).toEqual(expect.arrayContaining(ownIds[i]!));
    expect(ids.length).toBeGreaterThan(20);
    expect(body.total_count).toBe(3000 + ownIds[i]!.length);
    expect(body.comments[0].id).toBeGreaterThan(body.comments[1].id);
    expect(Buffer.byteLength(JSON.stringify(body))).toBeLessThan(2_000_000);
  }
});
