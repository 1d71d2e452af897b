/*
 * Asks the service about an email address and a user name in parallel, and turns the answers into
 * one optional message per field. If either request fails, the promise rejects and no event is
 * reported.
 */
import { translate } from '@/locale';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { authServices } from './authServices';

const eventValue = 'to_password';

/** Returns error messages if the email address or the user name is taken, or undefined if both are free. */
export async function getAvailabilityErrors(email: string, username: string) {
  const [isEmailTaken, isUsernameTaken] = await Promise.all([
    authServices.checkEmail({ email }),
    authServices.checkUsername({ username }),
  ]);
  if (!isEmailTaken && !isUsernameTaken) {
    reportEvent(AnalyticsEvents.LANDING_SIGN_UP_CLICK_SUCCESS, { value: eventValue });
    return undefined;
  }
  // The event names one reason, and the email address wins: if both are taken, it reports
  // 'email_exists', while the returned object has both messages.
  reportEvent(AnalyticsEvents.LANDING_SIGN_UP_CLICK_ERROR, {
    value: eventValue,
    'params.key': ['error'],
    'params.value': [0],
    'params.str_value': [isEmailTaken ? 'email_exists' : 'username_exists'],
  });
  return {
    email: isEmailTaken ? translate('screen_new_account.email_taken_error', { email }) : undefined,
    username: isUsernameTaken ? translate('screen_new_account.username_taken_error', { username }) : undefined,
  };
}
