/*
 * Renders the header inside the app and checks which buttons each set of props gives, and what
 * becomes of a file path that arrives after Upload is pressed. `handleResponse` delivers the path
 * in place of a real file manager. `openOfflineFile` is mocked, so the tests see only whether it's
 * called and with which path.
 */
import { cleanup, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { GET_FILE_PATH_FROM_FILE_MANAGER } from '@platform';
import { testHooks } from '@platform/testHooks';
import { device } from '@/core';
import { handleResponse } from '@/core/fileManager';
import { legacyReducers } from '@/legacy/legacyReducers';
import { getStoragePermissionModalVisibility } from '@/legacy/modal';
import { renderInApp } from '@/modules/render.test.setup';
import { openOfflineFile } from '@/modules/score/saved/openOfflineFile';
import { getStoreValue, setLegacyReducers } from '@/store';
import { NavHeader, type NavHeaderProps } from './NavHeader';

// The mock returns an async function, in the shape of a thunk, so that its result can still be
// dispatched.
vi.mock('@/modules/score/saved/openOfflineFile', () => ({ openOfflineFile: vi.fn(() => async () => {}) }));

setLegacyReducers(legacyReducers);
const renderHeader = (props: NavHeaderProps) => renderInApp(<NavHeader {...props} />);
/**
 * Keeps the order of the document, so `toEqual` checks the order of the buttons too. The attribute
 * is read for DOM implementations without the `ariaLabel` property, and the text for buttons
 * without a label.
 */
const getButtons = () =>
  screen
    .getAllByRole('button')
    .map((button) => button.ariaLabel ?? button.getAttribute('aria-label') ?? button.textContent);

afterEach(cleanup);

test.each<[string, NavHeaderProps, string[]]>([
  ['a tab', { tab: true }, ['Notifications']],
  ['the user’s own profile', { tab: true, showMorePopup: () => {} }, ['More actions', 'Notifications']],
  ['a screen above the tabs', { headerTitle: 'Songs', noNotifications: true }, ['Go back']],
  ['a screen with something to reset', { headerTitle: 'Songs', onResetPress: () => {} }, ['Go back', 'Reset']],
  ['the list of saved scores', { headerTitle: 'Songs', isSongBook: true }, ['Go back', 'Upload', 'Notifications']],
])('the header of %s has the right buttons', (_, props, buttons) => {
  renderHeader(props);
  expect(getButtons()).toEqual(buttons);
  expect(screen.queryAllByRole('heading')).toHaveLength(props.headerTitle ? 1 : 0);
});

describe('a score file from the device', () => {
  const user = userEvent.setup();
  const pressUpload = async () => {
    renderHeader({ isSongBook: true });
    await user.click(screen.getByRole('button', { name: 'Upload' }));
  };
  const pickFile = (filePath: string | null) => handleResponse(GET_FILE_PATH_FROM_FILE_MANAGER, { filePath });

  beforeEach(() => {
    // Drops the recorded calls but keeps the mocked implementation. Calls left from an earlier
    // test would break the checks for exactly one call and for none.
    vi.mocked(openOfflineFile).mockClear();
    testHooks.clearCalls();
  });

  test('opens', async () => {
    await pressUpload();
    pickFile('/device/caches/picked/1/song.vlpz');
    await vi.waitFor(() =>
      expect(openOfflineFile).toHaveBeenCalledExactlyOnceWith('/device/caches/picked/1/song.vlpz'),
    );
  });

  // The comparison is case-sensitive: "VLPZ" is rejected, and the message repeats the extension as
  // it was picked.
  test.each(['pdf', 'VLPZ', ''])('with the extension "%s" is rejected', async (extension) => {
    await pressUpload();
    pickFile(`/device/caches/picked/1/song.${extension}`);
    expect(await screen.findByText(`The file extension should be named "vlpz". Instead - "${extension}"`)).toBeTruthy();
    await user.click(screen.getByText('Ok'));
    // Checked after the dialog is dismissed, so it also covers that Ok doesn't open the file.
    expect(openOfflineFile).not.toHaveBeenCalled();
  });

  test('can’t be selected on old versions of Android without the storage permission', async () => {
    vi.spyOn(device, 'systemVersion', 'get').mockReturnValue('9');
    testHooks.permission('storage', 'denied');
    await pressUpload();
    await vi.waitFor(() => expect(getStoreValue(getStoragePermissionModalVisibility)).toBe(true));
    // Means something only after the wait above: right after the press, the file manager might
    // just not have been called yet.
    expect(testHooks.calls.map(({ api }) => api)).not.toContain('GeneralModule.openFileManager');
  });
});
