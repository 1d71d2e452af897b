import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { getStoreValue, store, type Thunk } from '@/store';
import { AuthModalStep, authStorage, authStoreChunk, getHasSessionEnded } from './authStoreChunk';
import type { TSignUpParams } from './authTypes';
import { emailAuthThunks } from './emailAuthThunks';
import { sessionThunks } from './sessionThunks';
import { cancelSignInAttempt } from './signInAttempt';
import { createSocialLogin } from './socialLogin';

const { setIsVisible, setModalAction, setSignUp, setStep } = authStoreChunk.actions;

function hideAuthModal() {
  store.dispatch(setIsVisible(false));
  store.dispatch(setStep(AuthModalStep.WelcomeModal));
  if (!getStoreValue(authStoreChunk.props.getIsModalInTour)) authStorage.set('isAuthLogsWasSend', true);
}

/** Sign-in, sign-up and sign-out. A failed sign-in doesn't throw, but sets the chunk's `error` or shows an alert. */
export const authThunks = {
  ...sessionThunks,
  ...emailAuthThunks,
  appleLogin: createSocialLogin('apple'),
  googleLogin: createSocialLogin('google'),
  facebookLogin: createSocialLogin('facebook'),

  /** Closes the sign-in modal. Cancels a running sign-in, and drops the action that the user wanted to sign in for. */
  closeAuthModal: (): Thunk => (dispatch) => {
    cancelSignInAttempt();
    hideAuthModal();
    dispatch(setModalAction(null));
  },
};

/**
 * Opens the sign-up screens. For a Google, Apple or Facebook account, opens only the screen for consents. If the
 * service has ended the user's session, signs them out first, because the overlay that asks them to sign in again would
 * cover these screens.
 */
export async function openSignUpScreens(signUp: TSignUpParams = {}) {
  hideAuthModal();
  if (getStoreValue(getHasSessionEnded)) {
    const navigationRestart = NavigationService.waitForRestart();
    void store.dispatch(sessionThunks.logout());
    await navigationRestart;
  }
  store.dispatch(setSignUp(signUp));
  NavigationService.navigate(Screen.AuthStackScreen, signUp.social && { screen: Screen.KoreanPrivacyComplianceScreen });
}
