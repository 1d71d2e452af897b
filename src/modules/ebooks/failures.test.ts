/*
 * Checks that a failure report has the status, code and message of the reply, and a URL cut off
 * before its query.
 */
import { expect, test } from 'vitest';
import { reportEvent } from './ebooks.test.setup';
import { reportFailureEvent } from './failures';

test('the event for a failed request has its URL without the access token', async () => {
  const response = Response.json({ code: 'global.not_found', error: { message: 'Gone' } }, { status: 404 });
  // A constructed `Response` has an empty, read-only `url`, so the test defines the property on
  // the object itself.
  Object.defineProperty(response, 'url', { value: 'https://a.example/v2/ebook/search?page=1&token=secret' });
  await reportFailureEvent('getEbooksThunkError', response);
  expect(reportEvent).toHaveBeenCalledWith('getEbooksThunkError', {
    status: 404,
    code: 'global.not_found',
    message: 'Gone',
    url: 'https://a.example/v2/ebook/search',
  });
});
