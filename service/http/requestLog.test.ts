/*
 * Sends requests through the test client, then reads back what the service has logged by way of
 * the test controls. The first test covers masking, statuses and the filters of the request log;
 * the second covers analytics events, which are kept in a list of their own. Both rely on the
 * reset before each test, because they expect exact entry numbers.
 */
import { beforeEach, expect, test } from 'vitest';
import { callTestControl, createApiKeyHeaders, send, service, createAccessToken } from '../testClient';

// An entry's number is one more than that of the entry before it, so numbers start at 1 again only
// if the log is empty.
beforeEach(() => callTestControl('reset', {}));

test('the request log contains what clients have sent, but no passwords or tokens', async () => {
  // Adds no log entry: the login below is expected to be number 1.
  const annaToken = await createAccessToken(1);
  await send('PUT /auth/login', { field: 'anna', password: 'practice-1', capcha: 'solved' });
  await send('GET /score/info', { id: 'NaN' }, annaToken);
  // An access token is sent where a refresh token is needed. Its signature is valid, but its `use`
  // claim is "access", so the reply is the 401 expected for entry 3.
  await send('POST /auth/refresh', { refresh_token: annaToken });

  const { requests } = (await callTestControl('requests')).body;
  // Checks just the listed fields of each entry, but the list must have exactly three entries.
  // Requests for test controls don't count, as `logRequests` skips paths that start with
  // "/__test/".
  expect(requests).toMatchObject([
    {
      n: 1,
      method: 'PUT',
      path: '/v2/auth/login',
      form: { field: 'anna', password: '***', capcha: '***' },
      user: null,
      status: 200,
    },
    {
      n: 2,
      method: 'GET',
      path: '/v2/score/info',
      query: { id: 'NaN', token: '***' },
      user: 1,
      status: 404,
      fault: null,
    },
    { n: 3, status: 401 },
  ]);
  // Searches the entries as one text, so that a secret would also be found in fields that aren't
  // listed above, such as the headers, where the API key is sent.
  const logText = JSON.stringify(requests);
  for (const secret of [annaToken, 'practice-1', createApiKeyHeaders()['X-VL-API-KEY']])
    expect(logText).not.toContain(secret);

  // Returns the numbers of the entries that match, which identify the three requests above.
  const findRequests = (query: string) =>
    callTestControl(`requests?${query}`).then(({ body }) => body.requests.map(({ n }: { n: number }) => n));
  // `after` excludes the given number itself.
  expect(await findRequests('after=1')).toEqual([2, 3]);
  // The method matches in lower case, too, although the log contains "PUT".
  expect(await findRequests('method=put')).toEqual([1]);
  // The asterisk stands for the rest of the path, so this finds both the login and the refresh.
  expect(await findRequests('path=/v2/auth/*')).toEqual([1, 3]);
});

// The header claims a form, but `readForm` leaves bodies that start with "[" or "{" unparsed, and
// the events are read from the same body as JSON.
test('analytics events are read as JSON, whatever the Content-Type', async () => {
  const post = (body: string) =>
    service.request('/v2/analytics/rt', {
      method: 'POST',
      headers: { ...createApiKeyHeaders(), 'Content-Type': 'application/x-www-form-urlencoded' },
      body,
    });
  expect((await post('[{"event":"App start"},{"event":"Score Click"}]')).status).toBe(200);
  expect((await post('[]')).status).toBe(200);
  // A single object instead of a list is rejected. `logAnalyticsEvents` adds events only after a
  // successful response, so "x" must not be among the events below.
  expect((await post('{"event":"x"}')).status).toBe(422);
  // Both events come from the first request, as the empty list adds none.
  expect((await callTestControl('events')).body.events).toHaveLength(2);
  // The event keeps its number 2 from the whole list, even if it's the only one found.
  expect((await callTestControl('events?title=Score Click')).body).toEqual({
    events: [{ n: 2, record: { event: 'Score Click' } }],
  });
});
