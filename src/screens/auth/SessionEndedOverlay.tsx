import { useEffect } from 'react';
import { Modal, StyleSheet, View } from 'react-native';
import { authStoreChunk, getHasSessionEnded } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { endLostDeletion } from '@/modules/profile/profileThunks';
import { rzn } from '@/modules/score/rzn';
import { useActions, useValues } from '@/store';
import { AppIcon, AppText, CommonTouchable, FormButton, layout, dismissAlert } from '@/ui';

const title = 'Your session has expired';

/**
 * Covers the app when the service has ended the session. If the same user signs in again, their screens are still open.
 * For another user or a guest, the app starts over.
 */
export function SessionEndedOverlay() {
  const [hasEnded] = useValues([getHasSessionEnded]);
  return hasEnded && <OverlayContent />;
}

function OverlayContent() {
  const { setIsVisible: setIsAuthModalVisible, logout } = useActions({
    setIsVisible: authStoreChunk.actions.setIsVisible,
    logout: () => authThunks.logout(),
  });
  useEffect(() => {
    // Stop a playing score, because the overlay covers its controls.
    void rzn.sdk.pause();
    // An open alert would stay on top of the overlay.
    dismissAlert();
    void endLostDeletion();
  }, []);

  return (
    <Modal animationType="none" aria-label={title}>
      <View style={styles.page}>
        <AppIcon icon="velloraLogo" resizeMode="contain" style={styles.logo} />
        <AppText role="heading" rawText={title} oldColor="text900" style={styles.title} />
        <AppText rawText="Please, log into your account again." oldColor="text900" style={styles.text} />
        <FormButton label="Log In" onPress={() => setIsAuthModalVisible(true)} style={styles.button} />
        <CommonTouchable role="button" hitSlop={8} onPress={() => void logout()}>
          <AppText localized="screen_welcome.skip_button" oldColor="link" style={styles.text} />
        </CommonTouchable>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    width: '100%',
    maxWidth: layout.maxTabletWidth,
    paddingHorizontal: layout.baseMarginFromEdges,
  },
  // Moved to the right, so that it looks centered: the image has empty space on its right side.
  logo: { width: 189, height: 45.5, left: 24, marginBottom: 48 },
  title: { fontSize: 18, fontWeight: '600', textAlign: 'center' },
  text: { marginTop: 8, fontSize: 16, textAlign: 'center' },
  button: { width: '100%', marginTop: 32, marginBottom: 16 },
});
