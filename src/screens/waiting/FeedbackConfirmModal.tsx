/*
 * Shows a picture and a short message in a centered modal. The store decides whether it is
 * visible, and closing it writes false back to the store.
 */
import { Image, StyleSheet, Text, View } from 'react-native';
import { changeFeedbackConfirmModalStatus, getFeedbackConfirmModalStatus } from '@/legacy/feedback';
import { translate } from '@/locale';
import { useActions, useValues } from '@/store';
import { CenteredModal, colors, images, styleConstants } from '@/ui';

/** Thanks the user for taking the survey. */
export function FeedbackConfirmModal() {
  const [isShown] = useValues([getFeedbackConfirmModalStatus]);
  const { onClose } = useActions({ onClose: () => changeFeedbackConfirmModalStatus(false) });
  // Used twice: as the visible text and as the label that screen readers announce for the modal.
  const message = translate('net_promoter_score.confirm_feedback_text');
  return (
    <CenteredModal
      aria-label={message}
      isVisible={isShown}
      onClose={onClose}
      backdropColor={styleConstants.COLOR_MODAL}
    >
      <View style={styles.box}>
        <Image source={images.feedbackConfirm} style={styles.picture} />
        <Text style={styles.text}>{message}</Text>
      </View>
    </CenteredModal>
  );
}

/**
 * The box takes 90% of the width, up to 560, so that it doesn't get too wide on tablets.
 */
const styles = StyleSheet.create({
  box: {
    alignItems: 'center',
    width: '90%',
    maxWidth: 560,
    paddingHorizontal: 12,
    paddingVertical: 32,
    borderRadius: 4,
    backgroundColor: colors.white,
  },
  picture: { width: 57, height: 57, marginBottom: 14 },
  text: { color: colors.deepBlue, fontSize: 20, fontWeight: '500', textAlign: 'center' },
});
