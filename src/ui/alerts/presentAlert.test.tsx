/*
 * Checks alerts and bottom sheets as the user meets them: the tests find dialogs and buttons by
 * role, press a button or Escape, and then look at the result of the request. The request's
 * promise is kept rather than awaited at once, because it only resolves after the answer. Each
 * test answers or dismisses what it opens, so that nothing stays on the screen for the next one.
 */
import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { describe, expect, test } from 'vitest';
import { switchUser, store } from '@/store';
import { presentAlert, presentBottomSheetAlert, type AlertRequest, type SheetAlertButton } from './presentAlert';

const user = userEvent.setup();
const deleteButton: SheetAlertButton = { id: 'delete', style: 'destructive', rawText: 'Delete' };
/**
 * Its id differs from "cancel", so the result tells this button from the one that `presentAlert`
 * adds.
 */
const cancelButton: SheetAlertButton = { id: 'stay', style: 'cancel', text: 'actions.close' };

/**
 * Waits until there are buttons, because the alert may appear after the request returns. Keeps
 * their order on the screen, which the tests compare too.
 */
const findButtonTexts = async () => (await screen.findAllByRole('button')).map((button) => button.textContent);

describe('presentAlert', () => {
  // Each case holds a name, the request, the expected button texts in order, and the id of the
  // last button, which the test presses. For example, a cancelable request with only
  // `deleteButton` gets a cancel button at the end, so the result is "cancel".
  test.each<[string, AlertRequest, string[], string]>([
    ['adds a cancel button if there are no buttons', {}, ['Cancel'], 'cancel'],
    [
      'adds a cancel button if cancelable',
      { cancelable: true, buttons: [deleteButton] },
      ['Delete', 'Cancel'],
      'cancel',
    ],
    [
      'adds no second cancel button if cancelable',
      { cancelable: true, buttons: [deleteButton, cancelButton] },
      ['Delete', 'Close'],
      'stay',
    ],
    ['only shows the given buttons if not cancelable', { buttons: [deleteButton] }, ['Delete'], 'delete'],
    ['shows "unset" on a button without a text', { buttons: [{ id: 'x' }] }, ['unset'], 'x'],
  ])('%s', async (_case, request, buttons, lastId) => {
    const pressedButton = presentAlert({ rawTitle: 'Delete the score?', ...request });
    expect(await findButtonTexts()).toEqual(buttons);
    await user.click(screen.getAllByRole('button').at(-1)!);
    expect(await pressedButton).toBe(lastId);
  });

  test('uses a translated text instead of a raw one', async () => {
    // `title` wins over `rawTitle`, but `rawMessage` is shown because there is no `message`.
    const pressedButton = presentAlert({ title: 'actions.close', rawTitle: 'raw title', rawMessage: 'raw message' });
    const dialog = await screen.findByRole('alertdialog', { name: 'Close' });
    expect(dialog.textContent).toContain('raw message');
    expect(dialog.textContent).not.toContain('raw title');
    // The request has no buttons, so it got a cancel button, and dismissing the alert gives that
    // button's id.
    await user.keyboard('{Escape}');
    expect(await pressedButton).toBe('cancel');
  });
});

// The two kinds differ in the result of a dismissal: an alert gives the id of its cancel button, a
// sheet gives undefined.
test.each([
  ['an alert', presentAlert, 'cancel'],
  ['a bottom sheet', presentBottomSheetAlert, undefined],
])('%s is dismissed when another user signs in', async (_, present, dismissalResult) => {
  // Signs a user in first, so that the switch to user 5 below makes somebody leave while the alert
  // is open.
  store.dispatch(switchUser(1));
  const pressedButton = present({ rawTitle: 'Delete your account?', cancelable: true, buttons: [deleteButton] });
  await screen.findByRole('button', { name: 'Delete' });
  store.dispatch(switchUser(5));
  expect(await pressedButton).toBe(dismissalResult);
  expect(screen.queryByRole('button', { name: 'Delete' })).toBeNull();
  // Resets the user, because the tests in this file share one store.
  store.dispatch(switchUser());
});

describe('presentBottomSheetAlert', () => {
  test('resolves to the id of the pressed button, or to undefined if dismissed', async () => {
    // Neither button has the style "cancel" and the request isn't cancelable, so no cancel button
    // is added. Escape still closes the sheet.
    const request = { rawTitle: 'Score', buttons: [{ id: 'share', rawText: 'Share' }, deleteButton] };
    const choice = presentBottomSheetAlert(request);
    await user.click(await screen.findByRole('button', { name: 'Delete' }));
    expect(await choice).toBe('delete');

    const noChoice = presentBottomSheetAlert(request);
    await screen.findByRole('button', { name: 'Delete' });
    await user.keyboard('{Escape}');
    expect(await noChoice).toBeUndefined();
  });
});
