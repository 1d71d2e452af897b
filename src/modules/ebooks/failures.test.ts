import { expect, test } from 'vitest';
import { reportEvent, showToast } from './ebooks.test.setup';
import { succeedsOrShowsError, reportFailureEvent } from './failures';

test('the event for a failed request has its URL without the access token', async () => {
  const response = Response.json({ code: 'global.not_found', error: { message: 'Gone' } }, { status: 404 });
  Object.defineProperty(response, 'url', { value: 'https://a.example/v2/ebook/search?page=1&token=secret' });
  await reportFailureEvent('getEbooksThunkError', response);
  expect(reportEvent).toHaveBeenCalledWith('getEbooksThunkError', {
    status: 404,
    code: 'global.not_found',
    message: 'Gone',
    url: 'https://a.example/v2/ebook/search',
  });
});

test.each([
  ['rejected', Response.json({ error: { message: 'Not for you' } }, { status: 403 }), 'Not for you'],
  ['rejected without a message', new Response('Bad gateway', { status: 502 }), 'Something went wrong'],
  ['lost', new Error('Network request failed'), 'Something went wrong'],
])('a toast appears when a change is %s', async (_, failure, title) => {
  expect(await succeedsOrShowsError(Promise.reject(failure))).toBe(false);
  expect(showToast).toHaveBeenLastCalledWith({ title, position: 'top' });
});
