/*
 * Renders the sign-up step that has the email form in the modal itself, below the buttons for
 * Apple, Google and Facebook. The back button and the bar at the bottom leave the step by setting
 * another one in the auth store, which makes the modal swap its content. The captcha is part of
 * the step, so it is there for the form and the provider buttons alike.
 */
import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { platform, useWindowDimensions } from '@/core';
import { AuthModalStep, authStoreChunk } from '@/modules/auth/authStoreChunk';
import { getSignInEventParams } from '@/modules/auth/funnelParams';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions } from '@/store';
import { AppText, colors, KeyboardAwareScrollView, layout, NavigationIconButton } from '@/ui';
import { RecaptchaContainer } from './controls/RecaptchaContainer';
import { AppleLoginButton, FacebookLoginButton, GoogleLoginButton } from './controls/socialLoginButtons';
import { StepSwitchBar } from './controls/StepSwitchBar';
import { SignUpForm } from './SignUpForm';

const { LANDING_SIGN_UP_CLICK, LANDING_SIGN_UP_VIEW } = AnalyticsEvents;

export function CommonCreateAccountModalContainer() {
  const { width, height } = useWindowDimensions();
  const { setStep } = useActions({ setStep: authStoreChunk.actions.setStep });

  // The empty dependency list reports the view once per mount, so coming back from another step
  // counts as a new view.
  useEffect(() => reportEvent(LANDING_SIGN_UP_VIEW, getSignInEventParams()), []);

  function switchToLogin() {
    reportEvent(LANDING_SIGN_UP_CLICK, { value: 'log in switch', ui: 'modal-short' });
    setStep(AuthModalStep.Login);
  }

  // The limit uses the longer side, so turning the device doesn't change it: a window of 400 by
  // 800 gives 760 in both orientations.
  return (
    <View style={[styles.step, { maxHeight: 0.95 * Math.max(width, height) }]}>
      <RecaptchaContainer />
      <NavigationIconButton
        source="iosBackIcon"
        color={colors.link}
        onPress={() => setStep(AuthModalStep.WelcomeModal)}
        styles={styles.back}
      />
      <KeyboardAwareScrollView keyboardShouldPersistTaps="handled" showsVerticalScrollIndicator={false}>
        <View style={styles.column}>
          <AppleLoginButton source="sign_up" />
          <GoogleLoginButton source="sign_up" />
          <FacebookLoginButton source="sign_up" />
        </View>
        <AppText localized="or" textAlign="center" oldColor="text900" style={styles.or} />
        <View style={[styles.column, styles.form]}>
          <SignUpForm />
        </View>
      </KeyboardAwareScrollView>
      <StepSwitchBar
        question="screen_new_account.has_account"
        link="settings_screen.login_button"
        onPress={switchToLogin}
      />
    </View>
  );
}

/**
 * The form gets more space above it on tablets, 40 instead of 16. The column is limited in width
 * and centered, so the buttons and the fields line up.
 */
const styles = StyleSheet.create({
  // In landscape, the step's `maxHeight` exceeds the height of the window, so the step has to shrink.
  step: { flexShrink: 1 },
  back: { marginTop: 8 },
  column: { width: '95%', maxWidth: layout.maxWidthTabletContainer, alignSelf: 'center' },
  or: { fontSize: 16, marginTop: 10 },
  form: { marginTop: platform.isTablet ? 40 : 16 },
});
