import { expect, test } from 'vitest';
import { reported, toasts } from './ebooks.test.setup';
import { succeedsOrShowsError, reportFailureEvent } from './failures';

test('the event for a failed request has its URL without the access token', async () => {
  const refusal = Response.json({ code: 'global.not_found', error: { message: 'Gone' } }, { status: 404 });
  Object.defineProperty(refusal, 'url', { value: 'https://a.example/v2/ebook/search?page=1&token=secret' });
  await reportFailureEvent('getEbooksThunkError', refusal);
  expect(reported).toHaveBeenCalledWith('getEbooksThunkError', {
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
  expect(toasts).toHaveBeenLastCalledWith({ title, position: 'top' });
});
