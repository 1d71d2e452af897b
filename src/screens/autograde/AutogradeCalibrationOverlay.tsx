/*
 * Decides whether the soundcheck is open, runs it, and hands its result to the engine. The hook
 * and the overlay don't call each other: both read the calibration status from the store. The
 * measured latency arrives there through an event of the engine view, not as the result of the
 * start call.
 */
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import Animated, { FadeOut, SlideInDown } from 'react-native-reanimated';
import { AutoFocusArea } from '@platform';
import { useSubmit } from '@/api';
import { autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { startMicrophoneCalibration } from '@/modules/autograde/calibration';
import { rzn } from '@/modules/score/rzn';
import { useValues } from '@/store';
import { AnimationPlayer, AppText, brandColors, layout, PrimaryButton } from '@/ui';
import { CloseButton } from './CloseButton';

const { getCalibrationResult, getCalibrationStatus, getIsLoaded } = autogradeStoreChunk.props;
const soundcheckAnimation = { uri: 'soundcheck.json' };

/** Passes the microphone's latency to the engine. Returns whether to show the soundcheck, which measures it. */
export function useCalibrationOverlay() {
  const [status, latency, isLoaded] = useValues([getCalibrationStatus, getCalibrationResult, getIsLoaded]);
  // Read at mount only. A calibration that was already completed skips the soundcheck, but one
  // that completes later leaves it open until `dismiss` is called, so the animation can finish.
  const [isDismissed, setIsDismissed] = useState(status === 'completed');

  useEffect(() => {
    // Runs at mount too, so a latency from an earlier soundcheck reaches the engine again. A
    // latency of 0 or null is not sent.
    if (status === 'completed' && latency) void rzn.sdk.setZeqLatency(latency);
  }, [status, latency]);

  return { isOpen: isLoaded && !isDismissed, dismiss: () => setIsDismissed(true) };
}

interface Props {
  /**
   * Called by the main button, once the animation has ended.
   */
  onDone: () => void;
  /**
   * Called by the close button, which stays enabled during a calibration.
   */
  onClose: () => void;
}

/** Soundcheck that measures the latency of the microphone. */
export function AutogradeCalibrationOverlay({ onDone, onClose }: Props) {
  const [status] = useValues([getCalibrationStatus]);
  const [hasAnimationEnded, setHasAnimationEnded] = useState(false);
  const [startCalibration, isStarting] = useSubmit(startMicrophoneCalibration);

  // Blocks the button while the start call is pending, while the microphone is measured, and after
  // that until the animation ends. Without the last condition, a fast result would enable "Start
  // Calibration" again before the label becomes "Continue".
  const isDisabled = isStarting || status === 'calibrating' || (status === 'completed' && !hasAnimationEnded);
  return (
    // During the exit animation, taps reach the controls below.
    <Animated.View pointerEvents="box-none" entering={SlideInDown} exiting={FadeOut} style={StyleSheet.absoluteFill}>
      <AutoFocusArea role="dialog" aria-label="Soundcheck" style={styles.page}>
        <View style={styles.column}>
          <AppText role="heading" font="f44w400display" textAlign="center" rawText="Soundcheck" />
          <AppText
            font="f17w400vf"
            textAlign="center"
            rawText="A quick, loud sound is coming to calibrate your mic. Hang tight!"
            style={styles.text}
          />
          <AnimationPlayer
            source={soundcheckAnimation}
            autoPlay={status !== 'initial'}
            onFinish={() => setHasAnimationEnded(status !== 'initial')}
            style={styles.animation}
          />
          <PrimaryButton
            text={hasAnimationEnded ? 'Continue' : 'Start Calibration'}
            disabled={isDisabled}
            inactive={isDisabled}
            onPress={() => (hasAnimationEnded ? onDone() : startCalibration())}
            style={styles.button}
          />
        </View>
        <CloseButton onPress={onClose} />
      </AutoFocusArea>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  page: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: layout.baseMarginFromEdges,
    backgroundColor: brandColors.contentOnColor,
  },
  column: { flex: 1, width: '100%', maxWidth: 326, maxHeight: 600, paddingTop: 62, paddingBottom: 20 },
  text: { marginTop: 8 },
  animation: { flex: 1, maxHeight: 300, marginVertical: 16 },
  button: { borderRadius: 22, backgroundColor: brandColors.autogradeAccent },
});
