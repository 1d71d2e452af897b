/*
 * Renders the tour's sign-in form: a name field, a password field, an error line and a reset link
 * inside the TourAuthForm frame. The values, the submit function, the error and the loading state
 * come from useLoginForm, which the sign-in step of the auth modal uses as well. The password
 * field's submit key and the frame's button call the same submit function.
 */
import { useEffect, useRef } from 'react';
import type { TextInput } from 'react-native';
import { platform } from '@/core';
import { translate } from '@/locale';
import { TourAuthModalMode } from '@/modules/auth/authStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { brandInputColors } from './controls/EmailInput';
import { ErrorComponent } from './controls/ErrorComponent';
import { ForgotPasswordLink } from './controls/ForgotPasswordLink';
import { LoginInput } from './controls/LoginInput';
import { PasswordInput } from './controls/PasswordInput';
import { TourAuthForm } from './controls/TourAuthForm';
import { useLoginForm } from './useLoginForm';

/** Content type of the fields, which keeps iOS 17 and later from suggesting a new password. */
const contentType = (platform.majorVersionIOS ?? 0) >= 17 ? ('oneTimeCode' as const) : undefined;

export function TourSignInContainer({ isRebrandingExp }: { isRebrandingExp: boolean }) {
  const { login, setLogin, password, setPassword, error, isLoading, isFilled, submit } = useLoginForm();
  const passwordInputRef = useRef<TextInput>(null);
  // Spread last into both fields, so in LoginInput the brand background replaces the default gray.
  // When isRebrandingExp is false, spreading false adds no properties. The content type is
  // undefined for iOS 16, and also where there is no iOS version, because that counts as 0.
  const inputProps = {
    isBottomSheetInput: true,
    textContentType: contentType,
    ...(isRebrandingExp && brandInputColors),
  };

  // Sent once per mount, so a form that is closed and mounted again counts as shown again.
  useEffect(() => reportEvent(AnalyticsEvents.TOUR_AUTHENTICATION_EMAIL_SHOW), []);

  // ForgotPasswordLink gets no onPress here, so a press sends only the link's own click event,
  // without the EMAIL_LOGIN_FORGOT event of the modal's sign-in step.
  return (
    <TourAuthForm
      mode={TourAuthModalMode.SIGN_IN}
      title={translate('screen_tour.login_kivo_title')}
      isRebrandingExp={isRebrandingExp}
      button={{
        text: translate('screen_login.login_button_title'),
        testID: 'Sign in button',
        isFormFilled: isFilled,
        isLoading,
        onPress: submit,
      }}
    >
      <ErrorComponent error={error} />
      <LoginInput
        login={login}
        setLogin={setLogin}
        clearLogin={() => setLogin('')}
        isError={!!error}
        placeholder="screen_login.login_placeholder"
        testID="Email input"
        onSubmitEditing={() => passwordInputRef.current?.focus()}
        {...inputProps}
      />
      <PasswordInput
        inputRef={passwordInputRef}
        password={password}
        setPassword={setPassword}
        testID="Password input"
        onSubmitEditing={submit}
        {...inputProps}
      />
      <ForgotPasswordLink isBrandStyle={isRebrandingExp} />
    </TourAuthForm>
  );
}
