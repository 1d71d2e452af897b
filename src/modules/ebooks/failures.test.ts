import { expect, test } from 'vitest';
import { reported } from './ebooks.test.setup';
import { reportFailure } from './failures';

test('the event of a refusal holds its URL without the access token', async () => {
  const refusal = Response.json({ code: 'global.not_found', error: { message: 'Gone' } }, { status: 404 });
  Object.defineProperty(refusal, 'url', { value: 'https://a.example/v2/ebook/search?page=1&token=secret' });
  await reportFailure('getEbooksThunkError', refusal);
  expect(reported).toHaveBeenCalledWith('getEbooksThunkError', {
    status: 404,
    code: 'global.not_found',
    message: 'Gone',
    url: 'https://a.example/v2/ebook/search',
  });
});
