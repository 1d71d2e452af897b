/*
 * Tests the Activity screen with the real store and prepared server responses: what guests and
 * signed-in users see, how the settings and the unread count interact with the feed, and where
 * taps lead. Most tests sign in before they open the screen, because a guest gets an offer to sign
 * up instead of a feed. The texts they look for come from the rendered entries, so finding one
 * also shows that the feed has loaded.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test } from 'vitest';
import {
  changeActivityNotificationCount,
  changeActivitySetting,
  getActivityNotificationCount,
} from '@/legacy/activity';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { signIn } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { getLoggedRequestFields } from '../../../service/testClient';
import { openScreen, prepareResponse } from '../community.test.setup';
import ActivityScreenContainer from './ActivityScreenContainer';
import { formatHits } from './FeedScoreInfo';

const openActivity = () => openScreen('Activity', ActivityScreenContainer);

test('a guest sees an offer to sign up, and no feed is requested', async () => {
  await openActivity();
  await screen.findByText('Stay informed');
  screen.getByRole('button', { name: 'Sign up to get updates' });
  // The log of requests shows that the feed isn't just hidden from guests but never asked for.
  expect(await getLoggedRequestFields('GET /user/feed/*')).toEqual([]);
});

test('the feed loads when a guest signs in on the Activity screen', async () => {
  await openActivity();
  await screen.findByText('Stay informed');
  // Sign in while the screen stays mounted, so that only its sign-in hook can start the load.
  await act(() => signIn(1));
  await screen.findAllByText('started following you');
});

test('turning off a kind of activity removes it from the open feed', async () => {
  await signIn(1);
  await openActivity();
  await screen.findAllByText('started following you');
  act(() => store.dispatch(changeActivitySetting(31)));
  await screen.findAllByText('added the score');
  // Entries of another kind are awaited first, so the absence of this text can't be due to an
  // empty feed alone.
  await waitFor(() => expect(screen.queryByText('started following you')).toBeNull());
});

test('opening the feed resets the number of unread notifications', async () => {
  await signIn(1);
  // Start above 0, so that the expected 0 has to come from opening the screen.
  store.dispatch(changeActivityNotificationCount(3));
  await openActivity();
  await waitFor(() => expect(getStoreValue(getActivityNotificationCount)).toBe(0));
});

/**
 * This score has no id on purpose. The cases add 9 to the record where they need one, or rely on
 * the comment's `score_id`.
 */
const score = { title: 'Gulls', user: { id: 2, name: 'ben' } };
/**
 * The spaces around the name check that it's trimmed: the route is expected to get "Ilse".
 */
const comment = { user: { id: 7, name: ' Ilse ' }, body: 'Lovely', likes_count: 0, score_id: 9 };

// The columns are the case, the verb, the entry's data, the text to tap, and the expected route
// with its parameters. "Activity" with null means that the tap opens nothing, as for the new
// score, which has an id neither in its record nor beside it.
test.each([
  ['a commented score', 20, { ...comment, score: { ...score, id: 9 } }, 'Gulls', 'ScoreMain', { score: { id: 9 } }],
  ['the author of a comment', 20, comment, 'commented on your score', 'ProfileMain', { userId: 7, userName: 'Ilse' }],
  ['a comment without a score record', 21, comment, 'Lovely', 'Comments', { scoreId: 9 }],
  ['the author of a score without an id', 26, { ...comment, score }, 'ben', 'ProfileMain', { userId: 2 }],
  ['a commented score without an id', 26, { ...comment, score }, 'Gulls', 'ScoreMain', { score: { id: 9 } }],
  ['a new score without an id', 30, score, 'Gulls', 'Activity', null],
  ['an empty entry', 20, undefined, 'commented on your score', 'Activity', null],
])('a tap on %s opens the right screen, if any', async (_, verb, item, text, routeName, routeParams) => {
  await signIn(1);
  // The empty entry gets an empty `data` list, not a list with an undefined item.
  const feed = [{ verb, date: 1, data: item ? [item] : [] }];
  await prepareResponse({ path: '/v2/user/feed/dashboard', status: 200, body: JSON.stringify({ feed }) });
  await openActivity();
  await userEvent.click(await screen.findByText(text));
  expect(NavigationService.getEventSource()).toMatchObject({ routeName, routeParams });
});

test('view counts are abbreviated and rounded down', () => {
  // 1,999 gives "1K" and not "2K", and 999,999 stays below the limit for "M".
  expect([999, 1999, 999_999, 2_500_000].map(formatHits)).toEqual(['999', '1K', '999K', '2M']);
});
