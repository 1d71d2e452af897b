/*
 * Renders the sign-up step for users who must give separate consents. It has no form: the provider
 * buttons start a sign-in directly, and the email button leaves for the separate sign-up screens.
 * The link for existing users only sets another step in the auth store, so the modal stays open,
 * while the close button closes it.
 */
import { useEffect } from 'react';
import { Image, ScrollView, StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { AuthModalStep, authStoreChunk } from '@/modules/auth/authStoreChunk';
import { authThunks, openSignUpScreens } from '@/modules/auth/authThunks';
import { getSignInEventParams } from '@/modules/auth/funnelParams';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions } from '@/store';
import { AppText, colors, CommonTouchable, images, layout } from '@/ui';
import { ProviderButton } from './controls/ProviderButton';
import { RecaptchaContainer } from './controls/RecaptchaContainer';
import { AppleLoginButton, FacebookLoginButton, GoogleLoginButton } from './controls/socialLoginButtons';

const { LANDING_SIGN_UP_CLICK, LANDING_SIGN_UP_VIEW } = AnalyticsEvents;

/** Sign-up step for countries whose law requires several consents. Signing up by email opens separate screens. */
export function KoreanCreateAccountModalContainer() {
  const { closeAuthModal, setStep } = useActions({
    closeAuthModal: authThunks.closeAuthModal,
    setStep: authStoreChunk.actions.setStep,
  });

  // Sends the same event as the common sign-up step, once per mount, so views of both variants are
  // counted together.
  useEffect(() => reportEvent(LANDING_SIGN_UP_VIEW, getSignInEventParams()), []);

  // Leads to the welcome step, whereas the common variant's link leads straight to the login step.
  // The reported values are the same in both.
  function handleLogin() {
    reportEvent(LANDING_SIGN_UP_CLICK, { value: 'log in switch', ui: 'modal-short' });
    setStep(AuthModalStep.WelcomeModal);
  }
  function emailCreate() {
    reportEvent(LANDING_SIGN_UP_CLICK, { value: 'email', ui: 'modal-short' });
    // Nothing here waits for the screens to open, and `void` marks that as intended.
    void openSignUpScreens();
  }

  // The captcha sits outside the scroll view, so it doesn't move with the content.
  // `AuthTourModalContainer` and `AuthStackScreen` drop theirs while the modal is visible, so this
  // step has to render one.
  return (
    <View style={styles.step}>
      <RecaptchaContainer />
      <ScrollView contentContainerStyle={styles.content}>
        <CommonTouchable aria-label={translate('actions.close')} onPress={closeAuthModal} style={styles.close}>
          <Image source={images.closeIcon} style={styles.closeIcon} />
        </CommonTouchable>
        <Image source={images.kivoLogoNew} resizeMode="contain" style={styles.logo} />
        <AppText
          role="heading"
          localized="screen_new_account.sign_up_vellora"
          oldColor="text900"
          style={styles.title}
        />
        <AppText
          localized="screen_new_account.subtitle"
          oldColor="text900"
          textAlign="center"
          style={styles.subtitle}
        />
        <AppleLoginButton source="sign_up" />
        <GoogleLoginButton source="sign_up" />
        <FacebookLoginButton source="sign_up" />
        <ProviderButton icon="envelopeIcon" title={translate('screen_welcome.login')} onPress={emailCreate} />
        <View style={styles.footer}>
          <AppText localized="screen_new_account.has_account" oldColor="gray500" />
          <CommonTouchable onPress={handleLogin} hitSlop={12}>
            <AppText localized="settings_screen.login_button" oldColor="blue600" />
          </CommonTouchable>
        </View>
      </ScrollView>
    </View>
  );
}

/**
 * The step is 550 high but may shrink in a lower window, where the content scrolls. `flexGrow`
 * stretches short content to the full height, so that the footer's automatic top margin can push
 * it to the bottom. The close button is 32 wide around an icon of 20, which leaves 6 on each side;
 * the start margin of -6 takes that back, so the icon itself lines up with the edge of the content
 * while the touch area stays larger.
 */
const styles = StyleSheet.create({
  step: { height: 550, flexShrink: 1, width: '100%' },
  content: {
    flexGrow: 1,
    alignItems: 'center',
    alignSelf: 'center',
    width: '95%',
    maxWidth: layout.maxTabletWidth,
    paddingHorizontal: 20,
    paddingBottom: 20,
  },
  close: {
    alignSelf: 'flex-start',
    alignItems: 'center',
    justifyContent: 'center',
    width: 32,
    height: 32,
    marginTop: 8,
    marginStart: -6,
  },
  closeIcon: { width: 20, height: 20 },
  logo: { width: 44, height: 35, marginTop: 26, marginBottom: 35, tintColor: colors.blue600 },
  title: { fontSize: 18, fontWeight: '600' },
  subtitle: { fontSize: 16, marginTop: 8, marginBottom: 32 },
  footer: {
    marginTop: 'auto',
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 4,
    minHeight: 48,
  },
});
