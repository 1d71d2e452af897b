/*
 * Shows the steps for signing in and up inside one centered modal. Visibility and the current step
 * both come from the auth store, so a change of step in the store swaps the content without
 * closing the modal. The content is memoized on visibility, which freezes it while the modal is
 * hidden.
 */
import { memo, useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { AutoFocusArea } from '@platform';
import { translate } from '@/locale';
import { AuthModalStep, authStoreChunk } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { loadMissingServerValues } from '@/modules/auth/sessionThunks';
import { useCancelSignInOnLeave } from '@/modules/auth/signInAttempt';
import { useActions, useValues } from '@/store';
import { CenteredModal, colors, layout } from '@/ui';
import { CreateAccountModalContainer } from './CreateAccountModalContainer';
import { LoginModalContainer } from './LoginModalContainer';
import { WelcomeModalContainer } from './WelcomeModalContainer';

/**
 * `StepCard` renders whatever this lookup returns, and React can't render undefined, so a new step
 * needs an entry here.
 */
const stepComponents = {
  [AuthModalStep.WelcomeModal]: WelcomeModalContainer,
  [AuthModalStep.Login]: LoginModalContainer,
  [AuthModalStep.CreateAccount]: CreateAccountModalContainer,
};

interface CardProps {
  step: AuthModalStep;
  /**
   * `StepCard` doesn't read this. It is a prop so that the comparison passed to `memo` can see it.
   */
  isVisible: boolean;
}

function StepCard({ step }: CardProps) {
  const Step = stepComponents[step];
  // The key makes React mount a new focus area for each step instead of reusing the one from the
  // step before.
  return (
    <AutoFocusArea key={step} style={styles.card}>
      <Step />
    </AutoFocusArea>
  );
}

/** Content of the modal. While the modal fades out, it keeps showing the last step. */
const Card = memo(StepCard, (_, { isVisible }) => !isVisible);

/** The modal for signing in or up, which any feature can open. */
export function AuthModal() {
  const [isVisible, step] = useValues([authStoreChunk.props.getIsVisible, authStoreChunk.props.getStep]);
  const { closeAuthModal } = useActions(authThunks);
  useCancelSignInOnLeave(step);
  useEffect(() => {
    // Runs on each opening, and on mount if the modal is already visible. Nothing waits for the
    // result, so the modal appears at once.
    if (isVisible) void loadMissingServerValues();
  }, [isVisible]);
  return (
    <CenteredModal
      isVisible={isVisible}
      onClose={closeAuthModal}
      backdropColor={colors.backdrop}
      aria-label={translate('screen_login.login_button_title')}
    >
      <Card step={step} isVisible={isVisible} />
    </CenteredModal>
  );
}

const styles = StyleSheet.create({
  card: {
    width: '95%',
    maxWidth: layout.maxWidthTabletContainer,
    maxHeight: '100%',
    borderRadius: 8,
    backgroundColor: colors.white,
    overflow: 'hidden',
  },
});
