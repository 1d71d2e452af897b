/*
 * Checks how a legacy toast ends and how it shares the screen with the newer kind. Each test
 * renders the real components and drives them through the store or `showAlertNotification`, then
 * looks for elements with the alert role.
 */
import { act, screen } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { expect, test, vi } from 'vitest';
import { changeAlertNotification } from '@/legacy/notifications';
import { prepareApp } from '@/modules/app.test.setup';
import { renderInApp } from '@/modules/render.test.setup';
import { type Action, store } from '@/store';
import { NewAlertNotifications, showAlertNotification } from '@/ui';
import { AlertNotification } from './AlertNotification';

prepareApp();
const user = userEvent.setup();
/**
 * `act` flushes the rendering, so the next line already sees the new toast. `void` keeps the
 * callback from returning the result of the dispatch to `act`.
 */
const dispatch = (action: Action) => act(() => void store.dispatch(action));

test('a legacy toast closes when its time is up, when OK is pressed, or when the app clears it', async () => {
  renderInApp(<AlertNotification />);
  // Must come before the dispatch, or the toast would start a real timer.
  vi.useFakeTimers();
  dispatch(changeAlertNotification('Saved', '', '', null, 3000));
  expect(screen.queryByRole('button')).toBeNull();
  act(() => void vi.advanceTimersByTime(2999));
  expect(screen.getByText('Saved')).toBeTruthy();
  act(() => void vi.advanceTimersByTime(1));
  expect(screen.queryByRole('alert')).toBeNull();
  // The clicks below need real timers, because user-event waits on a timer between its steps.
  vi.useRealTimers();

  dispatch(changeAlertNotification('', 'Only a text'));
  await user.click(screen.getByRole('button', { name: 'OK' }));
  expect(screen.queryByRole('alert')).toBeNull();

  const retry = vi.fn();
  dispatch(changeAlertNotification('No answer', '', 'Retry', retry));
  await user.click(screen.getByRole('button', { name: 'Retry' }));
  expect(retry).toHaveBeenCalledOnce();
  // An action of its own doesn't close the toast; here only the cleared store does.
  expect(screen.getByText('No answer')).toBeTruthy();
  dispatch(changeAlertNotification(null));
  expect(screen.queryByRole('alert')).toBeNull();
});

test('a new toast replaces the previous one, even if only one of them is a legacy toast', () => {
  renderInApp(
    <>
      <AlertNotification />
      <NewAlertNotifications />
    </>,
  );
  const getAlertTexts = () => screen.getAllByRole('alert').map(({ textContent }) => textContent);
  const retry = vi.fn();
  dispatch(changeAlertNotification('No answer', '', 'Retry', retry));
  // The first round replaces a legacy toast, the second one a new toast.
  for (const title of ['Added', 'Removed']) {
    act(() => showAlertNotification({ title }));
    expect(getAlertTexts()).toEqual([title]);
  }
  dispatch(changeAlertNotification('No answer', '', 'Retry', retry));
  expect(getAlertTexts()).toEqual(['No answerRetry']);
});
