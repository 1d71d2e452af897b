/*
 * Collects a user name, an email address and a password, and hands them to the createAccount
 * thunk. The typed values live in local state, while the error and the loading flag come from the
 * auth store chunk. The error can be a code that points at a field: 'login' marks the name field
 * and 'email' the email field. The submit key leads from the name to the email to the password,
 * and there it submits like the button does.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, type TextInput, View } from 'react-native';
import { useDidUpdate } from '@/core';
import { translate } from '@/locale';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { isPasswordAcceptable, validatePasswordRules } from '@/modules/auth/passwordRules';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { AuthButton } from './controls/AuthButton';
import { ConsentComponent } from './controls/ConsentComponent';
import { EmailInput } from './controls/EmailInput';
import { ErrorComponent } from './controls/ErrorComponent';
import { LoginInput } from './controls/LoginInput';
import { PasswordInput } from './controls/PasswordInput';
import { PasswordRulesView } from './controls/PasswordRulesView';

const { getError, getIsLoginLoading } = authStoreChunk.props;
const { LANDING_SIGN_UP_CLICK, LANDING_SIGN_UP_FIELD_ERROR, LANDING_SIGN_UP_FIELD_SUCCESS } = AnalyticsEvents;

const reportFieldEvent = (eventTitle: string, fieldName: string) =>
  reportEvent(eventTitle, { value: fieldName, ui: 'modal-short' });

/**
 * Spread into each input, so that all three fields report focus and blur alike. The blur event is
 * sent whenever the field loses focus; neither its text nor the current error plays a part.
 */
const getFieldHandlers = (fieldName: string) => ({
  onFocus: () => reportFieldEvent(LANDING_SIGN_UP_CLICK, fieldName),
  onBlur: () => reportFieldEvent(LANDING_SIGN_UP_FIELD_SUCCESS, fieldName),
});

/** Returns the form's last error. All sign-in forms share it, so this form clears it when it opens and closes. */
function useSignUpError() {
  const [error] = useValues([getError]);
  const { setErrorCustom } = useActions({ setErrorCustom: authStoreChunk.actions.setErrorCustom });
  // Clearing the error sets it to null, which reports nothing. The code 'login' is reported as
  // 'username', the name that field also uses for its focus and blur events.
  useDidUpdate(() => {
    if (error) reportFieldEvent(LANDING_SIGN_UP_FIELD_ERROR, error === 'login' ? 'username' : 'email');
  }, [error]);
  // The effect depends on setErrorCustom, so useActions has to return the same function on each
  // render. If it didn't, every render would run the cleanup and this effect again, and an error
  // would be wiped as soon as it was shown.
  useEffect(() => {
    setErrorCustom(null);
    return () => void setErrorCustom(null);
  }, [setErrorCustom]);
  return error;
}

export function SignUpForm() {
  const [isLoginLoading] = useValues([getIsLoginLoading]);
  const { createAccount, setIsLoginLoading } = useActions({
    createAccount: authThunks.createAccount,
    setIsLoginLoading: authStoreChunk.actions.setIsLoginLoading,
  });
  const error = useSignUpError();
  // Local state, so the typed text is gone when the form unmounts, unlike the tour's email
  // address, which is kept in the store.
  const [login, setLogin] = useState('');
  const [email, setEmail] = useState('');
  const [password, setPassword] = useState('');
  const emailInputRef = useRef<TextInput>(null);
  const passwordInputRef = useRef<TextInput>(null);

  function submit() {
    // The button is disabled while loading, but the password field's submit key calls this
    // function directly, so the check is needed here to keep a second request from starting.
    if (isLoginLoading) return;
    reportEvent(LANDING_SIGN_UP_CLICK, { value: 'email' });
    // Set before the thunk starts, so the button shows its spinner at once. This component never
    // sets the flag back to false.
    setIsLoginLoading(true);
    // The form doesn't wait for the result. What it shows afterwards comes from the error and the
    // loading flag in the store.
    void createAccount({ login, email, password });
  }

  return (
    <View>
      <ErrorComponent error={error} />
      <LoginInput
        login={login}
        setLogin={setLogin}
        clearLogin={() => setLogin('')}
        isError={error === 'login'}
        placeholder="screen_new_account.user"
        onSubmitEditing={() => emailInputRef.current?.focus()}
        {...getFieldHandlers('username')}
      />
      <EmailInput
        inputRef={emailInputRef}
        email={email}
        setEmail={setEmail}
        clearEmail={() => setEmail('')}
        error={error === 'email'}
        onSubmitEditing={() => passwordInputRef.current?.focus()}
        {...getFieldHandlers('email_field')}
      />
      <PasswordInput
        inputRef={passwordInputRef}
        password={password}
        setPassword={setPassword}
        autoComplete="new-password"
        testID="Password input"
        onSubmitEditing={submit}
        {...getFieldHandlers('password')}
      />
      <PasswordRulesView validates={validatePasswordRules(password)} isEmptyPassword={!password} style={styles.rules} />
      <AuthButton
        title={translate('screen_new_account.title')}
        onPress={submit}
        disabled={!login || !email || !isPasswordAcceptable(password)}
        isLoading={isLoginLoading}
      />
      <ConsentComponent />
    </View>
  );
}

const styles = StyleSheet.create({ rules: { alignSelf: 'center', marginTop: 4 } });
