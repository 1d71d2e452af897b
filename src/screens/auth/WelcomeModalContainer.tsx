/*
 * Renders the step of the auth modal where the user picks a way in: a provider, email, a new
 * account, or none at all. The provider buttons get only a source from here and do the rest
 * themselves. The other choices first report the click, and then either write the next step to the
 * auth store chunk or close the modal through a thunk.
 */
import { useEffect } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { AuthModalStep, authStoreChunk } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { getSignInEventParams } from '@/modules/auth/funnelParams';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { AppIcon, AppText, colors, CommonTouchable, layout } from '@/ui';
import { ProviderButton } from './controls/ProviderButton';
import { AppleLoginButton, FacebookLoginButton, GoogleLoginButton } from './controls/socialLoginButtons';
import { StepSwitchBar } from './controls/StepSwitchBar';

const { getIsLoginLoading, getIsModalInTour } = authStoreChunk.props;
const { LANDING_LOG_IN_CLICK, LANDING_LOG_IN_VIEW, LANDING_SIGN_UP_CLICK, LANDING_SIGN_UP_VIEW } = AnalyticsEvents;

/** Reports a click both as a sign-up and as a sign-in event, because this step is for both. */
function reportClick(signUpValue: string, logInValue = signUpValue) {
  // Without a second argument both events carry the same value: reportClick('close') sends 'close'
  // twice, while reportClick('continue-email', 'email') sends 'continue-email' and then 'email'.
  reportEvent(LANDING_SIGN_UP_CLICK, { value: signUpValue, ui: 'modal-short' });
  reportEvent(LANDING_LOG_IN_CLICK, { value: logInValue });
}

export function WelcomeModalContainer() {
  // While a sign-in is loading, the email button is disabled, so that button can't move the modal
  // to another step in the meantime. The skip link doesn't depend on this flag.
  const [isLoginLoading, isModalInTour] = useValues([getIsLoginLoading, getIsModalInTour]);
  const { closeAuthModal, setStep } = useActions({
    closeAuthModal: authThunks.closeAuthModal,
    setStep: authStoreChunk.actions.setStep,
  });

  // Runs once per mount, so coming back from a later step counts as a new view if this step was
  // unmounted. Only the sign-up event carries the parameters, which are read at that moment.
  useEffect(() => {
    reportEvent(LANDING_SIGN_UP_VIEW, getSignInEventParams());
    reportEvent(LANDING_LOG_IN_VIEW);
  }, []);

  // The sign-in step's back button reverses this by writing WelcomeModal to the same store field.
  function continueWithEmail() {
    reportClick('continue-email', 'email');
    setStep(AuthModalStep.Login);
  }
  // Leaves without an account. The click is reported as 'close', although the link is labelled as
  // skipping.
  function skipLogin() {
    reportClick('close');
    closeAuthModal();
  }
  // Not reachable in the tour, where the bar that calls it isn't rendered.
  function switchToSignUp() {
    reportClick('create account');
    setStep(AuthModalStep.CreateAccount);
  }

  return (
    <View style={styles.step}>
      <ScrollView contentContainerStyle={styles.content}>
        <AppIcon icon="velloraLogo" resizeMode="contain" style={styles.logo} />
        <AppText
          role="heading"
          font="f15w500vf"
          brandColor="additionalDefault"
          rawText="Sheet music for every player"
          style={styles.tagline}
        />
        <AppleLoginButton source="login" />
        <GoogleLoginButton source="login" />
        <FacebookLoginButton source="login" />
        <ProviderButton
          icon="envelopeIcon"
          title={translate('screen_welcome.login')}
          testID="Login with email button"
          disabled={isLoginLoading}
          onPress={continueWithEmail}
        />
        <CommonTouchable onPress={skipLogin} hitSlop={8} style={styles.skip}>
          <AppText localized="screen_welcome.skip_button" oldColor="link" style={styles.skipText} />
        </CommonTouchable>
      </ScrollView>
      {!isModalInTour && (
        <StepSwitchBar
          link="screen_welcome.open_create_account_screen_button"
          onPress={switchToSignUp}
          style={styles.bar}
        />
      )}
    </View>
  );
}

/**
 * The step is 550 high but may shrink when its parent has less room. In the scroll content,
 * flexGrow fills the visible height, so short content is centered, while longer content can still
 * grow beyond it and scroll.
 */
const styles = StyleSheet.create({
  step: { height: 550, flexShrink: 1, width: '100%' },
  content: {
    flexGrow: 1,
    alignItems: 'center',
    justifyContent: 'center',
    width: '95%',
    maxWidth: layout.maxTabletWidth,
    alignSelf: 'center',
    paddingVertical: 16,
  },
  // Moved to the right, so that it looks centered: the image has empty space on its right side.
  logo: { width: 189, height: 45.5, left: 24 },
  tagline: { marginTop: 12, marginBottom: 32 },
  skip: { marginTop: 16 },
  skipText: { fontSize: 16 },
  bar: { backgroundColor: colors.lightBlue },
});
