/*
 * Tests how the support links behave without an email address and after a failure. The screen is
 * rendered anew before each test, with the support module's conversation call replaced and its
 * identity call watched. Analytics events serve as evidence of which steps ran.
 */
import { act, screen, waitFor } from '@testing-library/react';
import userEvent from '@testing-library/user-event';
import { afterEach, beforeEach, expect, type MockInstance, test, vi } from 'vitest';
import { CustomerSupportModule as support } from '@platform';
import { changeProfileEmailAction } from '@/legacy/profile';
import { resetIdentity } from '@/modules/auth/supportIdentity';
import { Screen } from '@/modules/navigation/screenNames';
import { renderScreens } from '@/modules/render.test.setup';
import { getReportedParams } from '@/modules/startedApp.test.setup';
import { store } from '@/store';
import { press } from '../../community.test.setup';
import { ProfileFeedbackList } from './ProfileFeedbackList';

let setupIdentity: MockInstance;

beforeEach(async () => {
  // Clears the identity first, so that a user identified in one test isn't still known in the
  // next.
  await resetIdentity();
  vi.spyOn(support, 'showConversations').mockResolvedValue();
  // Without a mock implementation, the spy records the calls and lets them through.
  setupIdentity = vi.spyOn(support, 'setupIdentity');
  renderScreens([{ name: Screen.profileMain, component: ProfileFeedbackList }]);
});
// The first test ends with fake timers on, which would stall the waiting in the next one.
afterEach(() => {
  vi.restoreAllMocks();
  vi.useRealTimers();
});

test('customer support asks for an email address until it has one, then opens a conversation', async () => {
  await press('Contact support');
  // Submitting an empty address just closes the dialog, so the next tap has to ask again. That
  // makes the two email events expected at the end.
  await press('Submit');
  await press('Contact support');
  await userEvent.type(screen.getByRole('textbox', { name: 'Email' }), 'ilse@example.test');

  // Fake timers start after the typing, because `userEvent` waits on real timers between keys.
  vi.useFakeTimers();
  await act(async () => screen.getByRole('button', { name: 'Submit' }).click());
  expect(support.showConversations).not.toHaveBeenCalled();
  // Matches the delay that `useSupport` leaves for the dialog to close.
  await act(() => vi.advanceTimersByTimeAsync(500));
  expect(setupIdentity).toHaveBeenCalledWith(expect.objectContaining({ email: 'ilse@example.test' }));
  expect(support.showConversations).toHaveBeenCalledOnce();
  expect(getReportedParams('Support Modal: email')).toHaveLength(2);
});

test('if customer support fails to open, the next tap identifies the user again and opens it', async () => {
  act(() => void store.dispatch(changeProfileEmailAction('ilse@example.test')));
  // Fails once, so the second tap gets through. The spinner must be gone before that tap.
  setupIdentity.mockRejectedValueOnce(new Error('Down'));
  await press('Contact support');
  await waitFor(() => expect(screen.queryByRole('progressbar')).toBeNull());
  await press('Contact support');
  await waitFor(() => expect(getReportedParams('Support: conversations')).toHaveLength(1));
  expect(setupIdentity).toHaveBeenCalledTimes(2);
});
