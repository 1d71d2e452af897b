/*
 * Gets a token from Google, Apple or Facebook and asks the auth service whether it knows the
 * account. Each exported function reports the click, checks the connection, runs the provider's
 * sign-in and passes the token to `checkToken`. A missing token comes back as an error result,
 * while a rejected call isn't caught here and reaches the caller.
 */
import { AppleAuth, FacebookLogin, GoogleSignin } from '@platform';
import { translate } from '@/locale';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { checkConnection } from '@/system';
import { authServices } from './authServices';
import type { SocialProvider } from './authTypes';

export type TSocialTokenResult =
  | { type: 'success'; token: string; /** Whether the service doesn't know the account yet. */ isNewUser: boolean }
  | { type: 'error'; message: string; messageTitle?: string };

/** Error message after the user has canceled the sign-in. It isn't shown. */
export const SIGN_IN_CANCELED = 'cancelled';

const createErrorResult = (message: string, messageTitle?: string): TSocialTokenResult => ({
  type: 'error',
  message,
  messageTitle,
});

async function checkToken(token: string, provider: SocialProvider): Promise<TSocialTokenResult> {
  const result = await authServices.checkSocialUser(token, provider);
  if (result.type === 'success') return { type: 'success', isNewUser: false, token };
  // Code 403 still counts as success, with `isNewUser` set, so that the caller keeps the token for
  // the sign-up. Any other code, such as 500, ends in an error with the service's message.
  return result.code === 403 ? { type: 'success', isNewUser: true, token } : createErrorResult(result.message);
}

export async function fetchGoogleToken() {
  reportEvent(AnalyticsEvents.GOOGLE_LOGIN_CLICK);
  await checkConnection();
  GoogleSignin.configure();
  await GoogleSignin.hasPlayServices();
  await GoogleSignin.signIn();
  const { accessToken } = await GoogleSignin.getTokens();
  return accessToken ? checkToken(accessToken, 'google') : createErrorResult('no token Provided');
}

export async function fetchAppleToken() {
  reportEvent(AnalyticsEvents.APPLE_LOGIN_CLICK);
  await checkConnection();
  const { identityToken } = await AppleAuth.performRequest({
    requestedOperation: 'login',
    requestedScopes: ['email', 'fullName'],
  });
  return identityToken ? checkToken(identityToken, 'apple') : createErrorResult('no token provided');
}

export async function fetchFacebookToken() {
  reportEvent(AnalyticsEvents.FB_LOGIN_CLICK);
  await checkConnection();
  // Ends an earlier Facebook session, so that the token read below can't be left over from it.
  FacebookLogin.logOut();
  const { isCancelled, grantedPermissions } = await FacebookLogin.logInWithPermissions(['public_profile', 'email']);
  // Comes before the permission check, because a canceled login without permissions would
  // otherwise end in the message about the email.
  if (isCancelled) {
    reportEvent(AnalyticsEvents.FB_LOGIN_CANCEL);
    return createErrorResult(SIGN_IN_CANCELED);
  }
  // The user can finish the login and still refuse the email. A missing list counts as a refusal
  // too.
  if (!grantedPermissions?.includes('email')) {
    return createErrorResult(
      translate('screen_login.email_required_error_text'),
      translate('screen_login.email_required_error_title'),
    );
  }
  const token = (await FacebookLogin.getCurrentAccessToken())?.accessToken;
  return token ? checkToken(token, 'facebook') : createErrorResult('no token provided');
}
