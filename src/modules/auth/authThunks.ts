import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import type { Thunk } from '@/store';
import { AuthModalStep, authStorage, authStoreChunk, getHasSessionEnded } from './authStoreChunk';
import type { TSignUpParams } from './authTypes';
import { emailThunks } from './emailThunks';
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

/** All ways into a session and out of it. A failed sign-in doesn't throw: it stands in the chunk's `error` or in an alert. */
export const authThunks = {
  ...sessionThunks,
  ...emailThunks,
  appleLogin: createSocialLogin('apple'),
  googleLogin: createSocialLogin('google'),
  facebookLogin: createSocialLogin('facebook'),

  /** The user closes the sign-in modal, and with it what they wanted to sign in for. A sign-in under way is dropped. */
  closeAuthModal: (): Thunk => (dispatch) => {
    dispatch(cancelSignInAttempt());
    dispatch(hideAuthModal());
    dispatch(setModalAction(null));
  },

  /**
   * The sign-up goes on with screens of its own; a provider's account lacks only the consents. Whoever wants a new
   * account isn't the one whose session has ended: that one leaves, and nothing covers the screens any more.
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
