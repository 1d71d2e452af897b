/*
 * Shows the tour's account buttons for Apple, Google, Facebook and email, with the consent text
 * below them. The three provider buttons get only a reporting callback from here, so signing in is
 * their own work, while the email button opens the tour's auth modal through a flag in the store.
 * The isRebrandingStyle flag goes to the buttons, the text and the links inside it, so they change
 * their look together.
 */
import { StyleSheet, View } from 'react-native';
import { buildTimeConfig } from '@/core';
import { translate } from '@/locale';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions } from '@/store';
import { AppText, layout, replacerText } from '@/ui';
import { LinkText } from './controls/LinkText';
import { ProviderButton } from './controls/ProviderButton';
import { AppleLoginButton, FacebookLoginButton, GoogleLoginButton } from './controls/socialLoginButtons';

interface Props {
  isRebrandingStyle: boolean;
}

/**
 * One event covers all the buttons, and only its ui value differs: 'apple', 'google', 'facebook'
 * or 'email'.
 */
const reportClick = (buttonName: string) => reportEvent(AnalyticsEvents.TOUR_AUTHENTICATION_CLICK, { ui: buttonName });

/** Link to a page of the service's website. In translated texts, links are only a path, such as `/legal/terms`. */
const WebPageLink = ({ url = '', ...rest }: { url?: string; isRebrandingStyle: boolean }) => (
  <LinkText url={buildTimeConfig.webHost + url} {...rest} />
);

/**
 * Links in the translated text are rendered by WebPageLink, which joins the host and the path
 * without adding a separator, so the slash between them has to be part of one of the two. The
 * style flag reaches the links through linkProps.
 */
const ConsentTourComponent = ({ isRebrandingStyle }: Props) => (
  <AppText
    font={isRebrandingStyle ? 'f13w400vf' : undefined}
    brandColor="contentSecondary"
    textAlign={isRebrandingStyle ? 'left' : 'center'}
    style={styles.consent}
  >
    {replacerText({
      text: translate('create_account.privacy'),
      LinkComponent: WebPageLink,
      linkProps: { isRebrandingStyle },
    })}
  </AppText>
);

/** Sign-up buttons on the first step of the tour, with the legal text. */
export function TourCreateAccountBlockComponent({ isRebrandingStyle }: Props) {
  const { setIsOpenTourAuthModal } = useActions({
    setIsOpenTourAuthModal: authStoreChunk.actions.setIsOpenTourAuthModal,
  });
  // The const assertion keeps source as the literal 'sign_up'; without it the type would widen to
  // string.
  const buttonProps = { source: 'sign_up', isRebrandingStyle } as const;

  function continueWithEmail() {
    setIsOpenTourAuthModal(true);
    reportClick('email');
  }

  return (
    <View style={styles.block}>
      <AppleLoginButton {...buttonProps} onPress={() => reportClick('apple')} />
      <GoogleLoginButton {...buttonProps} onPress={() => reportClick('google')} />
      <FacebookLoginButton {...buttonProps} onPress={() => reportClick('facebook')} />
      <ProviderButton
        icon="envelopeIcon"
        title={translate('screen_welcome.login')}
        testID="Login with email button"
        isRebrandingStyle={isRebrandingStyle}
        onPress={continueWithEmail}
      />
      <ConsentTourComponent isRebrandingStyle={isRebrandingStyle} />
    </View>
  );
}

const styles = StyleSheet.create({
  block: { alignSelf: 'center', alignItems: 'center', width: '100%', maxWidth: layout.maxWidthTabletContainer },
  consent: { marginTop: 8, fontSize: 13, lineHeight: 18 },
});
