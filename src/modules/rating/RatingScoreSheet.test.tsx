/*
 * Drives the rating sheet as a user would and checks what reaches the test service, what stays in
 * the sheet and which texts appear. A test opens the sheet by emitting "presentScoreRate", picks a
 * star, may write a comment, and sends. The comment is posted before the rating, so faults on
 * either path show what a second try repeats. Faults have to be set up before the send button is
 * pressed. The sheet is rendered once for each test and can be opened several times within it.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { type ActionSheetContext, getActionSheetModalScore } from '@/legacy/settings';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { renderInApp } from '@/modules/render.test.setup';
import { reviewAppStoreChunk } from '@/modules/reviewApp/reviewAppStoreChunk';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { getReportedTitles, signIn, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, reloadPersistedState, resetStoreState, store } from '@/store';
import { appEventsEmitter } from '@/system';
import { NewAlertNotifications } from '@/ui';
import { callTestControl, getLoggedRequests, send } from '../../../service/testClient';
import { fillField } from '../../../tools/fillField';
import { RatingScoreSheet } from './RatingScoreSheet';

// Makes pauses end at once. Vitest hoists this call above the imports, so the modules under test
// get the replacement.
vi.mock('@/core/wait', () => ({ wait: async () => {} }));

const user = userEvent.setup();

const thankYouText = 'Thank you for rating this score! 🤘';
/**
 * Events that may only be reported once the service has accepted the input. The first contains the
 * number of stars, so the list fits a rating of 4.
 */
const successTitles = ['Score: 4star click', 'Score Comment', 'Score Rating'];
const getSendButton = () => screen.getByRole('button', { name: 'Rate Score' });
const pressStar = (star: number) => user.click(screen.getByRole('radio', { name: String(star) }));
const writeComment = (text: string) => fillField(screen.getByRole('textbox'), text);
const waitForClose = () => waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

/** Returns the comments and ratings that were sent to the service, in order. */
async function getSentRequests(): Promise<Record<string, string>[]> {
  const requests = await getLoggedRequests('*', 'POST');
  // Cuts the three characters "/v2" from the path and lifts the form fields to the top level. A
  // comment then has a body and a rating request has a rating, which is why tests can read "body
  // ?? rating".
  return requests.flatMap(({ path, form }) => (/comment|rating/.test(path) ? [{ path: path.slice(3), ...form }] : []));
}

async function openSheet(context: ActionSheetContext = 'score_details', overrides: Partial<ScoreRecord> = {}) {
  // The event sets React state in RatingScoreSheet, hence act. An override such as userRating: 3
  // opens the sheet with a rating already chosen.
  act(() => appEventsEmitter.emit('presentScoreRate', { id: 1009, title: 'Sketch', ...overrides }, context));
  await screen.findByRole('radiogroup');
}

beforeEach(async () => {
  await resetApp();
  await signIn(1);
  const sheets = (
    <>
      <RatingScoreSheet />
      <NewAlertNotifications />
    </>
  );
  renderInApp(sheets);
});

test.each([
  ['rejects the rating', { status: 500 }],
  ['reports too many requests', { status: 429 }],
  ['rejects the rating late', { status: 500, delay_ms: 50 }],
])('if the service %s, the input stays, and the next try doesn’t post the comment again', async (failure, fault) => {
  const text = `A fine part, but the service ${failure}`;
  await openSheet();
  expect(screen.getByText('Sketch'), 'the sheet shows the title of the score').toBeTruthy();
  await pressStar(4);
  await writeComment(text);
  // The fault hits only the next rating request. The comment goes out first and succeeds, so the
  // retry has to send the rating alone.
  await callTestControl('next', { path: '/v2/rating/score', ...fault });
  await user.click(getSendButton());
  expect(await screen.findByText('Please try again later')).toBeTruthy();
  await user.click(screen.getByRole('button', { name: 'Ok' }));

  expect(screen.queryByText(thankYouText)).toBeNull();
  // A failed attempt must not report success, not even for the comment that was accepted.
  expect(getReportedTitles().filter((title) => successTitles.includes(title))).toEqual([]);
  expect(screen.getByRole<HTMLTextAreaElement>('textbox').value).toBe(text);
  expect(screen.getByRole('radio', { name: '4', checked: true })).toBeTruthy();

  await user.click(getSendButton());
  expect(await screen.findByText(thankYouText)).toBeTruthy();
  expect(getReportedTitles()).toEqual(expect.arrayContaining(successTitles));
  // The expected order is comment, rejected rating, accepted rating. An empty rest proves that the
  // comment wasn't posted a second time.
  const [commentRequest, rejectedRating, acceptedRating, ...otherRequests] = await getSentRequests();
  expect(commentRequest).toMatchObject({ path: '/score/comment', body: text });
  expect(rejectedRating).toMatchObject({ path: '/rating/score', id: '1009', rating: '4' });
  expect([acceptedRating, otherRequests]).toEqual([rejectedRating, []]);
});

// Neither an id in a rejected reply nor a status of 200 without an id counts as a posted comment.
test.each([
  { status: 403, body: '{"id":1}' },
  { status: 200, body: '{}' },
])('a comment whose request returns %j stays in the sheet and is sent on the next try', async (fault) => {
  const text = `Bar 12 needs a fingering, ${fault.status}`;
  await openSheet();
  await pressStar(2);
  await writeComment(text);
  await callTestControl('next', { path: '/v2/score/comment', ...fault });
  await user.click(getSendButton());
  await user.click(await screen.findByRole('button', { name: 'Ok' }));
  expect(screen.queryByText(thankYouText)).toBeNull();
  expect(screen.getByRole<HTMLTextAreaElement>('textbox').value).toBe(text);

  await user.click(getSendButton());
  expect(await screen.findByText(thankYouText)).toBeTruthy();
  // The rating is sent even though the comment before it failed, and the second try sends both
  // again.
  expect((await getSentRequests()).map(({ body, rating }) => body ?? rating)).toEqual([text, '2', text, '2']);
});

test('an unsent comment is restored for the same score, but not for another one', async () => {
  const closeSheet = () => user.keyboard('{Escape}{Escape}').then(waitForClose);
  const getText = () => screen.getByRole<HTMLTextAreaElement>('textbox').value;
  await openSheet();
  await writeComment('Bar 12 needs');
  await closeSheet();
  // Another score must start empty, while the draft of score 1009 is kept for its next opening.
  await openSheet('playback', { id: 1010 });
  expect(getText()).toBe('');
  await closeSheet();
  await openSheet();
  expect(getText()).toBe('Bar 12 needs');

  await writeComment('Bar 12 needs a fingering');
  await pressStar(3);
  await user.click(getSendButton());
  await waitForClose();
  // Sending uses up the draft, so the same score now opens with an empty field.
  await openSheet();
  expect(getText()).toBe('');
});

test('a comment whose response was lost is restored after a restart, and posted only once', async () => {
  await openSheet();
  await pressStar(2);
  await writeComment('Bar 12 needs a fingering');
  // The service handles the comment, but its reply is lost. The sheet therefore can't know that
  // the comment was posted.
  await callTestControl('next', { path: '/v2/score/comment', drop: 'after', times: 3 });
  await user.click(getSendButton());
  await user.click(await screen.findByRole('button', { name: 'Ok' }));
  // Imitates a restart: the state in memory is reset, and just what was persisted comes back.
  act(() => {
    store.dispatch(resetStoreState());
    store.dispatch(reloadPersistedState());
  });

  await openSheet();
  expect(screen.getByRole<HTMLTextAreaElement>('textbox').value).toBe('Bar 12 needs a fingering');
  await pressStar(2);
  await user.click(getSendButton());
  await waitForClose();
  // Asks the service for its comments instead of counting requests, because repeated requests are
  // fine here. Matching against a list of one also checks the length, so a duplicate would fail.
  const { body } = await send('GET /score/comment', { score_id: 1009 });
  expect(body.comments).toMatchObject([{ body: 'Bar 12 needs a fingering' }]);
});

test('if the sheet is closed while sending, the thank-you still appears and the next sheet isn’t affected', async () => {
  await openSheet();
  await pressStar(2);
  await writeComment('Bar 12');
  // Holds the rating's reply, so the first sheet is closed and the second one opened while the
  // first is still sending.
  const slowResponse = holdResponse('/rating/score');
  await user.click(getSendButton());
  expect(getSendButton().getAttribute('aria-busy')).toBe('true');
  await user.keyboard('{Escape}{Escape}');
  await waitForClose();
  await openSheet('playback');
  await writeComment('Bar 12 needs a fingering');
  await act(slowResponse.release);
  expect(await screen.findByText(thankYouText)).toBeTruthy();
  expect(screen.getByRole<HTMLTextAreaElement>('textbox').value).toBe('Bar 12 needs a fingering');
  expect(getReportedTitles()).toContain('Score: 2star click');
  // The late reply belongs to the first sheet. It must neither start closing the second one nor
  // touch its text, although both are for the same score.
  expect(screen.getByRole('radiogroup').closest('.device-closing')).toBeNull();
  // The rating still has to reach the store after its sheet is gone.
  expect(getStoreValue(getActionSheetModalScore)).toMatchObject({ id: 1009, userRating: 2 });
});

// With a review due, 4 or 5 stars keep the sheet open under a new title. With 3 stars, or with no
// review due, the sheet closes and just the thank-you appears.
test.each<[ActionSheetContext, number, boolean, { title?: string; hasToast: boolean }]>([
  ['favorite', 5, true, { title: 'Thanks for rating!', hasToast: false }],
  ['songbook', 4, true, { title: 'Thanks for rating!', hasToast: true }],
  ['playback', 4, true, { title: 'Rating Saved!', hasToast: true }],
  ['favorite', 3, true, { hasToast: true }],
  ['favorite', 5, false, { hasToast: true }],
])(
  'a rating in the context "%s" with %d stars shows the right texts (app review due: %s)',
  async (context, stars, isDue, { title, hasToast }) => {
    // Hiding the review request for 14 days makes the review not due.
    if (!isDue) store.dispatch(reviewAppStoreChunk.actions.requestAndHide({ days: 14 }));
    await openSheet(context);
    await pressStar(stars);
    await user.click(getSendButton());
    if (title) expect(await screen.findByRole('heading', { name: title })).toBeTruthy();
    else await waitForClose();
    expect(!!screen.queryByText(thankYouText)).toBe(hasToast);
  },
);

test('changing the rating after sending doesn’t post the comment again', async () => {
  await openSheet();
  await pressStar(4);
  await writeComment('Well made');
  await user.click(getSendButton());
  await screen.findByRole('heading', { name: 'Rating Saved!' });
  // Choosing another star after sending brings the send button back, as the view hides it while
  // the rating counts as submitted.
  await pressStar(5);
  await user.click(getSendButton());
  await screen.findByRole('heading', { name: 'Rating Saved!' });
  expect((await getSentRequests()).map(({ path, rating }) => [path, rating])).toEqual([
    ['/score/comment', undefined],
    ['/rating/score', '4'],
    ['/rating/score', '5'],
  ]);
});

// Unlike a changed rating within one open sheet, a new sheet may post the same text again. All
// three ratings are below 4, so the sheet closes by itself each time.
test('writing the same comment for a later rating posts it again, but a blank comment is never posted', async () => {
  for (const [star, text] of [
    [2, 'Well made'],
    [3, 'Well made'],
    [1, '  '],
  ] as const) {
    await openSheet();
    await pressStar(star);
    await writeComment(text);
    await user.click(getSendButton());
    await waitForClose();
  }
  const sentRequests = await getSentRequests();
  expect(sentRequests.map(({ body, rating }) => body ?? rating)).toEqual(['Well made', '2', 'Well made', '3', '1']);
});

// The second choice equals the rating the sheet was opened with. It must still be sent, because
// the service holds 5 by then.
test('changing a rating and then changing it back sends both changes', async () => {
  await openSheet('score_details', { userRating: 3 });
  for (const star of [5, 3]) {
    await pressStar(star);
    await user.click(getSendButton());
    // Waits for the button to go, not for the sheet to close, because the sheet stays open after 5
    // stars.
    await waitFor(() => expect(screen.queryByRole('button', { name: 'Rate Score' })).toBeNull());
  }
  expect((await getSentRequests()).map(({ rating }) => rating)).toEqual(['5', '3']);
});

test('a user who has reviewed the app isn’t asked for another review soon', async () => {
  await openSheet();
  await pressStar(5);
  await user.click(getSendButton());
  await user.click(await screen.findByRole('button', { name: 'Say thanks' }));
  await user.click(await screen.findByTestId('device-review-rate'));
  await waitForClose();
  // Going on to the review must move the date before which the user isn't asked again into the
  // future.
  expect(getStoreValue(reviewAppStoreChunk.props.getDontShowTillDate)).toBeGreaterThan(Date.now());
});

// The preset rating of 3 enables the button without a press on a star. With no comment there is
// nothing new, so the sheet closes without a request or a thank-you.
test.each([
  ['', []],
  ['Still good', ['/score/comment', '/rating/score']],
])('an unchanged rating is only sent if it has a comment: "%s"', async (comment, paths) => {
  await openSheet('score_details', { userRating: 3 });
  if (comment) await writeComment(comment);
  await user.click(getSendButton());
  await waitForClose();
  expect((await getSentRequests()).map(({ path }) => path)).toEqual(paths);
  expect(!!screen.queryByText(thankYouText)).toBe(!!comment);
});
