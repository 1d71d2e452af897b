/*
 * Tests the songbook reader through its real screen, from navigation to the address in the frame.
 * They cover the delay before the pages are shown, a response that arrives after its songbook was
 * closed, and recovery from a failed load.
 */
import { act, fireEvent, screen, waitFor } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  failNextRequest,
  connectionLoss,
  rejection,
  reportEvent,
  signIn,
  resetApp,
  showToast,
} from '@/modules/ebooks/ebooks.test.setup';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { Screen } from '@/modules/navigation/screenNames';
import { goBack, hasSpinner, navigate, press, openScreen } from '../screens.test.setup';

beforeEach(resetApp);
// Runs after a failed test too, so fake timers can't leak into the next one.
afterEach(() => void vi.useRealTimers());

const findFrame = () => screen.findByTitle<HTMLIFrameElement>('Web page');

test('the spinner stays for 2.5 seconds after the pages have loaded', async () => {
  openScreen(Screen.ebookWebView, { ebookId: 401 });
  const frame = await findFrame();
  // The order matters: `findFrame` waits with real timers, so the clock is replaced after it, but
  // before the load event that starts the reveal timer.
  vi.useFakeTimers();
  fireEvent.load(frame);
  // Checks both sides of the limit: at 2499 ms the spinner is still there, and 1 ms later, at
  // 2500, it is gone.
  act(() => void vi.advanceTimersByTime(2499));
  expect(hasSpinner()).toBe(true);
  act(() => void vi.advanceTimersByTime(1));
  expect(hasSpinner()).toBe(false);
  expect(reportEvent).toHaveBeenCalledWith('Songbooks Player Show', undefined);
});

test('a late response for a closed songbook doesn’t replace the one that is open now', async () => {
  const { arrived, release } = holdResponse('ebook_id=401');
  openScreen(Screen.ebookWebView, { ebookId: 401 });
  // Going back before the request has arrived would test a request that was never sent.
  await arrived;
  goBack();
  expect(reportEvent).toHaveBeenCalledWith('Songbook Reader Close Click', { screen: 'EbookWebView' });
  navigate(Screen.ebookWebView, { ebookId: 402 });
  const frame = await findFrame();
  // The response for 401 is let through while the frame of 402 is already shown, so a wrong update
  // would change `frame.src`.
  await act(release);
  expect(frame.src).toMatch(/402\.html$/);
});

test.each([
  [rejection, 'not found', { status: 403, code: 'global.forbidden', message: 'Not for you', url: expect.any(String) }],
  [connectionLoss, 'Network request failed', { message: 'Network request failed' }],
])('a songbook that fails to load (%o) shows an error, and can be loaded again', async (fault, text, params) => {
  await signIn(1);
  await failNextRequest('/ebook/url/full', fault);
  openScreen(Screen.ebookWebView, { ebookId: 401 });
  await waitFor(() => expect(hasSpinner()).toBe(false));
  expect(showToast).toHaveBeenCalledWith({ text, expiresIn: 5000 });
  expect(reportEvent).toHaveBeenCalledWith('getCurrentEbookThunkError', params);
  await press('Try again');
  // The fault applies to one request, so the second attempt gets the URL.
  expect((await findFrame()).src).toMatch(/401\.html$/);
});
