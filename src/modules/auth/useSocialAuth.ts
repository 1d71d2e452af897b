import { showApiAlertError } from '@/api';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, store } from '@/store';
import { authStoreChunk, getNeedsSeparateConsents } from './authStoreChunk';
import { authThunks, openSignUpScreens } from './authThunks';
import type { SocialProvider } from './authTypes';
import { loadMissingServerValues } from './sessionThunks';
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
async function signInWith(provider: SocialProvider) {
  const { fetchToken, signIn } = providers[provider];
  const result = await ignoreResultIfFormLeft(fetchToken());
  if (result.type === 'error') {
    if (result.message !== SIGN_IN_CANCELED)
      showApiAlertError({ message: result.message, messageTitle: result.messageTitle });
    return;
  }
  const { token, isNewUser } = result;
  if (isNewUser) await ignoreResultIfFormLeft(loadMissingServerValues());
  if (!isNewUser || !getStoreValue(getNeedsSeparateConsents)) return store.dispatch(signIn({ token }));
  return openSignUpScreens({ social: provider, token });
}

async function handleProviderPress(provider: SocialProvider, source: SocialAuthSource) {
  const { setIsLoginLoading, setPendingAuthMethod } = authStoreChunk.actions;
  reportEvent(clickEvents[source], { value: provider, ui: 'modal-short' });
  store.dispatch(setPendingAuthMethod(provider));
  store.dispatch(setIsLoginLoading(true));
  try {
    await signInWith(provider);
  } catch {
    // The user has closed the provider's dialog, or is offline and has already seen an alert.
  } finally {
    store.dispatch(setIsLoginLoading(false));
    store.dispatch(setPendingAuthMethod(null));
  }
}

/** Returns the functions that the providers' buttons call. */
export function useSocialAuth(source: SocialAuthSource) {
  return {
    onGoogleLoginPress: () => handleProviderPress('google', source),
    onAppleLoginPress: () => handleProviderPress('apple', source),
    onFacebookLoginPress: () => handleProviderPress('facebook', source),
  };
}
