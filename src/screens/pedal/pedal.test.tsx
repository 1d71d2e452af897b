/*
 * Drives the pedal screens as a user would, finding rows and buttons by their accessible names.
 * Pedal keys arrive either through emitKeyRelease or as keyboard events, and failed sends are
 * arranged in the test service beforehand. The expected lists follow the order of the rows on the
 * screen, not the order of assignment.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test } from 'vitest';
import { emitKeyRelease } from '@platform/device/hardwareKeys';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { renderScreens } from '@/modules/render.test.setup';
import { getReportedTitles, resetApp } from '@/modules/startedApp.test.setup';
import { NewAlertNotifications } from '@/ui';
import { callTestControl } from '../../../service/testClient';
import BluetoothPedalScreen from './BluetoothPedalScreen';
import FeedbackPedalScreen from './FeedbackPedalScreen';

/**
 * Waits for the button to appear, so it can directly follow a step that changes the screen.
 */
const pressButton = async (name: string) => userEvent.click(await screen.findByRole('button', { name }));
/** Returns the labels of actions that have a key or wait for one, such as "Next Page: 22". */
const getKeys = () =>
  screen.queryAllByRole('button', { name: /: (?!Set up)/ }).map((row) => row.getAttribute('aria-label'));
const keyPrompt = 'Press the key on your pedal';

// The reset has to finish before the screens mount, or they could start with keys or a draft from
// the previous test.
beforeEach(async () => {
  await resetApp();
  renderScreens(
    [
      { name: Screen.pedalSettings, component: BluetoothPedalScreen },
      { name: Screen.pedalFeedback, component: FeedbackPedalScreen },
    ],
    <NewAlertNotifications />,
  );
});

test('pressing a key assigns it to the action that is being set up, and removes it from its previous action', async () => {
  // No action is waiting yet, so this key must not be assigned; the next step still expects "Set
  // up".
  act(() => emitKeyRelease('ArrowRight'));
  await pressButton('Next Page: Set up');
  // This release names no key, so the row has to go on waiting.
  act(() => emitKeyRelease({ keyCode: 0, pressedKey: '' }));
  expect(getKeys()).toEqual([`Next Page: ${keyPrompt}`]);
  act(() => emitKeyRelease('ArrowRight'));
  await pressButton('Start/stop playing: Set up');
  act(() => emitKeyRelease({ pressedKey: 'UIKeyInputDownArrow' }));
  // There are two spaces before "↓": one follows the colon in the row's label, the other belongs
  // to the arrow's text.
  expect(getKeys()).toEqual(['Next Page: 22', 'Start/stop playing:  ↓']);

  await pressButton('Previous page: Set up');
  // This key already belongs to Next Page, which loses it and drops out of the list.
  act(() => emitKeyRelease('ArrowRight'));
  expect(getKeys()).toEqual(['Previous page: 22', 'Start/stop playing:  ↓']);

  await pressButton('Switch autoscroll: Set up');
  await pressButton('Reset');
  // Reset clears the assigned keys but doesn't end the assignment that is waiting.
  expect(getKeys()).toEqual([`Switch autoscroll: ${keyPrompt}`]);
});

test('pressing "Set up" with the Enter key doesn’t assign that key', async () => {
  act(() => screen.getByRole('button', { name: 'Next Page: Set up' }).focus());
  // Enter presses the focused button, and the release of the same key comes after the assignment
  // has started. It must be ignored, so that PageDown is the key that gets assigned.
  await userEvent.keyboard('{Enter}');
  expect(getKeys()).toEqual([`Next Page: ${keyPrompt}`]);
  await userEvent.keyboard('{PageDown}');
  expect(getKeys()).toEqual(['Next Page: 93']);
  expect(getReportedTitles()).toContain('Profile Pedal Setup Success');
});

test('unsent feedback is still there when its form opens again', async () => {
  await pressButton('Feedback');
  await userEvent.type(screen.getByRole('textbox'), 'Works w');
  // Leaves without sending, so the text can only come back from the stored draft.
  act(() => void NavigationService.goBack());
  await pressButton('Feedback');
  expect(screen.getByRole('textbox')).toHaveProperty('value', 'Works w');
});

// The first fault shows the message of the 422 response, the second a general one.
test.each([
  [{ status: 422, message: 'Too long' }, 'Too long'],
  [{ drop: 'before', times: 3 }, 'Please try again later'],
])('feedback that fails to send (%j) stays in its field, and can be sent again', async (fault, message) => {
  await pressButton('Feedback');
  const field = await screen.findByRole<HTMLTextAreaElement>('textbox');
  await userEvent.type(field, 'Works well');
  // Set up just before Send, so that the first attempt meets the fault and the second succeeds.
  await callTestControl('next', { path: '/v2/user/feedback', ...fault });
  await pressButton('Send');
  await screen.findByText(message);
  expect(field.value).toBe('Works well');

  await pressButton('Send');
  await screen.findByText('Thanks for your feedback!');
  // The field may be emptied a moment after the thanks appear, hence the wait.
  await waitFor(() => expect(field.value).toBe(''));
});
