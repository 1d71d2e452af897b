/*
 * Runs the thunks of `scoreActions` against the app's store and a test service, and checks what
 * the user would see: dialogs, toasts, lists and navigation. A thunk that asks for confirmation is
 * dispatched without `await`, because its promise stays pending until the dialog is answered.
 * `mockOpenScore` and `mockCurrentScreen` decide which screen counts as open, and their `goBack`
 * shows whether a thunk tried to close it. Each test starts from `resetApp`.
 */
import { screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test } from 'vitest';
import { getRecentlyScores } from '@/legacy/commonScores';
import { getActionSheetModalScore, getActionSheetModalStatus } from '@/legacy/settings';
import { getMyScores } from '@/legacy/userScores';
import { updateRecentlyEvents } from '@/modules/explore/recentlyViewed';
import { Screen } from '@/modules/navigation/screenNames';
import { renderInApp } from '@/modules/render.test.setup';
import {
  documentsFolder,
  listFiles,
  mockCurrentScreen,
  setConnected,
  mockOpenScore,
  signIn,
  resetApp,
} from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { NewAlertNotifications } from '@/ui';
import { callTestControl } from '../../../service/testClient';
import { songbookStoreChunk } from './saved/songbookStoreChunk';
import { addIntoSongBook } from './saved/songbookThunks';
import { removeFromMyScores, showInfo, updateCurrentScore } from './scoreActions';
import { scoreStoreChunk } from './scoreStoreChunk';

beforeEach(resetApp);

const uploadedScore = { id: 2001, title: 'My tune' };
const question = 'Are you sure you want to delete "My tune"?';

test('a deleted upload disappears from the uploads and from the recently viewed scores', async () => {
  await signIn(1);
  const { goBack } = mockOpenScore(uploadedScore);
  // Closing the screen adds the score to the recently viewed ones here, so the test fails if the
  // thunk cleans up the lists before it goes back.
  goBack.mockImplementation(() => store.dispatch(updateRecentlyEvents(uploadedScore)));
  void store.dispatch(removeFromMyScores(uploadedScore, true));
  await screen.findByRole('alertdialog', { name: question });
  await userEvent.click(screen.getByRole('button', { name: 'Submit' }));
  await waitFor(() => expect(getStoreValue(getMyScores).items).toHaveLength(15));
  expect(getStoreValue(getMyScores).items.map(({ id }) => id)).not.toContain(2001);
  expect(goBack).toHaveBeenCalledOnce();
  // This needs a wait of its own, because the thunk only cleans up the lists after the reload of
  // the uploads has finished.
  await waitFor(() => expect(getStoreValue(getRecentlyScores)).toEqual([]));
});

test('deleting an upload also deletes the copy that the user has saved', async () => {
  await signIn(1);
  // With `isOffline` false, the score's file is downloaded, so there is a file for the deletion to
  // remove.
  await store.dispatch(addIntoSongBook(uploadedScore, false));
  expect(await listFiles(documentsFolder)).toHaveLength(1);
  void store.dispatch(removeFromMyScores({ ...uploadedScore, isOffline: true }));
  await userEvent.click(await screen.findByRole('button', { name: 'Submit' }));
  await waitFor(() => expect(getStoreValue(songbookStoreChunk.props.getScores)).toEqual([]));
  expect(await listFiles(documentsFolder)).toEqual([]);
});

test('confirming a deletion after opening another screen doesn’t close that screen', async () => {
  await signIn(1);
  mockOpenScore(uploadedScore);
  void store.dispatch(removeFromMyScores(uploadedScore, true));
  await screen.findByRole('alertdialog', { name: question });
  // The screen changes while the dialog is open. `closeScoreScreen` compares the route at the time
  // of the confirmation, not at the time of the tap.
  const { goBack } = mockCurrentScreen(Screen.comments);
  await userEvent.click(screen.getByRole('button', { name: 'Submit' }));
  // The reload comes after the step that would go back. Waiting for it keeps the check of `goBack`
  // from running too early.
  await waitFor(() => expect(getStoreValue(getMyScores).items).toHaveLength(15));
  expect(goBack).not.toHaveBeenCalled();
});

test('a failed deletion keeps the score open, and offline the app doesn’t even ask for confirmation', async () => {
  await signIn(1);
  const { goBack } = mockOpenScore(uploadedScore);
  await callTestControl('next', { path: '/v2/collection/uploaded', method: 'DELETE', status: 500 });
  void store.dispatch(removeFromMyScores(uploadedScore, true));
  await userEvent.click(await screen.findByRole('button', { name: 'Submit' }));
  // The failure is shown as a toast, so the component that displays toasts has to be rendered as
  // well.
  renderInApp(<NewAlertNotifications />);
  await screen.findByText('Something went wrong');
  expect(goBack).not.toHaveBeenCalled();

  setConnected(false);
  // This can be awaited, because without a connection the thunk returns before it asks anything.
  // Only the notice with "Ok" is left to close.
  await store.dispatch(removeFromMyScores(uploadedScore));
  await userEvent.click(await screen.findByRole('button', { name: 'Ok' }));
  expect(screen.queryByRole('alertdialog')).toBeNull();
});

test('a reloaded record is only shown if its score is still open', async () => {
  const getTitle = () => getStoreValue(scoreStoreChunk.props.getCurrentScore)?.title;
  // The score is opened without a title, so the title expected below can only come from the loaded
  // record.
  mockOpenScore({ id: 1001 });
  await store.dispatch(updateCurrentScore({ id: 1001 }));
  expect(getTitle()).toBe('Moonlight Walk');
  // Score 1002 is open now, so the record of 1001 must not replace its title.
  mockOpenScore({ id: 1002, title: 'Another' });
  await store.dispatch(updateCurrentScore({ id: 1001 }));
  expect(getTitle()).toBe('Another');
});

test('showInfo opens the action sheet with the score’s record', async () => {
  await store.dispatch(showInfo({ id: 1001 }));
  // `showInfo` first sets the status to false, so true means that the sheet was opened after the
  // record had arrived.
  expect([getStoreValue(getActionSheetModalScore)?.title, getStoreValue(getActionSheetModalStatus)]).toEqual([
    'Moonlight Walk',
    true,
  ]);
});
