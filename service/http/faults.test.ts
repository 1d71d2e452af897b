import type { AddressInfo } from 'node:net';
import { createAdaptorServer } from '@hono/node-server';
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest';
import { callTestControl, createApiKeyHeaders, send, service, createAccessToken } from '../testClient';

beforeEach(() => callTestControl('reset', {}));

const path = '/v2/score/info';
const getScoreInfo = (id = 1001) => send('GET /score/info', { id });

test('a fault applies to the requests that match it, and is listed until it is used up', async () => {
  await callTestControl('next', { path, status: 500, skip: 1, times: 2, where: { id: '1001' } });
  await callTestControl('next', { path: '/v2/score/*', status: 429, message: 'Slow down' });
  expect((await getScoreInfo(1002)).body.message).toBe('Slow down');
  expect((await callTestControl('next')).body.rules).toMatchObject([{ status: 500 }]);
  const statuses = [];
  for (const id of [1001, 1002, 1001, 1001, 1001]) statuses.push((await getScoreInfo(id)).status);
  expect(statuses).toEqual([200, 200, 500, 500, 200]);
  expect((await callTestControl('next')).body.rules).toEqual([]);
});

test("an injected error, response body or early disconnect prevents a change, but a late disconnect doesn't", async () => {
  const annaToken = await createAccessToken(1);
  const target = { method: 'POST', path: '/v2/score/comment' };
  const getCommentCount = async () => (await getScoreInfo()).body.comments_count;
  const postComment = () =>
    service.request(`/v2/score/comment?token=${annaToken}`, {
      method: 'POST',
      headers: createApiKeyHeaders(),
      body: 'score_id=1001&body=Hi',
    });
  const initialCount = await getCommentCount();

  await callTestControl('next', { ...target, status: 401 });
  const errorResponse = await postComment();
  expect([errorResponse.status, await errorResponse.json()]).toEqual([
    401,
    expect.objectContaining({ code: 'unknown' }),
  ]);
  await callTestControl('next', { ...target, body: '<html>' });
  const htmlResponse = await postComment();
  expect([htmlResponse.status, await htmlResponse.text()]).toEqual([200, '<html>']);
  await callTestControl('next', { ...target, drop: 'before' });
  expect((await postComment()).type).toBe('error');
  expect(await getCommentCount()).toBe(initialCount);

  await callTestControl('next', { ...target, drop: 'after' });
  expect((await postComment()).type).toBe('error');
  expect(await getCommentCount()).toBe(initialCount + 1);
});

test('test controls reject unknown fields, and requests that another website could send', async () => {
  expect((await callTestControl('next', { path, state: 500 })).status).toBe(422);
  expect((await service.request('/__test/reset', { method: 'POST' })).status).toBe(415);
});

describe('over a real connection', () => {
  const server = createAdaptorServer({ fetch: service.fetch });
  let address = '';
  beforeAll(async () => {
    await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
    address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  });
  afterAll(() => server.close());

  /** Requests a score with Node's `get`, because `fetch` doesn't use a connection in unit tests. */
  async function requestScore() {
    const { get } = await import('node:http');
    return new Promise<{ length: number; receivedBytes: number; isComplete: boolean; duration: number } | 'no answer'>(
      (resolve) => {
        const start = performance.now();
        get(`${address}${path}?id=1001`, { headers: createApiKeyHeaders() }, (response) => {
          let receivedBytes = 0;
          response.on('data', (chunk: Buffer) => (receivedBytes += chunk.length));
          response.on('error', () => undefined);
          response.on('close', () =>
            resolve({
              length: Number(response.headers['content-length']),
              receivedBytes,
              isComplete: response.complete,
              duration: performance.now() - start,
            }),
          );
        }).on('error', () => resolve('no answer'));
      },
    );
  }

  test('responses can be cut off, slowed down or dropped', async () => {
    await callTestControl('next', { path, drop: 1000 });
    expect(await requestScore()).toMatchObject({
      length: expect.toSatisfy((length) => length > 1500),
      receivedBytes: 1000,
      isComplete: false,
    });

    await callTestControl('next', { path, rate: 10_000 });
    const slowResponse = await requestScore();
    expect(slowResponse).toMatchObject({ isComplete: true, duration: expect.toSatisfy((duration) => duration > 90) });

    for (const drop of ['before', 'after']) {
      await callTestControl('next', { path, drop });
      expect(await requestScore()).toBe('no answer');
    }
    const { requests } = (await callTestControl('requests')).body;
    expect(requests.map(({ status }: { status: number | null }) => status)).toEqual([200, 200, null, null]);
    expect(await requestScore()).toMatchObject({ isComplete: true });
  });
});
