/*
 * Draws a ring with a status text over the whole parent while the stored progress lies strictly
 * between 0 and 1. It takes no props, so whatever updates that state also opens and closes it.
 */
import { StyleSheet, Text, View } from 'react-native';
import { getProcessingProgress, getProcessingText } from '@/legacy/scoreInfo';
import { useValues } from '@/store';
import { CircularProgress, colors, styleConstants } from '@/ui';

const radius = 90;

/** Shows the progress of opening a file from the device, and blocks taps on what is below. */
export function ProcessingModal() {
  const [progress, text] = useValues([getProcessingProgress, getProcessingText]);
  // Both limits are excluded: 0 means not started and 1 means finished. A progress of 0.5 passes
  // and fills 50 percent of the ring.
  if (progress <= 0 || progress >= 1) return null;
  return (
    <View style={styles.layer}>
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
    </View>
  );
}

/**
 * The text may be 2 * 90 - 32 = 148 wide, which keeps it inside the ring's diameter of 180.
 */
const styles = StyleSheet.create({
  layer: {
    position: 'absolute',
    inset: 0,
    zIndex: 3,
    elevation: 3,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: styleConstants.COLOR_MODAL,
  },
  text: { maxWidth: 2 * radius - 32, color: colors.white, fontSize: 16, lineHeight: 21, textAlign: 'center' },
});
