/*
 * Renders the email sign-in step of the auth modal: a name field, a password field, a reset link
 * and a submit button. The values, the error, the loading state and the submit function come from
 * useLoginForm, while this component adds analytics and navigation. It changes screens by writing
 * another AuthModalStep to the auth store chunk, so it never mounts the next step itself. The
 * button and the password field's submit key both go through signIn, so the click is reported on
 * either path.
 */
import { useEffect, useRef } from 'react';
import { ScrollView, StyleSheet, type TextInput, View } from 'react-native';
import { platform } from '@/core';
import { translate } from '@/locale';
import { AuthModalStep, authStoreChunk } from '@/modules/auth/authStoreChunk';
import { getSignInEventParams } from '@/modules/auth/funnelParams';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { colors, layout, NavigationIconButton } from '@/ui';
import { AuthButton } from './controls/AuthButton';
import { ErrorComponent } from './controls/ErrorComponent';
import { ForgotPasswordLink } from './controls/ForgotPasswordLink';
import { LoginInput } from './controls/LoginInput';
import { PasswordInput } from './controls/PasswordInput';
import { RecaptchaContainer } from './controls/RecaptchaContainer';
import { StepSwitchBar } from './controls/StepSwitchBar';
import { useLoginForm } from './useLoginForm';

const { EMAIL_LOGIN_FORGOT, LANDING_LOG_IN_CLICK, LANDING_SIGN_IN_CLICK, LANDING_SIGN_IN_VIEW } = AnalyticsEvents;

/**
 * Focus is sent under the same event as the sign-in button, so the value tells them apart:
 * 'username' or 'password' here, 'sign_in_button' in signIn.
 */
const reportFocus = (fieldName: string) => reportEvent(LANDING_LOG_IN_CLICK, { value: fieldName, ui: 'modal-short' });

export function LoginModalContainer() {
  const [isModalInTour] = useValues([authStoreChunk.props.getIsModalInTour]);
  const { setStep } = useActions({ setStep: authStoreChunk.actions.setStep });
  const { login, setLogin, password, setPassword, error, isLoading, isFilled, submit } = useLoginForm();
  // Lets the name field's submit key move the focus on to the password field.
  const passwordInputRef = useRef<TextInput>(null);

  // The empty dependency list sends the view event once per mount. React treats a function
  // returned from an effect as its cleanup, so reportEvent must not return one for this short form
  // to work.
  useEffect(() => reportEvent(LANDING_SIGN_IN_VIEW, getSignInEventParams()), []);

  function signIn() {
    reportEvent(LANDING_LOG_IN_CLICK, { value: 'sign_in_button' });
    submit();
  }
  // Only the bar at the bottom calls this, and that bar isn't rendered while the modal is shown in
  // the tour.
  function switchToSignUp() {
    reportEvent(LANDING_SIGN_IN_CLICK, { value: 'create account', ui: 'modal-short' });
    setStep(AuthModalStep.CreateAccount);
  }

  return (
    <View style={styles.step}>
      <RecaptchaContainer />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.content}>
        <NavigationIconButton
          source="iosBackIcon"
          color={colors.link}
          onPress={() => setStep(AuthModalStep.WelcomeModal)}
        />
        <ErrorComponent error={error} />
        <View style={styles.form}>
          <LoginInput
            login={login}
            setLogin={setLogin}
            clearLogin={() => setLogin('')}
            isError={!!error}
            placeholder="screen_login.login_placeholder"
            onFocus={() => reportFocus('username')}
            onSubmitEditing={() => passwordInputRef.current?.focus()}
          />
          <PasswordInput
            inputRef={passwordInputRef}
            password={password}
            setPassword={setPassword}
            testID="Login password input"
            onFocus={() => reportFocus('password')}
            onSubmitEditing={signIn}
          />
          <ForgotPasswordLink onPress={() => reportEvent(EMAIL_LOGIN_FORGOT)} />
          <AuthButton
            title={translate('screen_login.login_button_title')}
            onPress={signIn}
            disabled={!isFilled}
            isLoading={isLoading}
          />
        </View>
      </ScrollView>
      {!isModalInTour && (
        <StepSwitchBar
          question="screen_login.has_account"
          link="screen_login.create_account_motive"
          onPress={switchToSignUp}
        />
      )}
    </View>
  );
}

/**
 * On a tablet the form is at most half of maxWidthTabletContainer wide. Elsewhere the undefined
 * maxWidth sets no limit and the 95% width decides.
 */
const styles = StyleSheet.create({
  step: { height: 400, flexShrink: 1, width: '100%' },
  content: { paddingTop: 8 },
  form: {
    width: '95%',
    maxWidth: platform.isTablet ? layout.maxWidthTabletContainer / 2 : undefined,
    alignSelf: 'center',
  },
});
