/*
 * Shows a thank-you box for as long as a flag in the store is set. The flag is the whole state: a
 * press on the modal and the hardware back button both call `onClose`, which sets the flag to
 * false, and the next render then returns nothing.
 */
import { useEffect } from 'react';
import { BackHandler, Image, StyleSheet, Text, View } from 'react-native';
import { changeFeedbackConfirmModalStatus, getFeedbackConfirmModalStatus } from '@/legacy/feedback';
import { translate } from '@/locale';
import { useActions, useValues } from '@/store';
import { colors, images } from '@/ui';
import { Modal } from '../Modal';

/** Thanks for an answer to the survey. */
export function FeedbackConfirmModal() {
  const [isShown] = useValues([getFeedbackConfirmModalStatus]);
  const { onClose } = useActions({ onClose: () => changeFeedbackConfirmModalStatus(false) });

  useEffect(() => {
    // While the box is hidden no listener is registered, so the back button keeps its usual
    // effect.
    if (!isShown) return;
    const listener = BackHandler.addEventListener('hardwareBackPress', () => {
      onClose();
      // `true` marks the press as handled. Otherwise React Native would pass it on to listeners
      // registered earlier, or leave the app.
      return true;
    });
    return () => listener.remove();
  }, [isShown, onClose]);

  if (!isShown) return null;
  return (
    <Modal onPress={() => onClose()}>
      <View role="status" style={styles.box}>
        <Image source={images.feedbackConfirm} style={styles.picture} />
        <Text style={styles.text}>{translate('net_promoter_score.confirm_feedback_text')}</Text>
      </View>
    </Modal>
  );
}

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
