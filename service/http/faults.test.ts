import type { AddressInfo } from 'node:net';
import { createAdaptorServer } from '@hono/node-server';
import { afterAll, beforeAll, beforeEach, describe, expect, test } from 'vitest';
import { callTestControl, createApiKeyHeaders, send, service, createAccessToken } from '../testClient';

beforeEach(() => callTestControl('reset', {}));

const path = '/v2/score/info';
const info = (id = 1001) => send('GET /score/info', { id });

test('a fault applies to the requests that match it, and is listed until it is used up', async () => {
  await callTestControl('next', { path, status: 500, skip: 1, times: 2, where: { id: '1001' } });
  await callTestControl('next', { path: '/v2/score/*', status: 429, message: 'Slow down' });
  expect((await info(1002)).body.message).toBe('Slow down');
  expect((await callTestControl('next')).body.rules).toMatchObject([{ status: 500 }]);
  const statuses = [];
  for (const id of [1001, 1002, 1001, 1001, 1001]) statuses.push((await info(id)).status);
  expect(statuses).toEqual([200, 200, 500, 500, 200]);
  expect((await callTestControl('next')).body.rules).toEqual([]);
});

test("an injected error, response body or early disconnect prevents a change, but a late disconnect doesn't", async () => {
  const anna = await createAccessToken(1);
  const where = { method: 'POST', path: '/v2/score/comment' };
  const count = async () => (await info()).body.comments_count;
  const comment = () =>
    service.request(`/v2/score/comment?token=${anna}`, {
      method: 'POST',
      headers: createApiKeyHeaders(),
      body: 'score_id=1001&body=Hi',
    });
  const before = await count();

  await callTestControl('next', { ...where, status: 401 });
  const refused = await comment();
  expect([refused.status, await refused.json()]).toEqual([401, expect.objectContaining({ code: 'unknown' })]);
  await callTestControl('next', { ...where, body: '<html>' });
  const page = await comment();
  expect([page.status, await page.text()]).toEqual([200, '<html>']);
  await callTestControl('next', { ...where, drop: 'before' });
  expect((await comment()).type).toBe('error');
  expect(await count()).toBe(before);

  await callTestControl('next', { ...where, drop: 'after' });
  expect((await comment()).type).toBe('error');
  expect(await count()).toBe(before + 1);
});

test('test controls reject unknown fields, and requests that another website could send', async () => {
  expect((await callTestControl('next', { path, state: 500 })).status).toBe(422);
  expect((await service.request('/__test/reset', { method: 'POST' })).status).toBe(415);
});

describe('over a real connection', () => {
  const server = createAdaptorServer({ fetch: service.fetch });
  let address = '';
  beforeAll(async () => {
    await new Promise<void>((done) => server.listen(0, '127.0.0.1', done));
    address = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
  });
  afterAll(() => server.close());

  /** Requests a score with Node's `get`, because `fetch` doesn't use a connection in unit tests. */
  async function read() {
    const { get } = await import('node:http');
    return new Promise<{ length: number; bytes: number; isWhole: boolean; took: number } | 'no answer'>((done) => {
      const start = performance.now();
      get(`${address}${path}?id=1001`, { headers: createApiKeyHeaders() }, (response) => {
        let bytes = 0;
        response.on('data', (chunk: Buffer) => (bytes += chunk.length));
        response.on('error', () => undefined);
        response.on('close', () =>
          done({
            length: Number(response.headers['content-length']),
            bytes,
            isWhole: response.complete,
            took: performance.now() - start,
          }),
        );
      }).on('error', () => done('no answer'));
    });
  }

  test('responses can be cut off, slowed down or dropped', async () => {
    await callTestControl('next', { path, drop: 1000 });
    expect(await read()).toMatchObject({
      length: expect.toSatisfy((length) => length > 1500),
      bytes: 1000,
      isWhole: false,
    });

    await callTestControl('next', { path, rate: 10_000 });
    const slow = await read();
    expect(slow).toMatchObject({ isWhole: true, took: expect.toSatisfy((took) => took > 90) });

    for (const drop of ['before', 'after']) {
      await callTestControl('next', { path, drop });
      expect(await read()).toBe('no answer');
    }
    const { requests } = (await callTestControl('requests')).body;
    expect(requests.map(({ status }: { status: number | null }) => status)).toEqual([200, 200, null, null]);
    expect(await read()).toMatchObject({ isWhole: true });
  });
});
