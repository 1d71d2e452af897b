import { showApiAlertError } from '@/api';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { type Thunk, useActions } from '@/store';
import { authStoreChunk, getNeedsSeparateConsents } from './authStoreChunk';
import { authThunks } from './authThunks';
import type { SocialProvider } from './authTypes';
import { ignoreResultIfFormLeft } from './signInAttempt';
import { SIGN_IN_CANCELED, fetchAppleToken, fetchFacebookToken, fetchGoogleToken } from './socialTokens';

/** The form that contains the buttons for Google, Apple and Facebook. */
export type SocialAuthSource = 'login' | 'sign_up';

const clickEvents = { login: AnalyticsEvents.LANDING_LOG_IN_CLICK, sign_up: AnalyticsEvents.LANDING_SIGN_UP_CLICK };

const providers = {
  google: { fetchToken: fetchGoogleToken, signIn: authThunks.googleLogin },
  apple: { fetchToken: fetchAppleToken, signIn: authThunks.appleLogin },
  facebook: { fetchToken: fetchFacebookToken, signIn: authThunks.facebookLogin },
};

/** Signs in with a provider's account. If a new user has to give consents first, opens the screen for that instead. */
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
    if (!isNewUser || !getNeedsSeparateConsents(getState())) return dispatch(signIn({ token }));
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
      // The user has closed the provider's dialog, or is offline and has already seen an alert.
    } finally {
      dispatch(setIsLoginLoading(false));
      dispatch(setPendingAuthMethod(null));
    }
  };

/** Returns the functions that the providers' buttons call. */
export function useSocialAuth(source: SocialAuthSource) {
  const { press } = useActions({ press: pressProvider });
  return {
    onGoogleLoginPress: () => press('google', source),
    onAppleLoginPress: () => press('apple', source),
    onFacebookLoginPress: () => press('facebook', source),
  };
}
