/*
 * Checks the warning about a browser that keeps no data, with web storage mocked as blocked for
 * the whole file.
 */
import { screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { completeLogin } from '@/modules/auth/completeLogin';
import { renderScreens } from '@/modules/render.test.setup';
import { resetApp } from '@/modules/startedApp.test.setup';
import { store } from '@/store';
import { callTestControl } from '../../../service/testClient';
import { ProfileSettingsList } from './ProfileSettingsList';

// Vitest moves this call above the imports, so the modules that load storage already get the mock.
// It keeps the real exports and overrides isBlocked alone.
vi.mock('@platform/storage/webStorage', async (importOriginal) => ({
  ...(await importOriginal<object>()),
  isBlocked: true,
}));

test('if the browser stores nothing, the settings say so, but a later sign-in doesn’t repeat it', async () => {
  await resetApp();
  renderScreens([{ name: 'MyProfileMain', component: () => <ProfileSettingsList testID="settings" /> }]);
  await screen.findByRole('alertdialog', { name: 'This browser doesn’t store any data' });
  await userEvent.click(screen.getByRole('button', { name: 'Ok' }));
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());

  // The first alert has been closed and is gone by now, so a dialog found after this sign-in would
  // be a new one.
  await store.dispatch(completeLogin({ data: (await callTestControl('session', { user: 1 })).body, ui: 'email' }));
  expect(screen.queryByRole('alertdialog')).toBeNull();
});
