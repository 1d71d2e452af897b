/*
 * Renders the link for a forgotten password, which reports the click and opens the reset page in
 * the in-app browser.
 */
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { urlForgotPassword } from '@/modules/auth/webPages';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { AppText, CommonTouchable, openInAppBrowser } from '@/ui';

interface Props {
  /** Called before the password reset page opens. */
  onPress?: () => void;
  containerStyle?: StyleProp<ViewStyle>;
  isBrandStyle?: boolean;
}

/**
 * Handles its own failures, because handlePress doesn't wait for it and a rejection would go
 * unhandled. An error is passed to sendMessage, and nothing is shown to the user from here.
 */
async function openPasswordReset() {
  try {
    reportEvent(AnalyticsEvents.LANDING_LOG_IN_CLICK, { value: 'forgot_password' });
    await openInAppBrowser(urlForgotPassword);
  } catch (error) {
    sendMessage('forgotPassword', error);
  }
}

export function ForgotPasswordLink({ onPress, containerStyle, isBrandStyle = false }: Props) {
  // The caller's callback runs first, so in the auth modal EMAIL_LOGIN_FORGOT is reported before
  // LANDING_LOG_IN_CLICK.
  function handlePress() {
    onPress?.();
    void openPasswordReset();
  }
  return (
    <CommonTouchable role="link" onPress={handlePress} style={[styles.link, containerStyle]}>
      <AppText
        localized="screen_login.forgot_button_title"
        font={isBrandStyle ? 'f16w400vf' : undefined}
        brandColor={isBrandStyle ? 'additionalDefault' : 'accentBrand'}
        style={!isBrandStyle && styles.classic}
      />
    </CommonTouchable>
  );
}

const styles = StyleSheet.create({
  link: { alignSelf: 'flex-end', marginTop: 10, marginBottom: 8 },
  classic: { fontSize: 14, lineHeight: 24, textAlign: 'right' },
});
