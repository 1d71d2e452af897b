/*
 * Renders the details of a score on a score screen and checks them through the buttons, texts and
 * dialogs that a user gets. The tests cover which buttons appear for whom, the badge, following
 * the author, adding to a set and deleting. Each test builds its record from the same base score
 * and starts from a reset app, so sign-ins and reported events don't carry over. Users with id 1
 * are readers, and id 2 is the author.
 */
import { act, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test, vi } from 'vitest';
import { changeCurrentUserId } from '@/legacy/users';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { Screen } from '@/modules/navigation/screenNames';
import { renderScreens } from '@/modules/render.test.setup';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { getReportedTitles, setConnected, mockOpenScore, signIn, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { ScoreDetailsContent } from './ScoreDetailsContent';

/**
 * `isFollowing` is false, so the tests start with a "Follow" button.
 */
const profile = { userId: 2, userName: 'ben', followersCount: 1200, isFollowing: false } as ScoreRecord['profile'];
const score: ScoreRecord = {
  id: 1001,
  title: 'Walk',
  authorId: 2,
  authorName: 'ben',
  isDownloadable: true,
  complexity: 3,
  profile,
};

beforeEach(resetApp);

/**
 * Returns the result of `mockOpenScore`, whose `dispatch` shows which navigation a tap has caused.
 */
function renderDetails(record: ScoreRecord) {
  renderScreens([{ name: Screen.score, component: () => <ScoreDetailsContent score={record} /> }]);
  return mockOpenScore(record);
}
/**
 * The order counts, because the expected list is filtered from this one and compared with
 * `toEqual`.
 */
const buttonNames = ['Favorite', 'Download', 'Save', 'Add to set', 'Share', 'Rate', 'Delete', 'Follow'];
/**
 * A string name must match completely, so "Follow" doesn't find an "Unfollow" button.
 */
const getVisibleButtonNames = () => buttonNames.filter((name) => screen.queryByRole('button', { name }));

// Each row has a label, the fields that differ from the base score, the signed-in user and the
// buttons that must be absent. For the author, this leaves "Download", "Save", "Share" and
// "Delete".
test.each<[string, Partial<ScoreRecord>, userId: number | undefined, missing: string[]]>([
  ['a guest', {}, undefined, ['Delete']],
  ['another user', {}, 1, ['Delete']],
  ['the author', {}, 2, ['Favorite', 'Add to set', 'Rate', 'Follow']],
  ['the reader of a saved score', { isOffline: true }, 1, ['Favorite', 'Add to set', 'Share', 'Delete']],
  ['the reader of an official score', { isOfficial: true }, 1, ['Save', 'Share', 'Delete']],
  [
    'the reader of an official score without a file',
    { isOfficial: true, isDownloadable: false },
    1,
    ['Download', 'Save', 'Share', 'Delete'],
  ],
])('%s only sees the buttons that they can use', async (_, fields, userId, missing) => {
  if (userId) await signIn(userId);
  renderDetails({ ...score, ...fields });
  expect(getVisibleButtonNames()).toEqual(buttonNames.filter((name) => !missing.includes(name)));
});

test('a PDF has a "PDF" badge instead of its difficulty', () => {
  // The record keeps its complexity of 3, so this also checks that `isPdf` takes precedence over
  // the level.
  renderDetails({ ...score, isPdf: true });
  expect([screen.queryByText('PDF'), screen.queryByText('Advanced')].map(Boolean)).toEqual([true, false]);
});

test('the author can be followed, and unfollowed after a confirmation', async () => {
  await signIn(1);
  renderDetails(score);
  // The count of 1200 is read from the stored profile, so this text shows that the profile has
  // been written.
  await screen.findByText('1.2K followers');
  // A visit to the Profile tab makes the signed-in user the "current user". The button must still follow the author.
  act(() => void store.dispatch(changeCurrentUserId(1)));
  await userEvent.click(screen.getByRole('button', { name: 'Follow' }));
  await vi.waitFor(() => expect(getReportedTitles()).toEqual(['Temp Score Follow', 'Follow User']));
  // This tap only opens the dialog. The author is unfollowed by the dialog's first button.
  await userEvent.click(await screen.findByRole('button', { name: 'Unfollow' }));
  const dialog = await screen.findByRole('alertdialog', { name: 'ben' });
  await userEvent.click(dialog.querySelector('button')!);
  await screen.findByRole('button', { name: 'Follow' });
  // Skips the two events of the earlier follow.
  await vi.waitFor(() => expect(getReportedTitles().slice(2)).toEqual(['Temp Score Unfollow', 'Follow User']));
});

test('a guest follows the author after signing in, and can’t unfollow them offline', async () => {
  renderDetails(score);
  await userEvent.click(screen.getByRole('button', { name: 'Follow' }));
  // The action left behind by the guest's tap. Running it after the sign-in completes the follow
  // without a second tap.
  const modalAction = getStoreValue(authStoreChunk.props.getModalAction);
  await act(() => signIn(1));
  act(() => modalAction?.());
  await screen.findByRole('button', { name: 'Unfollow' });

  setConnected(false);
  await userEvent.click(screen.getByRole('button', { name: 'Unfollow' }));
  await userEvent.click((await screen.findByRole('alertdialog', { name: 'ben' })).querySelector('button')!);
  // Wait for the message first. Otherwise the next check could pass before the attempt to unfollow
  // has ended.
  await screen.findByText('Ok');
  expect(screen.getByRole('button', { name: 'Unfollow' })).toBeTruthy();
});

test('a guest has to sign in before adding a score to a set', async () => {
  // Only `setTimeout` is faked, and only until the tap has been handled, because the sign-in below
  // is awaited with real timers.
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  const { dispatch } = renderDetails(score);
  screen.getByRole('button', { name: 'Add to set' }).click();
  act(() => void vi.advanceTimersByTime(150));
  vi.useRealTimers();
  expect(getStoreValue(authStoreChunk.props.getIsVisible)).toBe(true);
  expect(dispatch).not.toHaveBeenCalled();

  await act(() => signIn(1));
  act(() => getStoreValue(authStoreChunk.props.getModalAction)?.());
  // The user's id is part of the parameters, so they can only be complete after the sign-in.
  expect(dispatch.mock.lastCall).toMatchObject([{ payload: { name: 'AddSet', params: { score, userId: 1 } } }]);
});

test('a double tap on "Delete" asks for confirmation only once', async () => {
  await signIn(2);
  renderDetails(score);
  const button = screen.getByRole('button', { name: 'Delete' });
  // Both clicks happen in one `act`, with no wait in between, like a very fast double tap.
  act(() => {
    button.click();
    button.click();
  });
  await userEvent.click(await screen.findByRole('button', { name: 'Cancel' }));
  // A second dialog would still be open after the first one was cancelled.
  expect(screen.queryByRole('alertdialog', { name: /delete "Walk"/ })).toBeNull();
});
