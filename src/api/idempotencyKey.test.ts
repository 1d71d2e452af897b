import { beforeEach, describe, expect, test, vi } from 'vitest';
import { createStorage } from '@platform';
import { signIn, resetApp } from '@/modules/startedApp.test.setup';
import { callTestControl, getLoggedRequests, send, createAccessToken } from '../../service/testClient';
import { apiStoreChunk } from './apiStoreChunk';
import { legacyApi } from './legacyRequests';
import { getApi } from './setupApi';

vi.mock('@/core/wait', () => ({ wait: async () => {} }));

beforeEach(async () => {
  await resetApp();
  await signIn(1);
});

type Fields = Record<string, string | number>;
const postByApi = {
  client: (url: string, payload: Fields, key?: string) => getApi().post<object>({ url, payload, key, needs: [] }),
  older: (url: string, payload: Fields, key?: string) =>
    legacyApi.post<object>({ url, payload, key, needs: [], askForRetry: false }),
};

/** Lets the service handle the next requests, but drops its responses: by default 3, so that every attempt fails. */
const dropResponses = (path: string, times = 3) =>
  callTestControl('next', { path: `/v2${path}`, drop: 'after', times });
const getKeys = async (path: string) =>
  (await getLoggedRequests(`/v2${path}`, 'POST')).map(({ headers }) => String(headers['idempotency-key']));

describe.each(['client', 'older'] as const)('the %s API', (api) => {
  const postComment = (body: string, key?: string) => postByApi[api]('/score/comment', { score_id: 1009, body }, key);
  async function readComments() {
    const { body } = await send('GET /score/comment', { score_id: 1009 });
    return (body.comments as { body: string }[]).map((comment) => comment.body);
  }

  test('resends a change whose response is lost, and the service applies it once', async () => {
    await dropResponses('/score/comment', 2);
    expect(await postComment('Bar 12')).toMatchObject({ id: expect.any(Number) });
    const [key, ...otherKeys] = await getKeys('/score/comment');
    expect(key).toMatch(/^"[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}"$/);
    expect(otherKeys).toEqual([key, key]);
    expect(await readComments()).toEqual(['Bar 12']);
  });

  test('creates no duplicate if a comment is sent again with its key, but updates its text', async () => {
    await dropResponses('/score/comment');
    await expect(postComment('Bar 12', 'a')).rejects.toThrow();
    await postComment('Bar 12', 'a');
    expect(await readComments()).toEqual(['Bar 12']);
    await postComment('Bar 13', 'a');
    expect(await readComments()).toEqual(['Bar 13']);
    await postComment('Bar 13', 'b');
    await postComment('Bar 13');
    expect(await readComments()).toEqual(['Bar 13', 'Bar 13', 'Bar 13']);
  });

  test('can add a favorite again after another device has removed it, even if the first response was lost', async () => {
    const addFavorite = () => postByApi[api]('/collection/favorites', { score_id: 1009 });
    await dropResponses('/collection/favorites');
    await expect(addFavorite()).rejects.toThrow();
    await send('DELETE /collection/favorites', { score_id: 1009 }, await createAccessToken(1));
    await addFavorite();
    const { body } = await send('GET /score/info', { id: 1009 }, await createAccessToken(1));
    expect(body).toMatchObject({ is_favorite: true });
  });
});

test.each([
  ['client', (params: Fields) => getApi().delete({ url: '/collection/set', params, needs: [] })],
  ['older', (params: Fields) => legacyApi.delete({ url: '/collection/set', params, needs: [] })],
])('with the %s API, deleting a set succeeds even if another device has already deleted it', async (_, deleteSet) => {
  const { id } = (await postByApi.client('/collection/set', { title: 'Mine' })) as { id: number };
  await send('DELETE /collection/set', { set_id: id }, await createAccessToken(1));
  expect(await deleteSet({ set_id: id })).toEqual({});

  const { id: foreignSetId } = (await send('POST /collection/set', { title: 'Hers' }, await createAccessToken(2)))
    .body as Fields;
  await expect(deleteSet({ set_id: foreignSetId! })).rejects.toMatchObject({ status: 403 });
});

test('deleting an account succeeds even if the first response is lost', async () => {
  await dropResponses('/user/me', 1);
  expect(await getApi().delete<object>({ url: '/user/me', needs: [] })).toEqual({});
});

test('a sign-up without a password can be sent again if its response was lost', async () => {
  await resetApp();
  const signUp = () => postByApi.client('/auth/login', { email: 'new@example.test', type: 'email' }, 'a form');
  await dropResponses('/auth/login');
  await expect(signUp()).rejects.toThrow();
  expect(await signUp()).toMatchObject({ token: expect.any(String) });
});

test('unconfirmed changes that earlier versions stored are deleted from the device', () => {
  const storage = createStorage('1-persist');
  storage.set('api_modules', { openChanges: [{ id: 'a', content: 'body=Bar+12' }] });
  apiStoreChunk.setInitialState(undefined, 'modules'); // as each start does
  expect(storage.keys()).not.toContain('api_modules');
});
