import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import type { Thunk } from '@/store';
import { AuthModalStep, authStorage, authStoreChunk, getHasSessionEnded } from './authStoreChunk';
import type { TSignUpParams } from './authTypes';
import { emailAuthThunks } from './emailAuthThunks';
import { sessionThunks } from './sessionThunks';
import { cancelSignInAttempt } from './signInAttempt';
import { createSocialLogin } from './socialLogin';

const { setIsVisible, setModalAction, setSignUp, setStep } = authStoreChunk.actions;

const hideAuthModal = (): Thunk => (dispatch, getState) => {
  dispatch(setIsVisible(false));
  dispatch(setStep(AuthModalStep.WelcomeModal));
  const isInTour = authStoreChunk.props.getIsModalInTour(getState());
  if (!isInTour) authStorage.set('isAuthLogsWasSend', true);
};

/** Sign-in, sign-up and sign-out. A failed sign-in doesn't throw, but sets the chunk's `error` or shows an alert. */
export const authThunks = {
  ...sessionThunks,
  ...emailAuthThunks,
  appleLogin: createSocialLogin('apple'),
  googleLogin: createSocialLogin('google'),
  facebookLogin: createSocialLogin('facebook'),

  /** Closes the sign-in modal. Cancels a running sign-in, and drops the action that the user wanted to sign in for. */
  closeAuthModal: (): Thunk => (dispatch) => {
    dispatch(cancelSignInAttempt());
    dispatch(hideAuthModal());
    dispatch(setModalAction(null));
  },

  /**
   * Opens the sign-up screens. For a Google, Apple or Facebook account, opens only the screen for consents. If the
   * service has ended the user's session, signs them out first, because the overlay that asks them to sign in again
   * would cover these screens.
   */
  openSignUpScreens:
    (signUp: TSignUpParams = {}): Thunk<Promise<void>> =>
    async (dispatch, getState) => {
      dispatch(hideAuthModal());
      if (getHasSessionEnded(getState())) {
        const restart = NavigationService.whenRestarted();
        void dispatch(sessionThunks.logout());
        await restart;
      }
      dispatch(setSignUp(signUp));
      const params = signUp.social && { screen: Screen.KoreanPrivacyComplianceScreen };
      NavigationService.navigate(Screen.AuthStackScreen, params);
    },
};
