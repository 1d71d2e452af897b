/*
 * Drives the whole Profile tab through its buttons, with the real store and a test server, and
 * checks sign-in, sign-out and account deletion. Most steps wait for an element to appear, because
 * menus, dialogs and requests are asynchronous. State that the screen doesn't show is read from
 * the store, the storage and the file list.
 */
import { screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test } from 'vitest';
import { AuthModalStep, authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { renderScreens } from '@/modules/render.test.setup';
import { songbookService } from '@/modules/score/saved/songbookService';
import { documentsFolder, listFiles, putFile, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, globalStorage, store } from '@/store';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import ProfileScreenContainer from './ProfileScreenContainer';
import '@/root/wiring';

const { dispatch } = store;
const { getIsVisible, getStep, getUser } = authStoreChunk.props;
const anna = { login: 'anna', password: 'practice-1' };

/**
 * Waits for the button first, so it can be used right after a step that opens a menu or a dialog.
 */
const pressButton = async (name: string) => userEvent.click(await screen.findByRole('button', { name }));

// The store and the storage are shared by the tests in this file, so each one starts from a reset
// app.
beforeEach(resetApp);

const showProfile = () => renderScreens([{ name: 'MyProfileMain', component: ProfileScreenContainer }]);

test('a guest can sign up or log in, and has no menu', async () => {
  showProfile();
  await pressButton('Sign up');
  expect([getStoreValue(getIsVisible), getStoreValue(getStep)]).toEqual([true, AuthModalStep.CreateAccount]);
  await userEvent.click(screen.getByText('Log in to your account'));
  expect(getStoreValue(getStep)).toBe(AuthModalStep.WelcomeModal);
  // The query variant returns null for a missing button, where getByRole would throw.
  expect(screen.queryByRole('button', { name: 'More actions' })).toBeNull();
});

test('a user can sign out from the menu', async () => {
  await dispatch(authThunks.login(anna));
  showProfile();
  await screen.findByRole('heading', { name: 'anna' });
  await pressButton('More actions');
  await pressButton('Logout');
  await screen.findByText('Log in to your account');
  expect(getStoreValue(getIsAuthorized)).toBe(false);
});

// The last column is the user name expected afterwards, and the other expectations follow from it.
// With status 500 it stays 'anna', so one file and user id 1 remain; with null there are no files
// and no id.
test.each([
  ['a failure shows an alert and changes nothing', 500, 'anna'],
  ['a success also deletes the user’s files from the device', undefined, null],
])('deleting the account: %s', async (_, status, name) => {
  await dispatch(authThunks.login(anna));
  songbookService.addIntoSongBook({ id: 1001, title: 'Moonlight Walk' });
  await putFile(`${documentsFolder}/1001-1.vlpz`, 'notes');
  // The delay keeps the request pending long enough for the progress bar to be found below.
  await callTestControl('next', { method: 'DELETE', path: '/v2/user/me', status, delay_ms: 300 });
  showProfile();
  await pressButton('More actions');
  // The open menu has an entry with the same name as the header button. The length check makes
  // waitFor retry until both exist, and the destructuring skips the first.
  const [, menuButton] = await waitFor(() => {
    const buttons = screen.getAllByRole('button', { name: 'More actions' });
    expect(buttons).toHaveLength(2);
    return buttons;
  });
  await userEvent.click(menuButton!);
  await pressButton('Delete account');
  // Deleting takes a second press. Several buttons may share the name by now, so the last one in
  // the document is used.
  await userEvent.click((await screen.findAllByRole('button', { name: 'Delete account' })).at(-1)!);
  await screen.findByRole('progressbar');
  await waitFor(async () => expect(await getLoggedRequests('/v2/user/me')).toHaveLength(1));
  if (status) await pressButton('Ok');
  await waitFor(() => expect(getStoreValue(getUser).name).toBe(name));
  expect(globalStorage.get('currentUserId')).toBe(name ? 1 : undefined);
  expect(await listFiles(documentsFolder)).toHaveLength(name ? 1 : 0);
  // Signing in again shows what happened on the server: it works if the deletion failed and is
  // refused if the account is gone.
  await dispatch(authThunks.logout());
  await dispatch(authThunks.login(anna));
  expect(getStoreValue(getIsAuthorized)).toBe(!!name);
});
