import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useDerivedValue, withTiming } from 'react-native-reanimated';
import { AutogradeState, autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { useValues } from '@/store';
import { AppText } from '@/ui';

const dimmed = 0.6;

/** Shows "Ready?" until the recording starts. Taps reach the controls below. */
export function AutogradePreparingOverlay() {
  const isPreparing = useValues([autogradeStoreChunk.props.getState])[0] === AutogradeState.Preparing;
  const shown = useDerivedValue(() => withTiming(isPreparing ? 1 : 0));
  const dimming = useAnimatedStyle(() => ({ backgroundColor: `rgba(0,0,0,${(shown.get() * dimmed).toFixed(2)})` }));
  const growing = useAnimatedStyle(() => ({ transform: [{ scale: shown.get() }] }));
  return (
    <Animated.View pointerEvents="none" aria-hidden={!isPreparing} style={[styles.layer, dimming]}>
      <Animated.View style={growing}>
        <AppText role="status" font="f88w400display" brandColor="contentOnColor" rawText="Ready?" />
      </Animated.View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  layer: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
});
