/*
 * Opens real alerts and sheets, closes them the ways a user or the app can, and compares the exact
 * calls that reach the callbacks. The helpers below stand for the user: they wait for the dialog,
 * then click a button, click the dialog element itself or press Escape. Dialogs live in the shared
 * document and not in a rendered component, so a test that leaves one open would leave it to the
 * next test.
 */
import { Modal, Pressable } from 'react-native';
import { fireEvent, render, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { describe, expect, test, vi } from 'vitest';
import { pressBack } from '../reactNative/backHandler';
import { Alert, BaseAlert, type BaseAlertButton } from './alerts';
import { BottomSheetAlert } from './bottomSheetAlert';

const user = userEvent.setup();
const deleteButton: BaseAlertButton = { id: 'delete', text: 'Delete', style: 'destructive' };
const cancelButton: BaseAlertButton = { id: 'cancel', text: 'Cancel', style: 'cancel' };

/**
 * `openDialog` renders into a React root of its own, so the button may not exist yet when this is
 * called. `findByRole` waits for it.
 */
const pressButton = async (name: string) => user.click(await screen.findByRole('button', { name }));
/**
 * Clicks the dialog element and not its content, which is what `Dialog` takes for a tap outside.
 */
const pressOutside = async (role: 'dialog' | 'alertdialog') => user.click(await screen.findByRole(role));
const pressEscape = async (role: 'dialog' | 'alertdialog') => {
  // Without this wait, the key could be pressed before there is a dialog to receive it.
  await screen.findByRole(role);
  await user.keyboard('{Escape}');
};

describe('BaseAlert', () => {
  // Passes a field for both types, although `BaseAlert` only hands fields on for a prompt. The
  // returned mock records the answers.
  function openAlert(buttons: BaseAlertButton[], type: 'default' | 'prompt' = 'default') {
    const callback = vi.fn();
    const fields = [{ id: 'name', placeholder: 'Name' }];
    BaseAlert.alertWithArgs(
      { type, title: 'Delete the score?', message: 'It is gone for good.', buttons, fields },
      callback,
    );
    return callback;
  }

  // Every way but the first ends with the id "cancel": either that button is pressed, or the
  // dismissal is reported as if it had been. The last case doesn't wait for the dialog, because
  // the alert can be dismissed as soon as `alertWithArgs` has returned.
  test.each([
    ['a button', () => pressButton('Delete'), 'delete'],
    ['its cancel button', () => pressButton('Cancel'), 'cancel'],
    ['the back button', () => pressEscape('alertdialog'), 'cancel'],
    ['a tap outside', () => pressOutside('alertdialog'), 'cancel'],
    ['code', async () => BaseAlert.dismissTopPresented(), 'cancel'],
  ])('calls back once when closed by %s', async (_, close, id) => {
    const callback = openAlert([deleteButton, cancelButton]);
    await close();
    await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());
    // One more back press after the alert has gone must not add a second call.
    pressBack();
    expect(callback.mock.calls).toEqual([[id]]);
  });

  test('stays open if the back button of a mouse is pressed outside, because its release already goes back', async () => {
    const callback = openAlert([deleteButton, cancelButton]);
    // Button 3 is the mouse's back button. `Dialog` only treats button 0 on its backdrop as a tap
    // outside.
    fireEvent.mouseDown(await screen.findByRole('alertdialog'), { button: 3 });
    await pressButton('Delete');
    expect(callback.mock.calls).toEqual([['delete']]);
  });

  test('without a cancel button, stays open until one of its buttons is pressed', async () => {
    const callback = openAlert([deleteButton]);
    await pressEscape('alertdialog');
    await pressOutside('alertdialog');
    // The alert is registered even without a cancel button, but with a function that does nothing.
    BaseAlert.dismissTopPresented();
    expect(screen.getByText('It is gone for good.')).toBeTruthy();
    expect(callback).not.toHaveBeenCalled();
    await pressButton('Delete');
    expect(callback.mock.calls).toEqual([['delete']]);
  });

  test('the back button closes the newest alert first', async () => {
    const firstCallback = openAlert([deleteButton, cancelButton]);
    const secondCallback = openAlert([deleteButton, cancelButton]);
    // Both alerts must be on screen before Escape is pressed, or the first one could still be the
    // top one.
    await waitFor(() => expect(screen.getAllByRole('alertdialog')).toHaveLength(2));
    await user.keyboard('{Escape}');
    await waitFor(() => expect(secondCallback).toHaveBeenCalled());
    expect(firstCallback).not.toHaveBeenCalled();
    await user.keyboard('{Escape}');
    await waitFor(() => expect(firstCallback).toHaveBeenCalled());
  });

  test('stays open when the long press that opened it ends, and its buttons work even if a sheet opens later', async () => {
    render(<Pressable testID="opener" />);
    openAlert([deleteButton, cancelButton]);
    const deleteElement = await screen.findByText('Delete');
    // Returns false if a listener keeps the browser from turning the touch into a click.
    const release = (target: HTMLElement) =>
      fireEvent.touchEnd(target, { touches: [], changedTouches: [{ identifier: 1, target }] });
    // The finger is lifted over the element behind the alert, so no click may follow from it.
    expect(release(screen.getByTestId('opener'))).toBe(false);
    // A modal that opens later must not make the alert's own buttons lose their clicks.
    render(<Modal />);
    expect(release(deleteElement)).toBe(true);
    // Closes the alert so that it doesn't stay open for the next test.
    await pressButton('Cancel');
  });

  test('reports the text that was typed into a prompt', async () => {
    const callback = openAlert([cancelButton, { id: 'save', text: 'Save' }], 'prompt');
    await user.type(await screen.findByRole('textbox', { name: 'Name' }), 'Etudes');
    await pressButton('Save');
    // The texts are keyed by the field's id, "name", and not by its placeholder, "Name".
    expect(callback.mock.calls).toEqual([['save', { name: 'Etudes' }]]);
  });
});

describe('Alert', () => {
  test('can only be closed by its buttons by default', async () => {
    const onPress = vi.fn();
    Alert.alert('Error', 'Download failed', [{ text: 'Try again', onPress }]);
    await pressEscape('alertdialog');
    await pressOutside('alertdialog');
    await pressButton('Try again');
    expect(onPress).toHaveBeenCalledTimes(1);
    await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());
  });

  test('can be dismissed with the back button if it is cancelable', async () => {
    const [onPress, onDismiss] = [vi.fn(), vi.fn()];
    Alert.alert('Rate us?', undefined, [{ text: 'Rate', onPress }], { cancelable: true, onDismiss });
    await pressEscape('alertdialog');
    await waitFor(() => expect(onDismiss).toHaveBeenCalledTimes(1));
    // A dismissal runs `onDismiss` in place of a button's handler.
    expect(onPress).not.toHaveBeenCalled();
  });

  test('has an OK button by default', async () => {
    Alert.alert('Saved');
    await pressButton('OK');
    await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());
  });
});

describe('BottomSheetAlert', () => {
  test('stays open when the button that opens it is double-clicked', async () => {
    BottomSheetAlert.show({ buttons: [deleteButton] }, vi.fn());
    // A `detail` of 2 marks the second press of a double click. It lands on the dialog element,
    // where a first press would dismiss the sheet.
    fireEvent.mouseDown(await screen.findByRole('dialog'), { detail: 2 });
    await pressButton('Delete');
  });

  // Cancel is the second button, so pressing it gives 1. Dismissing gives -1 even though there is
  // a cancel button, unlike in `BaseAlert`.
  test.each([
    ['a button', () => pressButton('Cancel'), 1],
    ['the back button', () => pressEscape('dialog'), -1],
    ['a tap outside', () => pressOutside('dialog'), -1],
  ])('calls back once with the pressed button’s index, or -1 (closed by: %s)', async (_, close, index) => {
    const callback = vi.fn();
    BottomSheetAlert.show({ title: { text: 'Comment' }, buttons: [deleteButton, cancelButton] }, callback);
    await close();
    await waitFor(() => expect(callback.mock.calls).toEqual([[index]]));
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull());
  });
});
