import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { type ActionSheetContext, getActionSheetModalScore } from '@/legacy/settings';
import { holdAnswer } from '@/modules/holdAnswer.test.setup';
import { renderInApp } from '@/modules/render.test.setup';
import { reviewAppStoreChunk } from '@/modules/reviewApp/reviewAppStoreChunk';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { reportedTitles, signIn, startAnew } from '@/modules/startedApp.test.setup';
import { getStoreValue, reloadPersistedState, resetStoreState, store } from '@/store';
import { appEventsEmitter } from '@/system';
import { NewAlertNotifications } from '@/ui';
import { callTestControl, getLoggedRequests, send } from '../../../service/testClient';
import { fillField } from '../../../tools/fillField';
import { RatingScoreSheet } from './RatingScoreSheet';

vi.mock('@/core/wait', () => ({ wait: async () => {} }));

const user = userEvent.setup();

const thanks = 'Thank you for rating this score! 🤘';
const endings = ['Score: 4star click', 'Score Comment', 'Score Rating'];
const sendButton = () => screen.getByRole('button', { name: 'Rate Score' });
const pressStar = (star: number) => user.click(screen.getByRole('radio', { name: String(star) }));
const write = (text: string) => fillField(screen.getByRole('textbox'), text);
const gone = () => waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());

/** Returns the comments and ratings that were sent to the service, in order. */
async function getSent(): Promise<Record<string, string>[]> {
  const requests = await getLoggedRequests('*', 'POST');
  return requests.flatMap(({ path, form }) => (/comment|rating/.test(path) ? [{ path: path.slice(3), ...form }] : []));
}

async function ask(context: ActionSheetContext = 'score_details', change: Partial<ScoreRecord> = {}) {
  act(() => appEventsEmitter.emit('presentScoreRate', { id: 1009, title: 'Sketch', ...change }, context));
  await screen.findByRole('radiogroup');
}

beforeEach(async () => {
  await startAnew();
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
])('if the service %s, the input stays, and the next try doesn’t post the comment again', async (what, fault) => {
  const text = `A fine part, but the service ${what}`;
  await ask();
  expect(screen.getByText('Sketch'), 'the sheet shows the title of the score').toBeTruthy();
  await pressStar(4);
  await write(text);
  await callTestControl('next', { path: '/v2/rating/score', ...fault });
  await user.click(sendButton());
  expect(await screen.findByText('Please try again later')).toBeTruthy();
  await user.click(screen.getByRole('button', { name: 'Ok' }));

  expect(screen.queryByText(thanks)).toBeNull();
  expect(reportedTitles().filter((title) => endings.includes(title))).toEqual([]);
  expect(screen.getByRole<HTMLTextAreaElement>('textbox').value).toBe(text);
  expect(screen.getByRole('radio', { name: '4', checked: true })).toBeTruthy();

  await user.click(sendButton());
  expect(await screen.findByText(thanks)).toBeTruthy();
  expect(reportedTitles()).toEqual(expect.arrayContaining(endings));
  const [comment, refused, accepted, ...others] = await getSent();
  expect(comment).toMatchObject({ path: '/score/comment', body: text });
  expect(refused).toMatchObject({ path: '/rating/score', id: '1009', rating: '4' });
  expect([accepted, others]).toEqual([refused, []]);
});

test.each([
  { status: 403, body: '{"id":1}' },
  { status: 200, body: '{}' },
])('a comment whose request returns %j stays in the sheet and is sent on the next try', async (fault) => {
  const text = `Bar 12 needs a fingering, ${fault.status}`;
  await ask();
  await pressStar(2);
  await write(text);
  await callTestControl('next', { path: '/v2/score/comment', ...fault });
  await user.click(sendButton());
  await user.click(await screen.findByRole('button', { name: 'Ok' }));
  expect(screen.queryByText(thanks)).toBeNull();
  expect(screen.getByRole<HTMLTextAreaElement>('textbox').value).toBe(text);

  await user.click(sendButton());
  expect(await screen.findByText(thanks)).toBeTruthy();
  expect((await getSent()).map(({ body, rating }) => body ?? rating)).toEqual([text, '2', text, '2']);
});

test('an unsent comment is restored for the same score, but not for another one', async () => {
  const close = () => user.keyboard('{Escape}{Escape}').then(gone);
  const getText = () => screen.getByRole<HTMLTextAreaElement>('textbox').value;
  await ask();
  await write('Bar 12 needs');
  await close();
  await ask('playback', { id: 1010 });
  expect(getText()).toBe('');
  await close();
  await ask();
  expect(getText()).toBe('Bar 12 needs');

  await write('Bar 12 needs a fingering');
  await pressStar(3);
  await user.click(sendButton());
  await gone();
  await ask();
  expect(getText()).toBe('');
});

test('a comment whose response was lost is restored after a restart, and posted only once', async () => {
  await ask();
  await pressStar(2);
  await write('Bar 12 needs a fingering');
  await callTestControl('next', { path: '/v2/score/comment', drop: 'after', times: 3 });
  await user.click(sendButton());
  await user.click(await screen.findByRole('button', { name: 'Ok' }));
  act(() => {
    store.dispatch(resetStoreState());
    store.dispatch(reloadPersistedState());
  });

  await ask();
  expect(screen.getByRole<HTMLTextAreaElement>('textbox').value).toBe('Bar 12 needs a fingering');
  await pressStar(2);
  await user.click(sendButton());
  await gone();
  const { body } = await send('GET /score/comment', { score_id: 1009 });
  expect(body.comments).toMatchObject([{ body: 'Bar 12 needs a fingering' }]);
});

test('if the sheet is closed while sending, the thank-you still appears and the next sheet isn’t affected', async () => {
  await ask();
  await pressStar(2);
  await write('Bar 12');
  const answer = holdAnswer('/rating/score');
  await user.click(sendButton());
  expect(sendButton().getAttribute('aria-busy')).toBe('true');
  await user.keyboard('{Escape}{Escape}');
  await gone();
  await ask('playback');
  await write('Bar 12 needs a fingering');
  await act(answer.release);
  expect(await screen.findByText(thanks)).toBeTruthy();
  expect(screen.getByRole<HTMLTextAreaElement>('textbox').value).toBe('Bar 12 needs a fingering');
  expect(reportedTitles()).toContain('Score: 2star click');
  expect(screen.getByRole('radiogroup').closest('.device-closing')).toBeNull();
  expect(getStoreValue(getActionSheetModalScore)).toMatchObject({ id: 1009, userRating: 2 });
});

test.each<[ActionSheetContext, number, boolean, { title?: string; toast: boolean }]>([
  ['favorite', 5, true, { title: 'Thanks for rating!', toast: false }],
  ['songbook', 4, true, { title: 'Thanks for rating!', toast: true }],
  ['playback', 4, true, { title: 'Rating Saved!', toast: true }],
  ['favorite', 3, true, { toast: true }],
  ['favorite', 5, false, { toast: true }],
])(
  'a rating in the context "%s" with %d stars shows the right texts (app review due: %s)',
  async (context, stars, isDue, { title, toast }) => {
    if (!isDue) store.dispatch(reviewAppStoreChunk.actions.requestAndHide({ days: 14 }));
    await ask(context);
    await pressStar(stars);
    await user.click(sendButton());
    if (title) expect(await screen.findByRole('heading', { name: title })).toBeTruthy();
    else await gone();
    expect(!!screen.queryByText(thanks)).toBe(toast);
  },
);

test('changing the rating after sending doesn’t post the comment again', async () => {
  await ask();
  await pressStar(4);
  await write('Well made');
  await user.click(sendButton());
  await screen.findByRole('heading', { name: 'Rating Saved!' });
  await pressStar(5);
  await user.click(sendButton());
  await screen.findByRole('heading', { name: 'Rating Saved!' });
  expect((await getSent()).map(({ path, rating }) => [path, rating])).toEqual([
    ['/score/comment', undefined],
    ['/rating/score', '4'],
    ['/rating/score', '5'],
  ]);
});

test('writing the same comment for a later rating posts it again, but a blank comment is never posted', async () => {
  for (const [star, text] of [
    [2, 'Well made'],
    [3, 'Well made'],
    [1, '  '],
  ] as const) {
    await ask();
    await pressStar(star);
    await write(text);
    await user.click(sendButton());
    await gone();
  }
  const sent = await getSent();
  expect(sent.map(({ body, rating }) => body ?? rating)).toEqual(['Well made', '2', 'Well made', '3', '1']);
});

test('changing a rating and then changing it back sends both changes', async () => {
  await ask('score_details', { userRating: 3 });
  for (const star of [5, 3]) {
    await pressStar(star);
    await user.click(sendButton());
    await waitFor(() => expect(screen.queryByRole('button', { name: 'Rate Score' })).toBeNull());
  }
  expect((await getSent()).map(({ rating }) => rating)).toEqual(['5', '3']);
});

test('a user who has reviewed the app isn’t asked for another review soon', async () => {
  await ask();
  await pressStar(5);
  await user.click(sendButton());
  await user.click(await screen.findByRole('button', { name: 'Say thanks' }));
  await user.click(await screen.findByTestId('device-review-rate'));
  await gone();
  expect(getStoreValue(reviewAppStoreChunk.props.getDontShowTillDate)).toBeGreaterThan(Date.now());
});

test.each([
  ['', []],
  ['Still good', ['/score/comment', '/rating/score']],
])('an unchanged rating is only sent if it has a comment: "%s"', async (comment, paths) => {
  await ask('score_details', { userRating: 3 });
  if (comment) await write(comment);
  await user.click(sendButton());
  await gone();
  expect((await getSent()).map(({ path }) => path)).toEqual(paths);
  expect(!!screen.queryByText(thanks)).toBe(!!comment);
});
