import { expect, test } from 'vitest';
import { reported, toasts } from './ebooks.test.setup';
import { succeedsOrShowsError, reportFailureEvent } from './failures';

test('the event of a refusal holds its URL without the access token', async () => {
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
  ['refused', Response.json({ error: { message: 'Not for you' } }, { status: 403 }), 'Not for you'],
  ['refused without a word', new Response('Bad gateway', { status: 502 }), 'Something went wrong'],
  ['lost', new Error('Network request failed'), 'Something went wrong'],
])('the user hears of a change that is %s', async (_, failure, title) => {
  expect(await succeedsOrShowsError(Promise.reject(failure), 'top')).toBe(false);
  expect(toasts).toHaveBeenLastCalledWith({ title, position: 'top' });
});
