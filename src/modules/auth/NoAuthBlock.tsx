/*
 * Invites guests to sign up or log in, from a panel that stays at the bottom while the page
 * scrolls behind it. Both buttons report an event and then open the shared sign-in modal through
 * `authStoreChunk`, each at its own step. Once a token is in the store, the block disappears.
 */
import { StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { AppText, colors, CommonTouchable, FormButton, LinearGradient } from '@/ui';
import { AuthModalStep, authStoreChunk, getIsAuthorized } from './authStoreChunk';

const { setIsVisible, setStep } = authStoreChunk.actions;

/** Buttons for signing up and logging in, at the bottom of a page. Only guests see them. */
export function NoAuthBlock({ feed }: { feed?: boolean }) {
  const [isAuthorized] = useValues([getIsAuthorized]);
  const actions = useActions({ setIsVisible, setStep });
  if (isAuthorized) return null;

  function openAuthModal(step: AuthModalStep, eventTitle: string) {
    reportEvent(eventTitle);
    // The step is set before the modal becomes visible, so it doesn't open at the step that was
    // used last.
    actions.setStep(step);
    actions.setIsVisible(true);
  }
  return (
    <>
      <View style={styles.spacer} />
      <View style={styles.block}>
        <LinearGradient colors={[colors.transparent, colors.white]} style={styles.fade} />
        <View style={styles.panel}>
          <FormButton
            label={feed ? 'Sign up to get updates' : translate('settings_screen.sing_up_button')}
            onPress={() => openAuthModal(AuthModalStep.CreateAccount, AnalyticsEvents.PROFILE_SIGN_UP_CLICK)}
          />
          <CommonTouchable
            onPress={() => openAuthModal(AuthModalStep.WelcomeModal, AnalyticsEvents.PROFILE_LOG_IN_CLICK)}
            hitSlop={12}
            style={styles.link}
          >
            <AppText localized="settings_screen.login_you_account_button" oldColor="link" style={styles.linkText} />
          </CommonTouchable>
        </View>
      </View>
    </>
  );
}

/**
 * The block lies over the page, so the spacer adds room for scrolling the last content out from
 * under it. With "box-none" and "none", touches on the fade reach the page, while the buttons
 * still work.
 */
const styles = StyleSheet.create({
  spacer: { height: 120 },
  block: { position: 'absolute', bottom: 0, width: '100%', pointerEvents: 'box-none' },
  fade: { height: 48, pointerEvents: 'none' },
  panel: { paddingTop: 4, paddingHorizontal: 20, backgroundColor: colors.white },
  link: { alignSelf: 'center', marginTop: 20, marginBottom: 24 },
  linkText: { fontSize: 16, lineHeight: 24, fontWeight: '500' },
});
