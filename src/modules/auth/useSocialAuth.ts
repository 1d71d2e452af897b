import { showApiAlertError } from '@/api';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { type Thunk, useActions } from '@/store';
import { authStoreChunk, getNeedsConsents } from './authStoreChunk';
import { authThunks } from './authThunks';
import type { SocialProvider } from './authTypes';
import { ignoreResultIfFormLeft } from './signInAttempt';
import { SIGN_IN_CANCELED, fetchAppleToken, fetchFacebookToken, fetchGoogleToken } from './socialTokens';

/** Where the buttons stand. */
export type SocialAuthSource = 'login' | 'sign_up';

const clickEvents = { login: AnalyticsEvents.LANDING_LOG_IN_CLICK, sign_up: AnalyticsEvents.LANDING_SIGN_UP_CLICK };

const providers = {
  google: { fetchToken: fetchGoogleToken, signIn: authThunks.googleLogin },
  apple: { fetchToken: fetchAppleToken, signIn: authThunks.appleLogin },
  facebook: { fetchToken: fetchFacebookToken, signIn: authThunks.facebookLogin },
};

/** New users may have to agree to more before they get an account: then a screen asks them, and goes on with the token. */
const signInWith =
  (provider: SocialProvider): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const { fetchToken, signIn } = providers[provider];
    const result = await ignoreResultIfFormLeft(fetchToken());
    if (result.type === 'error') {
      if (result.message !== SIGN_IN_CANCELED)
        showApiAlertError({ message: result.message, messageTitle: result.messageTitle });
      return;
    }
    const { token, isNewUser } = result;
    if (isNewUser) await ignoreResultIfFormLeft(dispatch(authThunks.loadMissingServerValues()));
    if (!isNewUser || !getNeedsConsents(getState())) return dispatch(signIn({ token }));
    return dispatch(authThunks.openSignUpScreens({ social: provider, token }));
  };

const pressProvider =
  (provider: SocialProvider, source: SocialAuthSource): Thunk<Promise<void>> =>
  async (dispatch) => {
    const { setIsLoginLoading, setPendingAuthMethod } = authStoreChunk.actions;
    reportEvent(clickEvents[source], { value: provider, ui: 'modal-short' });
    dispatch(setPendingAuthMethod(provider));
    dispatch(setIsLoginLoading(true));
    try {
      await dispatch(signInWith(provider));
    } catch {
      // Offline, the user knows already; else they have left the provider's dialog.
    } finally {
      dispatch(setIsLoginLoading(false));
      dispatch(setPendingAuthMethod(null));
    }
  };

/** What a press on each provider's button does. */
export function useSocialAuth(source: SocialAuthSource) {
  const { press } = useActions({ press: pressProvider });
  return {
    onGoogleLoginPress: () => press('google', source),
    onAppleLoginPress: () => press('apple', source),
    onFacebookLoginPress: () => press('facebook', source),
  };
}
