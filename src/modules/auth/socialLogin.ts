/*
 * Signs in with a token from Apple, Google or Facebook. `createSocialLogin` sends the token to the
 * service and passes the reply to `completeLogin`; what differs between the providers, such as
 * event names and how a cancellation looks, comes from the `providers` table. Failures go to
 * `handleFailure`, which tells cancellations from real errors.
 */
import { handleError, responseCode } from '@/api';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { getStoreValue, store, type Thunk } from '@/store';
import { authServices } from './authServices';
import { authStoreChunk } from './authStoreChunk';
import type { Consent, SocialProvider } from './authTypes';
import { completeLogin } from './completeLogin';
import { reportError } from './reportError';
import { ignoreResultIfFormLeft } from './signInAttempt';

const { setAuthMethod, setErrorCustom, setIsLoginLoading } = authStoreChunk.actions;

interface SocialLoginParams {
  /** Token from Google, Apple or Facebook. */
  token: string;
  consent?: Consent;
  shouldCloseStack?: boolean;
}

interface Provider {
  place: string;
  successEvent: string;
  errorEvent: string;
  cancelEvent?: string;
  tourErrorEvent: string;
  methodName: string;
  /**
   * Tells whether the user closed the provider's dialog, judged by the error's code or message.
   */
  isCancelled: (failure: { code?: unknown; message?: string }) => boolean;
}

const providers: Record<SocialProvider, Provider> = {
  apple: {
    place: 'Apple',
    successEvent: AnalyticsEvents.APPLE_LOGIN_SUCCESS,
    errorEvent: AnalyticsEvents.APPLE_LOGIN_ERROR,
    cancelEvent: AnalyticsEvents.APPLE_LOGIN_CANCEL,
    tourErrorEvent: 'Temp Tour Authentication Error',
    methodName: 'appleSignin',
    isCancelled: ({ code }) => code === '1001',
  },
  google: {
    place: 'Google',
    successEvent: AnalyticsEvents.GOOGLE_LOGIN_SUCCESS,
    errorEvent: AnalyticsEvents.GOOGLE_LOGIN_ERROR,
    cancelEvent: AnalyticsEvents.GOOGLE_LOGIN_CANCEL,
    tourErrorEvent: AnalyticsEvents.TOUR_AUTHENTICATION_ERROR,
    methodName: 'googleLogin',
    // The spelling matters: this looks for one "l" in any letter case, while the Facebook check
    // needs two and lower case.
    isCancelled: ({ message }) => !!message?.toLowerCase().includes('canceled'),
  },
  facebook: {
    place: 'Facebook',
    successEvent: AnalyticsEvents.FB_LOGIN_SUCCESS,
    errorEvent: AnalyticsEvents.FB_LOGIN_ERROR,
    tourErrorEvent: AnalyticsEvents.TOUR_AUTHENTICATION_ERROR,
    methodName: 'fbLogin',
    isCancelled: ({ message }) => !!message?.includes('cancelled'),
  },
};

/**
 * Reports a failed sign-in. The tour and landing events come before the cancellation check, so
 * they count cancellations too. The alert and the error event are only for real errors.
 */
async function handleFailure(provider: SocialProvider, failure: unknown) {
  const { place, errorEvent, cancelEvent, tourErrorEvent, methodName, isCancelled } = providers[provider];
  if (getStoreValue(authStoreChunk.props.getIsModalInTour)) reportEvent(tourErrorEvent, { ui: provider });
  reportEvent(AnalyticsEvents.LANDING_SIGN_UP_ERROR, { value: provider, ui: 'modal-short' });
  if (isCancelled(failure as Error)) return reportEvent(cancelEvent);

  handleError(failure);
  sendMessage(methodName, failure);
  reportEvent(errorEvent);
  // Not awaited, because `reportError` waits for the user to answer its alert. Awaiting it would
  // keep `isLoginLoading` set until then, as the caller resets it after this function.
  void reportError(failure, place, await responseCode(failure));
  if (provider === 'facebook') store.dispatch(setErrorCustom('facebook'));
}

/** Creates a thunk that signs in with a provider's token. The service creates an account if there is none. */
export const createSocialLogin =
  (provider: SocialProvider) =>
  ({ token, consent, shouldCloseStack }: SocialLoginParams): Thunk<Promise<void>> =>
  async (dispatch) => {
    try {
      // Never settles once the user has left the form, so a late reply doesn't sign them in.
      const data = await ignoreResultIfFormLeft(authServices.oAuth(token, provider, consent));
      await dispatch(completeLogin({ data, ui: provider, shouldCloseStack }));
      reportEvent(providers[provider].successEvent);
      dispatch(setAuthMethod(provider));
    } catch (failure) {
      await handleFailure(provider, failure);
    } finally {
      dispatch(setIsLoginLoading(false));
    }
  };
