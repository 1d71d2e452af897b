import { beforeEach, describe, expect, test, vi } from 'vitest';
import { webStorage } from '@platform/storage/webStorage';
import { succeeds } from '@/core';
import { signIn, startAnew } from '@/modules/startedApp.test.setup';
import { reloadPersistedState, resetStoreState, store } from '@/store';
import { control, getRequests } from '../../service/testClient';
import { baseResponse, getResponseJSON } from './olderRequests';
import { draftsStoreChunk } from './patterns/drafts';
import { getApi } from './setupApi';

vi.mock('@/core/wait', () => ({ wait: async () => {} }));

beforeEach(async () => {
  await startAnew();
  await signIn(1);
});

type Fields = Record<string, string | number>;
const ways = {
  client: (url: string, payload: Fields) => getApi().post<object>({ url, payload, needs: [] }),
  async older(url: string, fields: Fields) {
    const response = await baseResponse(url, fields, 'post', undefined, { askForRetry: false });
    if (!response?.ok) throw new Error(`${response?.status}`);
    return getResponseJSON(response);
  },
};
const { client } = ways;

/** The work is done, but its answer gets lost: of all three sendings, or of so many. */
const loseAnswers = (path: string, times = 3) => control('next', { path: `/v2${path}`, drop: 'after', times });
const getKeys = async (path: string) =>
  (await getRequests(`/v2${path}`)).map(({ headers }) => String(headers['idempotency-key']));

const comment = { score_id: 1001, body: 'Bar 12' };
const post = (way: keyof typeof ways = 'client') => ways[way]('/score/comment', comment);
async function readOwnComments() {
  const { comments } = await getApi().get<{ comments: { id: number }[] }>({
    url: '/score/comment',
    params: { score_id: 1001 },
    needs: ['comments'],
  });
  return comments.filter((other) => JSON.stringify(other).includes(comment.body));
}
const countComments = async () => (await readOwnComments()).length;

describe.each(['client', 'older'] as const)('by the way "%s"', (way) => {
  test('a change whose answer is lost is repeated, done once, and answered as the first time', async () => {
    await loseAnswers('/score/comment', 2);
    expect(await post(way)).toMatchObject({ id: expect.any(Number) });
    const [key, ...others] = await getKeys('/score/comment');
    expect(key).toMatch(/^"[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}"$/);
    expect(others).toEqual([key, key]);
    expect(await countComments()).toBe(1);
  });

  test('a form that is sent again as it was counts once, after a restart too; once answered, it is a new one', async () => {
    await loseAnswers('/score/comment');
    await expect(post(way)).rejects.toThrow();
    store.dispatch(resetStoreState());
    store.dispatch(reloadPersistedState());
    await post(way);
    expect(await countComments()).toBe(1);
    await post(way);
    expect(await countComments()).toBe(2);
  });
});

test.each([
  ['', {}],
  [', with a comment', { score_comment_id: 10148 }],
])('what has been changed again since is done anew%s', async (_, second) => {
  const rate = (rating: number) => client('/rating/score', { id: 1008, rating, ...(rating === 3 && second) });
  await loseAnswers('/rating/score');
  await expect(rate(5)).rejects.toThrow();
  await rate(3);
  await rate(5);
  const score = await getApi().get<object>({ url: '/score/info', params: { id: 1008 }, needs: [] });
  expect(score).toMatchObject({ rating: { user_rating: 5 } });
});

test('a comment that seemed lost counts once, also when another one was posted before it is sent again', async () => {
  await loseAnswers('/score/comment');
  await expect(post()).rejects.toThrow();
  await client('/score/comment', { score_id: 1001, body: 'Another' });
  await post();
  expect(await countComments()).toBe(1);
});

test('a draft that seemed lost counts once; the same words written anew are another comment', async () => {
  const { endSending, keep, startSending } = draftsStoreChunk.actions;
  async function send(id: string) {
    store.dispatch(startSending(id));
    const isTaken = await succeeds(post());
    store.dispatch(endSending({ sentId: id, isTaken }));
  }
  const write = (id: string, text = comment.body) =>
    store.dispatch(keep({ id, text, target: 7, subject: 'score 1001' }));

  write('first');
  await loseAnswers('/score/comment');
  await send('first');
  await send('first');
  expect(await countComments()).toBe(1);

  write('second');
  await loseAnswers('/score/comment');
  await send('second');
  write('second', '');
  write('third');
  await send('third');
  expect(await countComments()).toBe(3);
});

test('a comment that was posted, although it seemed lost, and then deleted can be written anew', async () => {
  await loseAnswers('/score/comment');
  await expect(post()).rejects.toThrow();
  const [posted] = await readOwnComments();
  await getApi().delete<object>({ url: '/score/comment', params: { comment_id: posted!.id }, needs: [] });
  await post();
  expect(await readOwnComments()).toHaveLength(1);
});

test('who signs up with an address alone gets in, also when the answer was lost and a log-in refused since', async () => {
  await startAnew();
  const signUp = () => client('/auth/login', { email: 'new@example.test', type: 'email' });
  await loseAnswers('/auth/login');
  await expect(signUp()).rejects.toThrow();
  await expect(
    getApi().put({ url: '/auth/login', payload: { field: 'new@example.test', password: 'secret-1' } }),
  ).rejects.toMatchObject({ status: 403 });
  expect(await signUp()).toMatchObject({ token: expect.any(String) });
});

test('an account whose deletion was answered late is deleted, and no password stays on the device', async () => {
  await loseAnswers('/user/me', 1);
  expect(await getApi().delete<object>({ url: '/user/me', needs: [] })).toEqual({});
  await loseAnswers('/auth/login');
  await expect(client('/auth/login', { email: 'new@example.test', password: 'secret-1' })).rejects.toThrow();
  const stored = Array.from({ length: webStorage.length }, (_, index) => webStorage.getItem(webStorage.key(index)!));
  expect(stored.join()).not.toContain('secret-1');
});
