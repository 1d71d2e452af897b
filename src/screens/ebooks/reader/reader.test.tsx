import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { failNext, lost, refused, reported, signIn, startAnew, toasts } from '@/modules/ebooks/ebooks.test.setup';
import { holdAnswer } from '@/modules/holdAnswer.test.setup';
import { Screen } from '@/modules/navigation/screenNames';
import { goBack, hasSpinner, open, press, show } from '../screens.test.setup';

beforeEach(startAnew);
afterEach(() => void vi.useRealTimers());

const pages = () => screen.findByTitle<HTMLIFrameElement>('Web page');

test('the spinner stays for 2.5 seconds after the pages have loaded', async () => {
  show(Screen.ebookWebView, { ebookId: 401 });
  const frame = await pages();
  vi.useFakeTimers();
  fireEvent.load(frame);
  act(() => void vi.advanceTimersByTime(2499));
  expect(hasSpinner()).toBe(true);
  act(() => void vi.advanceTimersByTime(1));
  expect(hasSpinner()).toBe(false);
  expect(reported).toHaveBeenCalledWith('Songbooks Player Show', undefined);
});

test('a late response for a closed songbook doesn’t replace the one that is open now', async () => {
  const { arrived, release } = holdAnswer('ebook_id=401');
  show(Screen.ebookWebView, { ebookId: 401 });
  await arrived;
  goBack();
  expect(reported).toHaveBeenCalledWith('Songbook Reader Close Click', { screen: 'EbookWebView' });
  open(Screen.ebookWebView, { ebookId: 402 });
  const frame = await pages();
  await act(release);
  expect(frame.src).toMatch(/402\.html$/);
});

test.each([
  [refused, 'not found', { status: 403, code: 'global.forbidden', message: 'Not for you', url: expect.any(String) }],
  [lost, 'Network request failed', { message: 'Network request failed' }],
])('a songbook that fails to load (%o) shows an error, and can be loaded again', async (fault, text, params) => {
  await signIn(1);
  await failNext('/ebook/url/full', fault);
  show(Screen.ebookWebView, { ebookId: 401 });
  await waitFor(() => expect(hasSpinner()).toBe(false));
  expect(toasts).toHaveBeenCalledWith({ text, expiresIn: 5000 });
  expect(reported).toHaveBeenCalledWith('getCurrentEbookThunkError', params);
  await press('Try again');
  expect((await pages()).src).toMatch(/401\.html$/);
});
