/*
 * Dims the screen and shows a prompt while the store is in the Preparing state. That state drives
 * one animated progress value between 0 and 1, and both the backdrop's opacity and the text's
 * scale derive from it, so they move together.
 */
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';
import { AutogradeState, autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { useValues } from '@/store';
import { AppText } from '@/ui';

const overlayOpacity = 0.6;

/** Shows "Ready?" until the recording starts. Taps reach the controls below. */
export function AutogradePreparingOverlay() {
  const isPreparing = useValues([autogradeStoreChunk.props.getState])[0] === AutogradeState.Preparing;
  // Animates in both directions. The layer stays mounted after Preparing ends, so the value can
  // run back to 0 and fade it out.
  const progress = useDerivedValue(() => withTiming(isPreparing ? 1 : 0));
  // At a progress of 0.5 the alpha is 0.30. Rounding also keeps tiny values from being written
  // with an exponent.
  const backdropStyle = useAnimatedStyle(() => ({
    backgroundColor: `rgba(0,0,0,${(progress.get() * overlayOpacity).toFixed(2)})`,
  }));
  const scaleStyle = useAnimatedStyle(() => ({ transform: [{ scale: progress.get() }] }));
  return (
    <Animated.View pointerEvents="none" aria-hidden={!isPreparing} style={[styles.layer, backdropStyle]}>
      <Animated.View style={scaleStyle}>
        <AppText role="status" font="f88w400display" brandColor="contentOnColor" rawText="Ready?" />
      </Animated.View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});
