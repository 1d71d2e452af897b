/*
 * Mounts the app's overlays side by side and drives them through the real store. A test dispatches
 * an action, then checks what appears on the screen, what the store holds or which requests
 * reached the test service. All tests share that store and service, so both are reset before each
 * render. The toast test swaps in fake timers for its first part, while the clicks run on real
 * ones.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import {
  changeNetPromoterScoreModalVisibility,
  getFeedbackConfirmModalStatus,
  getNetPromoterScoreModalStatus,
} from '@/legacy/feedback';
import { changeAlertNotification } from '@/legacy/notifications';
import { changeProccessingProgressAction } from '@/legacy/scoreInfo';
import { changeActionSheetModalStatus } from '@/legacy/settings';
import { prepareApp } from '@/modules/app.test.setup';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { postNetPromoterScoreFeedback } from '@/modules/feedback/feedbackThunks';
import { renderInApp } from '@/modules/render.test.setup';
import { ForcedLogoutContainer } from '@/screens/auth/ForcedLogoutContainer';
import { FeedbackConfirmModal } from '@/screens/feedback/FeedbackConfirmModal';
import { NetPromoterScoreModal } from '@/screens/feedback/NetPromoterScoreModal';
import { ProcessingModal } from '@/screens/score/ProcessingModal';
import { type Action, getStoreValue, resetStoreState, store } from '@/store';
import { control, getRequests } from '../../service/testClient';
import { ActionSheetModal } from './ActionSheetModal';
import { AlertNotification } from './AlertNotification';

prepareApp();
const user = userEvent.setup();
/**
 * `act` applies the renders that follow from the action before the next line runs. `void` drops
 * the result of the dispatch, so that `act` stays synchronous even for an action that returns a
 * promise.
 */
const send = (action: Action) => act(() => void store.dispatch(action));

beforeEach(async () => {
  await control('reset', {});
  store.dispatch(resetStoreState());
  const overlays = (
    <>
      <ProcessingModal />
      <AlertNotification />
      <ActionSheetModal />
      <NetPromoterScoreModal />
      <FeedbackConfirmModal />
      <ForcedLogoutContainer />
    </>
  );
  renderInApp(overlays);
});
// Restores the clock even if the toast test fails before its own `useRealTimers` call.
afterEach(() => void vi.useRealTimers());

test('a toast goes by its time, by its button, or by its sender', async () => {
  // The fake clock must be in place before the toast is sent, or the toast's timer would run on
  // the real one.
  vi.useFakeTimers();
  send(changeAlertNotification('Saved', '', '', null, 3000));
  // An empty button text means no button, whereas a text left out, as in the next toast, gives
  // "OK".
  expect(screen.queryByRole('button')).toBeNull();
  // The toast lasts 3000 ms: it is still there after 2999 ms and gone 1 ms later.
  act(() => void vi.advanceTimersByTime(2999));
  expect(screen.getByText('Saved')).toBeTruthy();
  act(() => void vi.advanceTimersByTime(1));
  expect(screen.queryByRole('alert')).toBeNull();
  // `userEvent` waits on timers between its steps, so its clicks could hang on a clock that nobody
  // moves.
  vi.useRealTimers();

  send(changeAlertNotification('', 'Only a text'));
  await user.click(screen.getByRole('button', { name: 'OK' }));
  expect(screen.queryByRole('alert')).toBeNull();

  const retry = vi.fn();
  send(changeAlertNotification('No answer', '', 'Retry', retry));
  await user.click(screen.getByRole('button', { name: 'Retry' }));
  expect(retry).toHaveBeenCalledOnce();
  // With a callback of its own, the button runs the callback but leaves the toast open. The sender
  // takes it away by dispatching `null`.
  expect(screen.getByText('No answer')).toBeTruthy();
  send(changeAlertNotification(null));
  expect(screen.queryByRole('alert')).toBeNull();
});

// Both ends of the range hide the progress: 0 and 1 show nothing, and 0.5 shows the text.
test.each([
  [0, false],
  [0.5, true],
  [1, false],
])('a file opened to %d: progress is shown: %s', (progress, isShown) => {
  send(changeProccessingProgressAction(progress, 'Loading fonts'));
  expect(!!screen.queryByText('Loading fonts')).toBe(isShown);
});

test('each session that ends by itself is told of; the button leads to the sign-in, a tap outside doesn’t', async () => {
  const { getIsVisible } = authStoreChunk.props;
  send(authStoreChunk.actions.setForcedLogOut(true));
  expect(await screen.findByText('Your session has expired')).toBeTruthy();
  // This action takes the place of a tap outside the sheet. The sign-in must stay hidden after it.
  send(changeActionSheetModalStatus(false));
  expect(getStoreValue(getIsVisible)).toBe(false);

  // The flag is set to `true` a second time, and the message has to come back although it was
  // dismissed before.
  send(authStoreChunk.actions.setForcedLogOut(true));
  await user.click(await screen.findByRole('button', { name: 'Log In' }));
  expect(screen.queryByText('Your session has expired')).toBeNull();
  await waitFor(() => expect(getStoreValue(getIsVisible)).toBe(true));
});

test('the survey wants a number, which a second tap takes back, and goes out once', async () => {
  const isOpen = () => getStoreValue(getNetPromoterScoreModalStatus);
  send(changeNetPromoterScoreModalVisibility(true));
  await user.click(screen.getByRole('button', { name: "Yes, let's do it" }));
  const [seven, sendButton] = [screen.getByRole('radio', { name: '7' }), screen.getByRole('button', { name: 'Send' })];
  await user.click(seven);
  // The second tap clears the choice, so the "Send" that follows has no number and the survey
  // stays open.
  await user.click(seven);
  await user.click(sendButton);
  expect(isOpen()).toBe(true);

  await user.click(seven);
  await user.click(sendButton);
  // This second click must not cause a second request. The list expected below has one entry, and
  // `toMatchObject` also compares the length of arrays.
  await user.click(sendButton);
  await waitFor(() => expect(isOpen()).toBe(false));
  expect(await getRequests('/v2/components/questionnaire')).toMatchObject([
    { form: { data: '{"level_satisfaction":7,"description":""}' } },
  ]);
});

// The empty object adds no fault to the reply, so that case is the normal one. An error status of
// either kind must not lead to thanks.
test.each([
  [{}, true],
  [{ status: 500, body: { code: 'unknown' } }, false],
  [{ status: 429, body: { code: 'rate' } }, false],
])('an answer to the survey that meets %o is thanked for: %s', async (fault, isThanked) => {
  await control('next', { path: '/v2/components/questionnaire', ...fault });
  await act(() => store.dispatch(postNetPromoterScoreFeedback(9, '')));
  expect(!!screen.queryByText('Thanks for your feedback!')).toBe(isThanked);
  if (isThanked) await user.click(screen.getByRole('button', { name: 'Close' }));
  // Holds in both cases: after a success the click on "Close" has reset the flag, and after a
  // failure it was not set.
  expect(getStoreValue(getFeedbackConfirmModalStatus)).toBe(false);
});
