/*
 * Tests how requests are let in: how the API key is computed, which check answers first when
 * several would fail, and which clock the key follows. The first test calls the function directly,
 * while the others send requests to the service. The last one also shifts the service's clock, so
 * it resets the service at the end.
 */
import { expect, test } from 'vitest';
import { callTestControl, createApiKeyHeaders, send, createAccessToken } from '../testClient';
import { computeApiKey } from './access';

test('the API key is a hash of the client id and the hour, which has no leading zero', () => {
  // One minute before the hour changes, so adding 60,000 ms has to give another key. The hashed
  // text ends in ":7", not ":07".
  const timestamp = Date.UTC(2026, 2, 5, 7, 59);
  const key = '4cfdbf7b15ed3e63d8a11286fa0af1f1af5ac14f4a2c38c41833ddd7b0d6c626';
  expect(computeApiKey('client', timestamp)).toBe(key);
  expect(computeApiKey('client', timestamp + 60_000)).not.toBe(key);
});

test('the path, API key, token, sign-in, fields and object of a request are checked in this order', async () => {
  const annaToken = await createAccessToken(1);
  const fields = { id: 'NaN', rating: 5 };
  const steps: [status: number, ...request: Parameters<typeof send>][] = [
    [404, 'POST /rating/nothing', fields, 'forged', {}],
    [404, 'PATCH /rating/score', fields, 'forged', {}],
    [498, 'POST /rating/score', fields, 'forged', {}],
    [498, 'POST /rating/score', fields, 'forged', { ...createApiKeyHeaders(), 'X-VL-CLIENT-ID': 'other' }],
    [401, 'POST /rating/score', fields, 'forged'],
    [403, 'POST /rating/score', { id: 'NaN' }],
    [422, 'POST /rating/score', { ...fields, rating: 6 }, annaToken],
    [404, 'POST /rating/score', fields, annaToken],
    [200, 'POST /rating/score', { ...fields, id: 1001 }, annaToken],
  ];
  // The request is on both sides of the comparison so that a failure shows which step it was.
  for (const [status, ...request] of steps)
    expect([request, (await send(...request)).status]).toEqual([request, status]);
});

test("the API key uses the service's clock, which clients can read without a valid key", async () => {
  await callTestControl('settings', { clock_shift_s: 7200 });
  expect((await send('GET /statistic/statistic', {}, '', createApiKeyHeaders())).status).toBe(200);
  const wrongHeaders = { 'X-VL-CLIENT-ID': 'a', 'X-VL-API-KEY': computeApiKey('a', Date.now()) };
  expect((await send('GET /statistic/statistic', {}, '', wrongHeaders)).status).toBe(498);
  const { status, body } = await send('GET /common/hello', {}, 'forged', wrongHeaders);
  expect(status).toBe(200);
  // A precision of -1 allows a difference of less than 5 seconds, which leaves time for the
  // request.
  expect(body.timestamp - Date.now() / 1000).toBeCloseTo(7200, -1);
  await callTestControl('reset', {});
});
