/*
 * Covers the app with a progress ring while the progress in the store is strictly between 0 and 1.
 * It passes no `onPress` to `Modal`, so a tap can't dismiss it.
 */
import { StyleSheet, Text } from 'react-native';
import { getProcessingProgress, getProcessingText } from '@/legacy/scoreInfo';
import { useValues } from '@/store';
import { CircularProgress, colors } from '@/ui';
import { Modal } from './Modal';

const radius = 90;

/** How far a score file of the device is opened. */
export function ProcessingModal() {
  const [progress, text] = useValues([getProcessingProgress, getProcessingText]);
  // A fraction, not a percentage: 0.25 fills the ring to 25, while 0 and 1 hide it.
  if (progress <= 0 || progress >= 1) return null;
  return (
    <Modal>
      <CircularProgress
        percent={100 * progress}
        radius={radius}
        bgRingWidth={6}
        ringColor={colors.white}
        ringBgColor="rgba(255, 255, 255, 0.3)"
      >
        <Text role="status" style={styles.text}>
          {text}
        </Text>
      </CircularProgress>
    </Modal>
  );
}

const styles = StyleSheet.create({
  text: { maxWidth: 2 * radius - 32, color: colors.white, fontSize: 16, lineHeight: 21, textAlign: 'center' },
});
