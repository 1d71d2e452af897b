/*
 * Tests what the end of a session does to things that are still unfinished: an open alert, or an
 * account deletion that got no successful answer. The tests change the app's store, render the
 * overlay or call endLostDeletion directly, and then check the stored user id and the files in the
 * documents folder.
 */
import { act, screen, waitFor } from '@testing-library/react';
import { beforeEach, expect, test } from 'vitest';
import { authStoreChunk, getUserId } from '@/modules/auth/authStoreChunk';
import { endLostDeletion, profileThunks } from '@/modules/profile/profileThunks';
import { renderInApp } from '@/modules/render.test.setup';
import { songbookService } from '@/modules/score/saved/songbookService';
import { documentsFolder, listFiles, putFile, signIn, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { presentAlert } from '@/ui';
import { callTestControl } from '../../../service/testClient';
import { SessionEndedOverlay } from './SessionEndedOverlay';

// The tests share one imported store and one documents folder, so a user or file left by one test
// would change what the next one counts.
beforeEach(resetApp);

const renderOverlay = () => renderInApp(<SessionEndedOverlay />);

test('the end of the session cancels an open alert', async () => {
  renderOverlay();
  // Not awaited yet, because the promise settles only when the alert closes, which the end of the
  // session has to cause.
  const pressedButton = presentAlert({ title: 'screen_profile.want_to_delete_account', cancelable: true });
  await screen.findByRole('alertdialog');
  act(() => void store.dispatch(authStoreChunk.actions.endSession()));
  expect(await pressedButton).toBe('cancel');
  expect(screen.getByRole('button', { name: 'Log In' })).toBeTruthy();
});

// Each row holds the title's wording, the fault for the DELETE request, the expected user id and
// the expected number of files. Without a response, the user becomes null and 0 files remain; with
// status 500, user 1 and the 1 file stay.
test.each([
  ['that got no response is completed', { drop: 'after', times: 9 }, null, 0],
  ['that failed deletes nothing', { status: 500 }, 1, 1],
])('an account deletion %s when the session ends', async (_, fault, userId, fileCount) => {
  await signIn(1);
  songbookService.addIntoSongBook({ id: 1001, title: 'Moonlight Walk' });
  await putFile(`${documentsFolder}/1001-1.vlpz`, 'notes');
  // The fault has to be in place before the removal is dispatched, because it applies to a coming
  // request.
  await callTestControl('next', { method: 'DELETE', path: '/v2/user/me', ...fault });
  await store.dispatch(profileThunks.remove());
  // The user is still signed in here, so a later null comes from the end of the session and not
  // from the removal request itself.
  expect(getStoreValue(getUserId)).toBe(1);
  renderOverlay();
  act(() => void store.dispatch(authStoreChunk.actions.endSession()));
  await waitFor(() => expect(getStoreValue(getUserId)).toBe(userId));
  await waitFor(async () => expect(await listFiles(documentsFolder)).toHaveLength(fileCount));
});

test('an account deletion dated a week in the future, because the clock was wrong, isn’t completed', async () => {
  await signIn(1);
  await putFile(`${documentsFolder}/1001-1.vlpz`, 'notes');
  songbookService.addIntoSongBook({ id: 1001, title: 'Moonlight Walk' });
  store.dispatch(authStoreChunk.actions.setDeletionDate(Date.now() + 7 * 24 * 3600_000));
  await endLostDeletion();
  expect([getStoreValue(getUserId), await listFiles(documentsFolder)]).toEqual([1, ['1001-1.vlpz']]);
});
