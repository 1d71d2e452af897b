/*
 * Checks what `crashReporter` passes to `CrashClient` and to the event reporter for responses,
 * errors, strings, objects and values that it ignores. The reporter is a mock, and the client's
 * methods are spied on, so each test compares both outputs of one `sendMessage` call.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { CrashClient } from '@platform';
import { setEventReporter } from '@/reporting';
import { crashReporter, stripCredentials } from './crashReporter';

const reportEvent = vi.fn();
setEventReporter(reportEvent);
const captureMessage = vi.spyOn(CrashClient, 'captureMessage');
const captureException = vi.spyOn(CrashClient, 'captureException');
// The mocks are shared, so calls left from an earlier test would break the exactly-once checks.
beforeEach(() => void vi.clearAllMocks());

test.each([
  ['?token=T&id=5', '?&id=5'],
  ['?id=5&token=T', '?id=5'],
  ['?push_token=a&token=T', '?push_token=a'],
  ['?access_token=T&x=1;refresh_token=T&token=T', '?&x=1'],
  ['?password=P&id=5&x-vl-api-key=K', '?&id=5'],
  ['?id=5', '?id=5'],
])('the query %s is reported as %s, without credentials', (query, strippedQuery) => {
  expect(stripCredentials(`https://host/v2/a${query}`)).toBe(`https://host/v2/a${strippedQuery}`);
});

const createErrorResponse = () => {
  // A constructed response has an empty, read-only `url`, so an own property is defined over it.
  // Each test needs a new response because a body can be read only once.
  const response = new Response('{"code":"global.not_found"}', { status: 404 });
  return Object.defineProperty(response, 'url', { value: 'https://host/v2/score/info?token=T&id=5' });
};
const notFoundError = { 404: { data: '{"code":"global.not_found","url":"https://host/v2/score/info?&id=5"}' } };

test.each([
  ['openScore', 'errorOpenScore', { ApiResponseError: notFoundError }],
  ['updateRecentlyScores', 'errorApiResponse', notFoundError],
])(
  'an error response in %s is sent to the crash reporter and reported as an event',
  async (methodName, title, error) => {
    crashReporter.sendMessage(methodName, createErrorResponse(), { id: 5 });
    // The event follows only after the response body has been read, so the test has to wait for
    // it.
    await vi.waitFor(() => expect(reportEvent).toHaveBeenCalledExactlyOnceWith(title, { error }));
    const details = { methodName, _url: '_https://host/v2/score/info?&id=5', _status: '_404', id: 5 };
    expect(captureMessage).toHaveBeenCalledExactlyOnceWith('404', details);
  },
);

const failure = Object.assign(new Error('Network request failed', { cause: 'c' }), { code: 7 });

// The error's `cause` becomes `extra`. Without a status, '888' is reported, while the object keeps
// its own status 5.
test.each([
  [
    'an error',
    failure,
    { message: 'Network request failed', extra: 'c', status: '888', code: 7 },
    [captureException, failure],
  ],
  ['a string', 'lost', { message: 'unknown error', extra: 'lost', status: '888' }, [captureMessage, 'lost']],
  [
    'an object',
    { status: 5 },
    { message: 'unknown error', extra: { status: 5 }, status: 5 },
    [captureMessage, 'readFile'],
  ],
])('%s is sent to the crash reporter and reported as an event', (_, error, reportedError, [capture, capturedValue]) => {
  crashReporter.sendMessage('readFile', error);
  expect(reportEvent).toHaveBeenCalledExactlyOnceWith('Dev: readFile error', { error: reportedError });
  expect(capture).toHaveBeenCalledExactlyOnceWith(capturedValue, expect.anything());
});

// 5 and true are truthy, but are neither strings nor objects.
test.each([undefined, null, '', 0, 5, true])('the value %s is not reported as an error', (error) => {
  crashReporter.sendMessage('readFile', error);
  expect([reportEvent, captureMessage, captureException].flatMap((fn) => fn.mock.calls)).toEqual([]);
});
