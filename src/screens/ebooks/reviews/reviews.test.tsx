/*
 * Tests the reviews of a songbook as a user meets them, starting from the details screen. They
 * send, delete and like reviews while single requests are made to fail or held back, which exposes
 * the states before and after a response. The last test checks the wording of review dates on its
 * own, without a screen.
 */
import { screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { failNextRequest, getRetryTitle, signIn, resetApp, showToast } from '@/modules/ebooks/ebooks.test.setup';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { Screen } from '@/modules/navigation/screenNames';
import { getLoggedRequestFields, send, createAccessToken } from '../../../../service/testClient';
import { finishSignIn, hasSpinner, isAskedToSignIn, press, openScreen } from '../screens.test.setup';
import { formatCommentsDate } from './formatCommentsDate';

beforeEach(resetApp);
afterEach(() => void vi.useRealTimers());

/**
 * Opens songbook 401 and taps its latest review to get to the list. Returns the text field, which
 * appears once the first loading is over.
 */
async function showReviews() {
  openScreen(Screen.ebookDetailsStack, { id: 401 });
  await userEvent.click(await screen.findByTestId('last-review'));
  return screen.findByRole<HTMLTextAreaElement>('textbox');
}
const getReviews = () => screen.queryAllByRole('article');
/**
 * The title and the count are separate texts, so the space between them is optional in the
 * pattern. The `$` keeps a count of 15 from matching 1.
 */
const findReviewCount = (count: number) => screen.findByRole('heading', { name: new RegExp(`^Reviews ?${count}$`) });

test('a review that fails to send returns to the field, and is first in the list once it has been sent', async () => {
  await signIn(2);
  const field = await showReviews();
  await userEvent.type(field, 'Lovely');
  await failNextRequest('/ebook/comment');
  await press('Send');
  // The button is enabled again when sending has ended, so the restored text is checked after the
  // failure and not before it.
  await waitFor(() => expect(screen.getByRole('button', { name: 'Send' }).getAttribute('aria-disabled')).toBeNull());
  expect(field.value).toBe('Lovely');
  expect(showToast).toHaveBeenCalledWith({ title: 'Not for you', position: 'top' });

  await press('Send');
  await findReviewCount(4);
  // `textContent` joins the date and the body without a space.
  expect(getReviews()[0]!.textContent).toContain('just nowLovely');
  await waitFor(() => expect(field.value).toBe(''));
});

test('a deleted review disappears immediately, and returns to its place if the request fails', async () => {
  await signIn(1);
  await showReviews();
  const initialTexts = getReviews().map(({ textContent }) => textContent);
  await failNextRequest('/ebook/comment');
  // The failing response is also held back, which leaves time to see the list with 2 reviews. Its
  // release brings the third one back.
  const { release } = holdResponse('/ebook/comment?id=');
  await press('More actions');
  await press('Delete');
  await findReviewCount(2);
  void release();
  await findReviewCount(3);
  expect(getReviews().map(({ textContent }) => textContent)).toEqual(initialTexts);
  await waitFor(() => expect(getRetryTitle()).toBe('Not for you'));
});

test('guests can like a review after signing in, a like stays if removing it fails, and users can’t like their own reviews', async () => {
  await showReviews();
  expect(screen.queryByRole('button', { name: 'More actions' })).toBeNull();
  // Each row has a like button, so the search is limited to the first row.
  await press('Like 0', getReviews()[0]);
  expect(isAskedToSignIn()).toBe(true);
  await finishSignIn(1);
  await screen.findByRole('button', { name: 'Like 1', pressed: true });
  await waitFor(() => expect(hasSpinner()).toBe(false));

  await failNextRequest('/content/like');
  await press('Like 1', getReviews()[0]);
  // Both conditions are checked together, because the next press needs the failed request to be
  // over as well as reported.
  await waitFor(() => expect([getRetryTitle(), hasSpinner()]).toEqual(['Not for you', false]));
  await press('Like 1', getReviews()[0]);
  await screen.findByRole('button', { name: 'Like 0', pressed: false });
  // Index 1 is the second removal, since the first one was the request that failed.
  expect((await getLoggedRequestFields('DELETE /content/like'))[1]).toMatchObject({
    object: 'ebook_comment',
    object_id: '40103',
  });
  // After the removal a single button is still called "Like 1". It belongs to the user's own
  // review, so it is disabled.
  expect(screen.getByRole('button', { name: 'Like 1' }).getAttribute('aria-disabled')).toBe('true');
});

test('if the reviews fail to load, the rating is still shown, and the user can try again', async () => {
  await failNextRequest('/ebook/comment', { body: 'null' });
  await showReviews();
  expect(screen.getByText('12 Ratings')).toBeTruthy();
  // Holding the retry keeps the loading state on screen, where a spinner and not the empty text
  // must be shown.
  const { release } = holdResponse('/ebook/comment');
  await press('Try again');
  expect(screen.queryByText('No reviews yet')).toBeNull();
  expect(hasSpinner()).toBe(true);
  void release();
  await findReviewCount(3);
});

test('if only the latest reviews are shown, a note says so', async () => {
  const noteText = 'Only the latest are shown here';
  await showReviews();
  await findReviewCount(3);
  expect(screen.queryByText(noteText)).toBeNull();
  // The remainder spreads the reviews over users 101 to 105, 30 for each.
  for (let i = 0; i < 150; i++)
    await send('POST /ebook/comment', { id: 401, body: 'Again' }, await createAccessToken(101 + (i % 5)));
  // Signing in makes the open screen load again. There are now 3 + 150 = 153 reviews, more than
  // the 151 rows, so the note appears.
  await signIn(1);
  await screen.findByText(noteText);
  expect(getReviews()).toHaveLength(151);
  expect(screen.getAllByRole('button', { name: 'More actions' })).toHaveLength(1);
});

// The rows sit near the limits between wordings. 21:31 is 119 minutes ago and counts as 1 full
// hour, 23:50 on the 4th is less than 24 hours ago but on the previous day, and 23:45 on the 3rd
// is 47 hours and 45 minutes ago, which makes 1 full day.
test.each([
  ['05T23:29', 'just now'],
  ['05T22:31', '59 minutes ago'],
  ['05T21:31', '1 hours ago'],
  ['05T00:05', 'today at 0:05'],
  ['04T23:50', 'yesterday at 23:50'],
  ['03T23:45', '1 days ago'],
])('a review from 2024-03-%s is dated "%s" at 2024-03-05T23:30', (date, expected) => {
  vi.useFakeTimers({ now: new Date('2024-03-05T23:30') });
  // `getTime` returns milliseconds, but the formatter takes seconds.
  expect(formatCommentsDate(new Date(`2024-03-${date}`).getTime() / 1000)).toBe(expected);
});
