import { screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { describe, expect, test } from 'vitest';
import { switchUser, store } from '@/store';
import { presentAlert, presentBottomSheetAlert, type AlertRequest, type SheetAlertButton } from './presentAlert';

const user = userEvent.setup();
const remove: SheetAlertButton = { id: 'delete', style: 'destructive', rawText: 'Delete' };
const stay: SheetAlertButton = { id: 'stay', style: 'cancel', text: 'actions.close' };

const shownButtons = async () => (await screen.findAllByRole('button')).map((button) => button.textContent);

describe('presentAlert', () => {
  test.each<[string, AlertRequest, string[], string]>([
    ['no buttons gets a cancel button', {}, ['Cancel'], 'cancel'],
    ['cancelable gets one beside its own', { cancelable: true, buttons: [remove] }, ['Delete', 'Cancel'], 'cancel'],
    [
      'cancelable keeps its own cancel button',
      { cancelable: true, buttons: [remove, stay] },
      ['Delete', 'Close'],
      'stay',
    ],
    ['not cancelable has its own buttons only', { buttons: [remove] }, ['Delete'], 'delete'],
    ['a button without a text still has one', { buttons: [{ id: 'x' }] }, ['unset'], 'x'],
  ])('%s', async (_case, request, buttons, lastId) => {
    const answer = presentAlert({ rawTitle: 'Delete the score?', ...request });
    expect(await shownButtons()).toEqual(buttons);
    await user.click(screen.getAllByRole('button').at(-1)!);
    expect(await answer).toBe(lastId);
  });

  test('prefers translated texts to ready ones', async () => {
    const answer = presentAlert({ title: 'actions.close', rawTitle: 'raw title', rawMessage: 'raw message' });
    const dialog = await screen.findByRole('alertdialog', { name: 'Close' });
    expect(dialog.textContent).toContain('raw message');
    expect(dialog.textContent).not.toContain('raw title');
    await user.keyboard('{Escape}');
    expect(await answer).toBe('cancel');
  });
});

test.each([
  ['an alert', presentAlert, 'cancel'],
  ['a sheet', presentBottomSheetAlert, undefined],
])('the next user is not asked what the one before them was, in %s', async (_, present, left) => {
  store.dispatch(switchUser(1));
  const answer = present({ rawTitle: 'Delete your account?', cancelable: true, buttons: [remove] });
  await screen.findByRole('button', { name: 'Delete' });
  store.dispatch(switchUser(5));
  expect(await answer).toBe(left);
  expect(screen.queryByRole('button', { name: 'Delete' })).toBeNull();
  store.dispatch(switchUser());
});

describe('presentBottomSheetAlert', () => {
  test('answers the id of the choice, or nothing when it is left', async () => {
    const request = { rawTitle: 'Score', buttons: [{ id: 'share', rawText: 'Share' }, remove] };
    const choice = presentBottomSheetAlert(request);
    await user.click(await screen.findByRole('button', { name: 'Delete' }));
    expect(await choice).toBe('delete');

    const left = presentBottomSheetAlert(request);
    await screen.findByRole('button', { name: 'Delete' });
    await user.keyboard('{Escape}');
    expect(await left).toBeUndefined();
  });
});
