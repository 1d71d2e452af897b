/*
 * Signs users in and up by email, and handles the captchas that can interrupt this. A flow checks
 * the network, lets `checkRecaptcha` pass or throw (the tour sign-up skips this step), calls the
 * service and hands the reply to `completeLogin`. If a captcha is needed, the flow's error
 * handling keeps its parameters in the auth state, and `verifyRecaptcha` later stores the solved
 * token and runs the same flow again. The requests are wrapped in `ignoreResultIfFormLeft`: once
 * the user has left the form, a flow stops at that `await`, and neither its `catch` nor its
 * `finally` runs.
 */
import {
  ApiErrorCodes,
  getResponseMessage,
  handleError,
  isPermanentError,
  responseCode,
  showApiAlertError,
} from '@/api';
import { translate } from '@/locale';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { store, type Thunk } from '@/store';
import { checkConnection, ensureNetwork, NoConnectionError } from '@/system';
import { convertAuthError } from './authConverters';
import { authServices } from './authServices';
import { authStoreChunk } from './authStoreChunk';
import { type CreateAccountParams, type LoginParams, recaptchaPlace } from './authTypes';
import { completeLogin } from './completeLogin';
import { getFunnelTypeParams } from './funnelParams';
import { ignoreResultIfFormLeft } from './signInAttempt';
import { deleteSignUpToken, getOrCreateSignUpToken } from './signUpTokens';

const { setAuthMethod, setErrorCustom, setIsLoginLoading, setRecaptcha, setRecaptchaActionParams, setRecaptchaToken } =
  authStoreChunk.actions;
const { getIsModalInTour, getRecaptchaActionParams, getRecaptchaToken, getTourEmail } = authStoreChunk.props;

/**
 * The messages serve as error codes: the checks below compare `error.message` with them, so their
 * texts must differ from each other.
 */
export const authErrors = {
  noRecaptchaParams: 'No recaptcha params',
  noParamsForLogin: 'No params for login',
  showRecaptcha: 'Show Recaptcha',
};

const isBlank = (text: string) => !text.trim();
const isRecaptchaError = (error: unknown) => (error as Error).message === authErrors.showRecaptcha;
const isMissingParamsError = (error: unknown) => (error as Error).message === authErrors.noParamsForLogin;

/** Asks the user to try again later, after an error that isn't about their input. Returns the message. */
function showTryLaterAlert() {
  const message = translate('alertNotifications.tooManyRequests');
  showApiAlertError({ message });
  return message;
}

/** Resolves to the reason why a sign-up was rejected, in the user's language if possible. */
async function getRejectionText(error: unknown, message: string, account: { email: string; username?: string }) {
  // The code is checked before the message, so a taken user name is recognised however the message
  // is worded.
  const code = await responseCode(error);
  if (code === ApiErrorCodes.authUsernameTaken) return translate('screen_new_account.username_taken_error', account);
  // From an older service, this error has no code of its own, and its message can be a number.
  if (code === ApiErrorCodes.authEmailTaken || convertAuthError(message) === 'email')
    return translate('screen_new_account.email_taken_error', account);
  return message;
}

export const emailAuthThunks = {
  /** Signs in with a user name or an email address. */
  login:
    (params: LoginParams): Thunk<Promise<void>> =>
    async (dispatch, getState) => {
      const { login, password } = params;
      try {
        // Thrown before any request. In the `catch`, this error marks the form with 'email' if it
        // yields no message, instead of asking the user to try again later.
        if (isBlank(login) || isBlank(password)) throw new Error(authErrors.noParamsForLogin);
        dispatch(setIsLoginLoading(true));
        await ignoreResultIfFormLeft(checkConnection());
        await dispatch(emailAuthThunks.checkRecaptcha());
        // The state is read again here, after `checkRecaptcha`, so that a repeated sign-in sends
        // the token that `verifyRecaptcha` has just stored.
        const data = await ignoreResultIfFormLeft(authServices.auth(login, password, getRecaptchaToken(getState())));
        await dispatch(completeLogin({ data, ui: 'email' }));
        reportEvent(AnalyticsEvents.EMAIL_LOGIN_SUCCESS);
        dispatch(setAuthMethod('email'));
      } catch (error) {
        // A required captcha isn't a failure: returning here skips the error events and messages.
        // The parameters are kept for `verifyRecaptcha`.
        if (isRecaptchaError(error))
          return void dispatch(setRecaptchaActionParams({ type: recaptchaPlace.login, params }));
        handleError(error);
        const message = await getResponseMessage(error);
        if (message || isMissingParamsError(error)) dispatch(setErrorCustom(message || 'email'));
        // If the user is offline, `checkConnection` has already shown an alert.
        else if (!(error instanceof NoConnectionError)) showTryLaterAlert();
        reportEvent(AnalyticsEvents.LANDING_SIGN_IN_ERROR, { value: 'email', ui: 'modal-short' });
        if (getIsModalInTour(getState())) {
          const value = message || (error as Error).message;
          reportEvent(AnalyticsEvents.TOUR_AUTHENTICATION_ERROR, { ui: 'email', value });
        }
      } finally {
        // Also runs after the early return for a captcha. If the user has left the form,
        // `cancelSignInAttempt` resets the flag instead.
        dispatch(setIsLoginLoading(false));
      }
    },

  // Creates an account with a user name, an email address and a password. A captcha can interrupt
  // it as in `login`, and `handleCreateAccountError` deals with that and with every other error.
  createAccount:
    (params: CreateAccountParams): Thunk<Promise<void>> =>
    async (dispatch, getState) => {
      const { login, email, password, consent, shouldCloseStack } = params;
      try {
        // Removes the error of an earlier attempt, so that it doesn't stay visible during this
        // one.
        dispatch(setErrorCustom(null));
        await ignoreResultIfFormLeft(ensureNetwork());
        await dispatch(emailAuthThunks.checkRecaptcha());
        const account = { capcha: getRecaptchaToken(getState()), consent, email, password, username: login };
        const data = await ignoreResultIfFormLeft(authServices.createAccount(account));
        await dispatch(completeLogin({ data, ui: 'email', shouldCloseStack }));
        reportEvent(AnalyticsEvents.EMAIL_LOGIN_CREATE_SUCCESS);
        reportEvent(AnalyticsEvents.LANDING_SIGN_UP_SUCCESS, { ui: 'email', ...getFunnelTypeParams() });
        dispatch(setAuthMethod('email'));
      } catch (error) {
        await handleCreateAccountError(params, error);
      } finally {
        dispatch(setIsLoginLoading(false));
      }
    },

  /** Creates an account with only an email address, as in the first tour. */
  createAccountTour: (): Thunk<Promise<void>> => async (dispatch, getState) => {
    // Read once, so that the token is created and deleted under the same address even if the field
    // changes during the request.
    const email = getTourEmail(getState());
    try {
      dispatch(setIsLoginLoading(true));
      dispatch(setErrorCustom(null));
      await ignoreResultIfFormLeft(ensureNetwork());
      const account = { email, type: 'email', access_token: getOrCreateSignUpToken(email) };
      const data = await ignoreResultIfFormLeft(authServices.createAccount(account));
      await dispatch(completeLogin({ data, ui: 'email' }));
      // Deleted only after `completeLogin` has succeeded. Until then, a repeated sign-up may need
      // the same token to get into an account that already exists.
      deleteSignUpToken(email);
      reportEvent(AnalyticsEvents.NEW_ACCOUNT_SUCCESS, { ui: 'email' });
      dispatch(setAuthMethod('email'));
    } catch (error) {
      // After a permanent error, the token is dropped. After other errors, such as a lost
      // response, it stays for the next attempt.
      if (await isPermanentError(error)) deleteSignUpToken(email);
      const message = await getResponseMessage(error);
      if (!message) return void showTryLaterAlert();
      reportEvent('Temp New Account Error', { ui: 'email', value: message });
      dispatch(setErrorCustom(await getRejectionText(error, message, { email })));
    } finally {
      dispatch(setIsLoginLoading(false));
    }
  },

  /** Shows a captcha and throws if the service requires one, unless the user has just solved it. */
  checkRecaptcha: (): Thunk<Promise<void>> => async (dispatch, getState) => {
    // Stored parameters mean that `verifyRecaptcha` is repeating the action. Clearing them makes
    // the pass valid once: the next attempt asks the service again.
    if (getRecaptchaActionParams(getState())) return void dispatch(setRecaptchaActionParams(null));
    const reply = await ignoreResultIfFormLeft(authServices.requestRecapture());
    if (!reply.is_required) return;
    dispatch(setRecaptcha(reply));
    // Throwing stops the calling flow before it sends its request. Its error handling recognises
    // this message and stores the parameters.
    throw new Error(authErrors.showRecaptcha);
  },

  /** Repeats the sign-in or sign-up that the captcha has interrupted. */
  verifyRecaptcha:
    ({ token }: { token: string }): Thunk<Promise<void>> =>
    async (dispatch, getState) => {
      try {
        const interruptedAction = getRecaptchaActionParams(getState());
        if (!interruptedAction) throw new Error(authErrors.noRecaptchaParams);
        // Must come before the repeated action, which reads the token from the state.
        dispatch(setRecaptchaToken(token));
        const { type, params } = interruptedAction;
        // Both thunks handle their own errors, so a failed repeat shows the same messages as a
        // first attempt.
        await dispatch(
          type === recaptchaPlace.login ? emailAuthThunks.login(params) : emailAuthThunks.createAccount(params),
        );
      } catch (error) {
        handleError(error);
      } finally {
        dispatch(setIsLoginLoading(false));
      }
    },
};

/**
 * Handles a failed or interrupted sign-up. With a message from the service, it shows the reason
 * for the rejection. Without one, it either keeps the parameters for a captcha or asks the user to
 * try later.
 */
async function handleCreateAccountError(params: CreateAccountParams, error: unknown) {
  const responseMessage = await getResponseMessage(error);
  // For an empty field, the service's message only names the request parameter.
  const hasBlankField = [params.login, params.email, params.password].some(isBlank);
  // The general text replaces only an existing message. Without one, `message` stays empty even if
  // a field is blank, and the code after the `if` decides.
  const message = responseMessage && hasBlankField ? translate('alerts.login_error.message') : responseMessage;
  if (message) {
    reportEvent(AnalyticsEvents.EMAIL_LOGIN_CREATE_ERROR);
    const text = await getRejectionText(error, message, { email: params.email, username: params.login });
    // The modal marks the email field instead of showing the text.
    store.dispatch(setErrorCustom(convertAuthError(message) === 'email' ? message : text));
    if (params.shouldCloseStack) showApiAlertError({ message: text });
    return;
  }

  store.dispatch(setIsLoginLoading(false));
  reportEvent(AnalyticsEvents.LANDING_SIGN_UP_ERROR, { value: 'email', ui: 'modal-short' });
  if (isRecaptchaError(error))
    return void store.dispatch(setRecaptchaActionParams({ type: recaptchaPlace.createAccount, params }));
  reportEvent(AnalyticsEvents.EMAIL_LOGIN_CREATE_ERROR);
  // The call shows the alert and returns its text, so the form displays the same words.
  store.dispatch(setErrorCustom(showTryLaterAlert()));
}
