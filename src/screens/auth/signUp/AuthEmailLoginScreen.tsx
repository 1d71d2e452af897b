/*
 * First step of the sign-up by email: collects an email and a username and asks
 * `getAvailabilityErrors` whether they can be used. Errors go below their fields; without errors
 * the data goes to the auth store and the password screen opens. An edit during the check cancels
 * it, so an answer never applies to text that has changed since.
 */
import { useRef, useState } from 'react';
import type { TextInput } from 'react-native';
import { useReadTracker } from '@/api';
import { translate } from '@/locale';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { getAvailabilityErrors } from '@/modules/auth/getAvailabilityErrors';
import { isEmailValid } from '@/modules/auth/isEmailValid';
import { useAppNavigation, useNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions } from '@/store';
import { SignUpField, useDelayedFocus } from './SignUpField';
import { SignUpPageLayout } from './SignUpPageLayout';
import { useSetNavigationHeader } from './useSetNavigationHeader';

const reportFocus = (fieldName: string) =>
  reportEvent(AnalyticsEvents.LANDING_LOG_IN_CLICK, { value: fieldName, ui: 'modal-short' });

export function AuthEmailLoginScreen() {
  useSetNavigationHeader(translate('screen_new_account.email_screen_header'));
  const { navigate } = useAppNavigation();
  const { isFocused } = useNavigation();
  const { setSignUp } = useActions({ setSignUp: authStoreChunk.actions.setSignUp });
  const usernameInputRef = useRef<TextInput>(null);
  // The email field gets the focus after a delay, unless the user is already in the username field
  // by then.
  const emailInputRef = useDelayedFocus(usernameInputRef);
  const [email, setEmail] = useState('');
  const [username, setUsername] = useState('');
  // Holds the results of the last check, not of the local validation. An invalid email therefore
  // only disables the button and shows no message.
  const [fieldErrors, setFieldErrors] = useState<{ email?: string; username?: string }>({});
  const [isLoading, setIsLoading] = useState(false);
  const checks = useReadTracker();
  // A username of spaces alone counts as empty. An error from the last check also blocks the form
  // until its field is edited, so the same rejected value can't be sent again.
  const isFormValid = isEmailValid(email) && !!username.trim() && !fieldErrors.email && !fieldErrors.username;

  function submit() {
    // The button's `disabled` isn't enough, because the keyboard's Done key on the username field
    // calls this function directly.
    if (!isFormValid || isLoading) return;
    reportEvent(AnalyticsEvents.LANDING_SIGN_UP_CLICK, { value: 'to_password' });
    setIsLoading(true);
    void checks.runLatest(async (isCurrent) => {
      const errors = await getAvailabilityErrors(email, username);
      // An outdated check must not touch the state: `handleEdit` has already reset the loading
      // flag, and a newer check may have set it again.
      if (!isCurrent()) return;
      setIsLoading(false);
      // The user may have left this screen while the check ran. Without the focus test, a late
      // answer would pull them on to the password screen.
      if (errors) setFieldErrors(errors);
      else if (isFocused()) {
        // Stored before navigating because the password screen reads these values from the store.
        setSignUp({ email, username });
        navigate(Screen.AuthPasswordScreen);
      }
    });
  }

  /** Called when the user edits a field. Cancels a running availability check and clears the field's error. */
  function handleEdit(fieldName: keyof typeof fieldErrors) {
    // The dropped check returns before it clears the loading flag, so the flag has to be reset
    // here, or the button would keep loading and `submit` would refuse to run.
    checks.drop();
    setIsLoading(false);
    // Clears only the edited field's error. If both values were rejected, editing the email leaves
    // the username's error, and the form stays blocked.
    setFieldErrors({ ...fieldErrors, [fieldName]: undefined });
  }

  return (
    <SignUpPageLayout
      button={{
        label: translate('screen_new_account.continue'),
        onPress: submit,
        disabled: !isFormValid,
        isLoading,
      }}
    >
      <SignUpField
        label={translate('screen_new_account.email')}
        placeholder={translate('screen_new_account.email_placeholder')}
        inputRef={emailInputRef}
        value={email}
        onChangeText={(text) => {
          setEmail(text);
          handleEdit('email');
        }}
        error={fieldErrors.email}
        keyboardType="email-address"
        autoComplete="email"
        returnKeyType="next"
        onFocus={() => reportFocus('email_field')}
        onSubmitEditing={() => usernameInputRef.current?.focus()}
      />
      <SignUpField
        label={translate('screen_new_account.user')}
        placeholder={translate('screen_new_account.username_placeholder')}
        inputRef={usernameInputRef}
        value={username}
        onChangeText={(text) => {
          setUsername(text);
          handleEdit('username');
        }}
        error={fieldErrors.username}
        autoComplete="username"
        returnKeyType="done"
        onFocus={() => reportFocus('username')}
        onSubmitEditing={submit}
      />
    </SignUpPageLayout>
  );
}
