/*
 * Runs the survey through the real components, store and thunk against the test service, from
 * opening the dialog to the thank-you message. The first test covers the form by clicking and
 * typing, and the second dispatches the thunk directly to try out different responses. Both modals
 * are mounted before each test, since the thanks appear in a different one from the survey.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { beforeEach, expect, test } from 'vitest';
import {
  changeNetPromoterScoreModalVisibility,
  getFeedbackConfirmModalStatus,
  getNetPromoterScoreModalStatus,
} from '@/legacy/feedback';
import { prepareApp } from '@/modules/app.test.setup';
import { renderInApp } from '@/modules/render.test.setup';
import { type Action, getStoreValue, resetStoreState, store } from '@/store';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import { FeedbackConfirmModal } from './FeedbackConfirmModal';
import { postNetPromoterScoreFeedback } from './feedbackThunks';
import { NetPromoterScoreModal } from './NetPromoterScoreModal';

prepareApp();
const user = userEvent.setup();
/**
 * The void makes the callback return nothing, so act runs synchronously and the modals are up to
 * date on the next line.
 */
const dispatch = (action: Action) => act(() => void store.dispatch(action));

beforeEach(async () => {
  // The service and the store outlive a single test, so both are reset before rendering. Otherwise
  // requests logged earlier could spoil the check of the log.
  await callTestControl('reset', {});
  store.dispatch(resetStoreState());
  renderInApp(
    <>
      <NetPromoterScoreModal />
      <FeedbackConfirmModal />
    </>,
  );
});

test('the survey can only be sent with a number selected, and is sent only once', async () => {
  const isOpen = () => getStoreValue(getNetPromoterScoreModalStatus);
  dispatch(changeNetPromoterScoreModalVisibility(true));
  await user.click(screen.getByRole('button', { name: "Yes, let's do it" }));
  const [seven, sendButton] = [screen.getByRole('radio', { name: '7' }), screen.getByRole('button', { name: 'Send' })];
  await user.click(seven);
  // The second click takes the selection back, so the first press on "Send" must leave the survey
  // open.
  await user.click(seven);
  await user.click(sendButton);
  expect(isOpen()).toBe(true);

  await user.click(seven);
  await user.click(screen.getByRole('textbox'));
  await user.keyboard('More etudes');
  await user.click(sendButton);
  // Pressed twice in a row to show that the second press doesn't send the answer again.
  await user.click(sendButton);
  await waitFor(() => expect(isOpen()).toBe(false));
  await screen.findByText('Thanks for your feedback!');
  // toMatchObject also compares the length of arrays, so a second logged request would fail here.
  expect(await getLoggedRequests('/v2/components/questionnaire')).toMatchObject([
    { form: { data: '{"level_satisfaction":7,"description":"More etudes"}' } },
  ]);
});

test.each([
  [{}, true],
  [{ status: 500, body: { code: 'unknown' } }, false],
  [{ status: 429, body: { code: 'rate' } }, false],
])('the user is only thanked for an accepted survey (response: %o, thanked: %s)', async (response, isThanked) => {
  // Sets the response to the next request on this path. The empty case adds nothing and so stands
  // for an accepted survey.
  await callTestControl('next', { path: '/v2/components/questionnaire', ...response });
  await act(() => store.dispatch(postNetPromoterScoreFeedback(9, '')));
  expect(!!screen.queryByText('Thanks for your feedback!')).toBe(isThanked);
  // Closing the message resets its status, so the last check expects false in all three cases.
  if (isThanked) await user.click(screen.getByRole('button', { name: 'Close' }));
  expect(getStoreValue(getFeedbackConfirmModalStatus)).toBe(false);
});
