import { expect, test } from 'vitest';
import { callTestControl, apiKeyHeaders, send, createUserToken } from '../testClient';
import { createApiKey } from './access';

test('the key is the hash of client and hour, without a leading zero', () => {
  const inMarch = Date.UTC(2026, 2, 5, 7, 59);
  expect(createApiKey('client', inMarch)).toBe('4cfdbf7b15ed3e63d8a11286fa0af1f1af5ac14f4a2c38c41833ddd7b0d6c626');
  expect(createApiKey('client', inMarch + 60_000)).not.toBe(
    '4cfdbf7b15ed3e63d8a11286fa0af1f1af5ac14f4a2c38c41833ddd7b0d6c626',
  );
});

test('a request is checked for its path, its key, its token, its user, its fields and its object, in this order', async () => {
  const anna = await createUserToken(1);
  const fields = { id: 'NaN', rating: 5 };
  const steps: [status: number, ...request: Parameters<typeof send>][] = [
    [404, 'POST /rating/nothing', fields, 'forged', {}],
    [404, 'PATCH /rating/score', fields, 'forged', {}],
    [498, 'POST /rating/score', fields, 'forged', {}],
    [498, 'POST /rating/score', fields, 'forged', { ...apiKeyHeaders(), 'X-VL-CLIENT-ID': 'other' }],
    [401, 'POST /rating/score', fields, 'forged'],
    [403, 'POST /rating/score', { id: 'NaN' }],
    [422, 'POST /rating/score', { ...fields, rating: 6 }, anna],
    [404, 'POST /rating/score', fields, anna],
    [200, 'POST /rating/score', { ...fields, id: 1001 }, anna],
  ];
  for (const [status, ...request] of steps)
    expect([request, (await send(...request)).status]).toEqual([request, status]);
});

test('a client learns the hour from the service', async () => {
  await callTestControl('settings', { clock_shift_s: 7200 });
  expect((await send('GET /statistic/statistic', {}, '', apiKeyHeaders())).status).toBe(200);
  const wrong = { 'X-VL-CLIENT-ID': 'a', 'X-VL-API-KEY': createApiKey('a', Date.now()) };
  expect((await send('GET /statistic/statistic', {}, '', wrong)).status).toBe(498);
  const { status, body } = await send('GET /common/hello', {}, 'forged', wrong);
  expect(status).toBe(200);
  expect(body.timestamp - Date.now() / 1000).toBeCloseTo(7200, -1);
  await callTestControl('reset', {});
});
