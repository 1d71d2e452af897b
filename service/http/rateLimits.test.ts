import { afterEach, beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { callTestControl, type Fields, createApiKeyHeaders, send, service, createAccessToken } from '../testClient';

beforeEach(async () => {
  await callTestControl('reset', {});
  vi.useFakeTimers({ toFake: ['setTimeout'] }).setTimerTickMode('nextTimerAsync');
});
afterEach(() => void vi.useRealTimers());

async function sendForm(
  method: string,
  path: string,
  fields: Record<string, string>,
  remoteAddress: string,
  token = '',
  forwardedAddresses = '',
  httpVersion = '1.1',
) {
  const env = { incoming: { httpVersion, socket: { remoteAddress } } };
  const headers = { ...createApiKeyHeaders(), 'X-Forwarded-For': forwardedAddresses };
  const init = { method, headers, body: new URLSearchParams(fields) };
  return (await service.request(`/v2${path}?token=${token}`, init, env)).status;
}
const signIn = (nameOrEmail: string, password: string, address: string) =>
  sendForm('PUT', '/auth/login', { field: nameOrEmail, password }, address);

test('ten wrong passwords block only sign-ins to the same account from the same IP address', async () => {
  const [guesserAddress, otherAddress] = ['192.0.2.1', '192.0.2.2'];
  const guesses = await Promise.all(Array.from({ length: 15 }, (_, i) => signIn('anna', `guess-${i}`, guesserAddress)));
  expect(guesses.filter((status) => status === 403)).toHaveLength(10);
  expect(guesses.filter((status) => status === 429)).toHaveLength(5);

  const correctPassword = 'practice-1';
  expect(await signIn('Anna@example.test', correctPassword, guesserAddress)).toBe(429);
  expect(await signIn('ben', correctPassword, guesserAddress)).toBe(200);
  expect(await signIn('anna', correctPassword, otherAddress)).toBe(200);
  await callTestControl('settings', { clock_shift_s: 601 });
  expect(await signIn('anna', correctPassword, guesserAddress)).toBe(200);
});

test('behind a proxy, wrong passwords only block the network that sends them, up to a hundred from all networks', async () => {
  const signInByProxy = (password: string, network: number, device = 0) => {
    const forwardedAddresses = `forged, 2001:db8:0:${network}::${device}`;
    return sendForm('PUT', '/auth/login', { field: 'anna', password }, '127.0.0.1', '', forwardedAddresses);
  };
  const guess = (count: number, networkCount: number) =>
    Promise.all(Array.from({ length: count }, (_, i) => signInByProxy('guess', i % networkCount, i)));
  await guess(11, 1);
  expect(await signInByProxy('practice-1', 0)).toBe(429);
  expect(await signInByProxy('practice-1', 1)).toBe(200);
  await guess(120, 20);
  expect(await signInByProxy('practice-1', 21)).toBe(429);
});

test('a client can’t avoid the limit by sending false addresses through an nginx that forwards them', async () => {
  const guess = (_: unknown, i: number) =>
    sendForm('PUT', '/auth/login', { field: 'anna', password: 'guess' }, '127.0.0.1', '', `192.0.2.${i}`, '1.0');
  expect(await Promise.all(Array.from({ length: 11 }, guess))).toContain(429);
});

test('correcting a fast clock doesn’t extend the wait after wrong passwords', async () => {
  const clockSpy = vi.spyOn(Date, 'now').mockReturnValue(Date.now() + 365 * 24 * 3600 * 1000);
  onTestFinished(() => clockSpy.mockRestore());
  const guessPassword = () => signIn('anna', 'guess', '192.0.2.1');
  expect(new Set(await Promise.all(Array.from({ length: 11 }, guessPassword)))).toEqual(new Set([403, 429]));
  clockSpy.mockRestore();
  await callTestControl('settings', { clock_shift_s: 601 });
  expect(await guessPassword()).toBe(403);
});

test('a correct password resets the number of tries', async () => {
  for (let i = 0; i < 12; i++) {
    expect(await signIn('anna', 'practise-1', '')).toBe(403);
    expect(await signIn('anna', 'practice-1', '')).toBe(200);
  }
});

test('thirty sign-ins to one account at the same time succeed, except those with a wrong password', async () => {
  const passwords = Array.from({ length: 30 }, (_, i) => (i % 10 ? 'practice-1' : 'practise-1'));
  const statuses = await Promise.all(passwords.map((password) => signIn('anna', password, '192.0.2.1')));
  expect(statuses).toEqual(passwords.map((password) => (password === 'practice-1' ? 200 : 403)));
});

test('many sign-ins from one IP address do not delay a sign-in from another address', async () => {
  const order: string[] = [];
  const recordSignIn = async (name: string, address: string) => {
    await signIn(name, 'practice-1', address);
    order.push(name);
  };
  await Promise.all([
    ...Array(40)
      .fill('nobody')
      .map((name) => recordSignIn(name, '192.0.2.1')),
    recordSignIn('anna', '192.0.2.2'),
  ]);
  expect(order.indexOf('anna')).toBeLessThan(10);
});

/** Repeats a request until it fails, at most 1000 times. Resolves to the number of successes. */
async function repeatUntilFailure(sendRequest: (i: number) => Promise<number>) {
  let successCount = 0;
  while (successCount < 1000 && (await sendRequest(successCount)) === 200) successCount++;
  return successCount;
}

test.each<[string, (i: number) => Fields]>([
  ['POST /score/comment', (i) => ({ score_id: 2001 + i, body: 'Again' })],
  ['POST /collection/set', () => ({ title: 'Again' })],
])('%s in a loop is rejected after 300 requests, but only for that user', async (endpoint, getFields) => {
  const [annaToken, benToken] = [await createAccessToken(1), await createAccessToken(2)];
  expect(await repeatUntilFailure(async (i) => (await send(endpoint, getFields(i), annaToken)).status)).toBe(300);
  expect(await send(endpoint, getFields(0), annaToken)).toMatchObject({
    status: 429,
    body: { code: 'global.too_many_requests' },
  });
  expect((await send(endpoint, getFields(0), benToken)).status).toBe(200);
});

test('after 300 sign-ups from one IP address, only that address is rejected, even if a user is signed in', async () => {
  const signUp = (name: string, address: string, token?: string) =>
    sendForm('POST', '/auth/login', { email: `${name}@example.test`, type: 'email' }, address, token);
  expect(await repeatUntilFailure((i) => signUp(`new${i}`, '192.0.2.1'))).toBe(300);
  expect(await signUp('more', '192.0.2.1', await createAccessToken(1))).toBe(429);
  expect(await signUp('more', '192.0.2.2')).toBe(200);
});

test('token refreshes have a limit of their own, and the last token still works after the wait', async () => {
  let { refresh_token } = (await callTestControl('session', { user: 1 })).body;
  const refresh = async () => {
    const { status, body } = await send('POST /auth/refresh', { refresh_token });
    if (status === 200) ({ refresh_token } = body);
    return status;
  };
  const annaToken = await createAccessToken(1);
  await repeatUntilFailure(async () => (await send('POST /collection/set', { title: 'Again' }, annaToken)).status);
  expect(await repeatUntilFailure(refresh)).toBe(300);
  expect(await refresh()).toBe(429);
  await callTestControl('settings', { clock_shift_s: 601 });
  expect(await refresh()).toBe(200);
});
