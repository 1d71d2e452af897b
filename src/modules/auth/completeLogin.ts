import { asyncStorage, fcm, platform, succeeds, wait } from '@/core';
import { clearPersonalLists } from '@/legacy/commonScores';
import { analyticsThunks } from '@/modules/analytics/analyticsThunks';
import { initRTAttributes } from '@/modules/analytics/userAttributes';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import {
  createSameUserCheck,
  type Dispatch,
  getErrorIfNotStored,
  getStoreValue,
  type RootState,
  store,
  switchUser,
  type Thunk,
} from '@/store';
import { alertOnceIfNotStored } from '@/system';
import { authServices } from './authServices';
import { AuthModalStep, authStoreChunk, getIsAuthorized, getUserId } from './authStoreChunk';
import type { AuthMethod, AuthResponse } from './authTypes';
import { getSignInEventParams } from './funnelParams';
import { ignoreResultIfFormLeft } from './signInAttempt';
import { resetIdentity } from './supportIdentity';

const { setAuthData, setErrorCustom, setIsLoginLoading, setIsVisible, setModalAction, setStep } =
  authStoreChunk.actions;
const { getFcmToken, getModalAction } = authStoreChunk.props;

/** Closes the sign-in modal, and resets it to its first step once it has faded out. */
function closeAuthDialog(dispatch: Dispatch) {
  dispatch(setIsVisible(false));
  setTimeout(() => dispatch(setStep(AuthModalStep.WelcomeModal)), 500);
}

/** Closes the sign-up screens. If only one is open, `popToTop` would close the app's other screens instead. */
function closeSignUpScreens() {
  const signUpRoute = NavigationService.getState()?.routes.at(-1);
  if (signUpRoute?.state?.index) NavigationService.popToTop();
  NavigationService.goBack();
}

/** Registers the device for the user's push notifications, unless they are turned off on iOS. */
async function updateFcmToken(state: RootState) {
  try {
    const status = await fcm().hasPermission();
    if (platform.isIos && status !== 1) return;
    const oldToken = getFcmToken(state);
    const token = await fcm().getToken();
    if (token && token !== oldToken) await authServices.subscribeNotifications(oldToken, token);
  } catch {
    // The next sign-in tries again.
  }
}

/** Runs the action that the user had to sign in for. Skips it if "@fromDeeplink" is set, which nothing does today. */
async function runModalAction() {
  if ((await asyncStorage.getItem('@fromDeeplink')) === 'true') return asyncStorage.setItem('@fromDeeplink', 'false');
  const action = getStoreValue(getModalAction);
  if (!action) return;
  const isSameUser = createSameUserCheck();
  await wait(1000);
  if (!isSameUser()) return;
  action();
  store.dispatch(setModalAction(null));
}

interface CompletedLogin {
  data: AuthResponse;
  ui: AuthMethod;
  shouldCloseStack?: boolean;
}

/**
 * Completes every sign-in and sign-up. Loads the user's stored data before it sets their session. If the service had
 * ended their session and the same user signs in again, their lists stay on screen.
 */
export const completeLogin =
  ({ data, ui, shouldCloseStack }: CompletedLogin): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    try {
      // If customer support can't forget the previous user, the sign-in continues.
      await ignoreResultIfFormLeft(succeeds(resetIdentity(), 'resetIdentity'));
      const isSameAccount = getIsAuthorized(getState()) && getUserId(getState()) === data.user_id;
      dispatch(switchUser(data.user_id));
      if (!isSameAccount) dispatch(clearPersonalLists());
      dispatch(setAuthData(data));
      void updateFcmToken(getState());
      void alertOnceIfNotStored(getErrorIfNotStored(authStoreChunk.getStorageKey()));

      closeAuthDialog(dispatch);
      if (shouldCloseStack) closeSignUpScreens();
      await runModalAction();

      void initRTAttributes(true);
      const { LANDING_SIGN_UP_SUCCESS, LANDING_SIGN_IN_SUCCESS, NEW_ACCOUNT_SUCCESS, TOUR_AUTHENTICATION_SUCCESS } =
        AnalyticsEvents;
      const isNewUser = data.is_new_user;
      reportEvent(isNewUser ? LANDING_SIGN_UP_SUCCESS : LANDING_SIGN_IN_SUCCESS, {
        ...getSignInEventParams(),
        value: ui,
      });
      reportEvent(isNewUser ? NEW_ACCOUNT_SUCCESS : TOUR_AUTHENTICATION_SUCCESS, { ui });
      dispatch(analyticsThunks.reLinkAppsFlyerThunk());
    } catch {
      reportEvent(AnalyticsEvents.LANDING_SIGN_UP_ERROR, { value: ui, ui: 'modal-short' });
    } finally {
      dispatch(setIsLoginLoading(false));
      dispatch(setErrorCustom(null));
    }
  };
