/*
 * Shows the sign-in steps in one modal, with visibility and current step taken from the auth
 * store. The step picks a container from `steps`, and the containers get no props. Back key and
 * backdrop both run `closeAuthModal`.
 */
import { memo } from 'react';
import { Modal, Pressable, StyleSheet, View } from 'react-native';
import { translate } from '@/locale';
import { AuthModalStep, authStoreChunk } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { CreateAccountModalContainer } from '@/screens/auth/CreateAccountModalContainer';
import { LoginModalContainer } from '@/screens/auth/LoginModalContainer';
import { WelcomeModalContainer } from '@/screens/auth/WelcomeModalContainer';
import { useActions, useValues } from '@/store';
import { colors, layout } from '@/ui';

const steps = {
  [AuthModalStep.WelcomeModal]: WelcomeModalContainer,
  [AuthModalStep.Login]: LoginModalContainer,
  [AuthModalStep.CreateAccount]: CreateAccountModalContainer,
};

interface CardProps {
  step: AuthModalStep;
  /**
   * Read only by the comparison of `memo`, not by `StepCard`. When the next value is false the
   * card skips rendering, so a step that changes during the fade isn't seen. When it's true the
   * card renders even with equal props.
   */
  isVisible: boolean;
}

function StepCard({ step }: CardProps) {
  const Step = steps[step];
  return (
    <View style={styles.card}>
      <Step />
    </View>
  );
}

/** While it fades away it keeps the step that it showed. */
const Card = memo(StepCard, (_, { isVisible }) => !isVisible);

/** Here a guest signs in or gets an account, wherever a feature asks for it. */
export function AuthModal() {
  const [isVisible, step] = useValues([authStoreChunk.props.getIsVisible, authStoreChunk.props.getStep]);
  const { closeAuthModal } = useActions({ closeAuthModal: authThunks.closeAuthModal });
  return (
    <Modal
      transparent
      animationType="fade"
      supportedOrientations={['portrait', 'landscape']}
      visible={isVisible}
      onRequestClose={closeAuthModal}
      aria-label={translate('screen_login.login_button_title')}
    >
      <Pressable role="button" aria-label={translate('actions.close')} onPress={closeAuthModal} style={[StyleSheet.absoluteFill, styles.backdrop]} />
      <View style={styles.page}>
        <Card step={step} isVisible={isVisible} />
      </View>
    </Modal>
  );
}

/**
 * The page lies above the backdrop and fills the screen. `box-none` lets taps beside the card fall
 * through to the backdrop, while the card still gets its own; without it, a tap outside wouldn't
 * close the modal.
 */
const styles = StyleSheet.create({
  backdrop: { backgroundColor: colors.backdrop },
  page: { pointerEvents: 'box-none', flex: 1, alignItems: 'center', justifyContent: 'center' },
  card: {
    width: '95%',
    maxWidth: layout.maxWidthTabletContainer,
    maxHeight: '100%',
    borderRadius: 8,
    backgroundColor: colors.white,
    overflow: 'hidden',
  },
});
