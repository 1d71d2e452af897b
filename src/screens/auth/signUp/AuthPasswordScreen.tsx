/*
 * Password step of the sign-up by email. It adds a password to the email and username that the
 * previous step left in the auth store, and shows live which rules the password follows. Depending
 * on the available auth methods, it then either creates the account at once or passes the data on
 * to the consent screen.
 */
import { useState } from 'react';
import { translate } from '@/locale';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { isPasswordAcceptable, validatePasswordRules } from '@/modules/auth/passwordRules';
import { useCreateAccount } from '@/modules/auth/useCreateAccount';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { images } from '@/ui';
import { PasswordRulesView } from '../controls/PasswordRulesView';
import { SignUpField, useDelayedFocus } from './SignUpField';
import { SignUpPageLayout } from './SignUpPageLayout';
import { useSetNavigationHeader } from './useSetNavigationHeader';

const { getAuthMethods, getIsLoginLoading, getSignUp } = authStoreChunk.props;

export function AuthPasswordScreen() {
  useSetNavigationHeader(translate('screen_new_account.password_screen_header'));
  const { navigate } = useAppNavigation();
  // `isLoading` comes from the store, not from local state, so it also covers account creation
  // that runs outside this component.
  const [isLoading, authMethods, signUpData] = useValues([getIsLoginLoading, getAuthMethods, getSignUp]);
  const { setSignUp } = useActions({ setSignUp: authStoreChunk.actions.setSignUp });
  const { onCreateAccountPress } = useCreateAccount();
  // This screen has a single field, so no other input can hold back the delayed focus.
  const inputRef = useDelayedFocus();
  const [password, setPassword] = useState('');
  const [isHidden, setIsHidden] = useState(true);
  // Decides whether the user can continue. The rule list below gets its own result from
  // `validatePasswordRules` and is for display only.
  const isPasswordValid = isPasswordAcceptable(password);

  function submit() {
    // Needed besides the disabled button, as the keyboard's Done key submits too.
    if (!isPasswordValid || isLoading) return;
    reportEvent(AnalyticsEvents.LANDING_SIGN_UP_PASSWORD_CONTINUE_CLICK);
    // A merged copy, so that both paths below get the complete account. The state setter isn't
    // involved in the direct path.
    const account = { ...signUpData, password };
    // The consent step needs both the flag and a screen type. If either is missing, the account is
    // created here without a list of consents.
    if (!authMethods.isLegallyConsentAvailable || !authMethods.consentScreenType) return onCreateAccountPress(account);
    reportEvent(AnalyticsEvents.LANDING_SIGN_UP_PASSWORD_CONTINUE_CLICK_SUCCESS);
    // Has to precede the navigation: the consent screen takes the whole account, password
    // included, from the store.
    setSignUp(account);
    navigate(Screen.KoreanPrivacyComplianceScreen);
  }

  return (
    <SignUpPageLayout
      button={{
        label: translate('screen_new_account.continue'),
        onPress: submit,
        disabled: !isPasswordValid,
        isLoading,
      }}
    >
      <SignUpField
        label={translate('screen_new_account.pass')}
        placeholder={translate('screen_new_account.password_placeholder')}
        inputRef={inputRef}
        value={password}
        onChangeText={setPassword}
        secureTextEntry={isHidden}
        autoComplete="new-password"
        source={isHidden ? images.visibilityOff : images.visibilityOn}
        iconLabel={translate(isHidden ? 'screen_login.show_password' : 'screen_login.hide_password')}
        onIconPress={() => setIsHidden(!isHidden)}
        returnKeyType="done"
        onSubmitEditing={submit}
      />
      <PasswordRulesView validates={validatePasswordRules(password)} isEmptyPassword={!password} />
    </SignUpPageLayout>
  );
}
