/*
 * Draws a checkbox from an outlined box, a filled box on top and a checkmark inside that. The
 * `checked` prop is the only input. An effect turns its changes into two shared values, from which
 * the animated styles take the opacity of the fill and the scale of the mark.
 */
import { useEffect } from 'react';
import { Image, StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import Animated, {
  Easing,
  interpolate,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withTiming,
} from 'react-native-reanimated';
import { icons } from '../registries/icons';
import { colors } from '../tokens/colors';

interface Props {
  checked?: boolean;
  /** Style of the filled box, such as its color. */
  checkBoxStyle?: StyleProp<ViewStyle>;
  style?: StyleProp<ViewStyle>;
}

/** Shows a checkbox that can't be pressed itself. The row around it handles presses. */
export function AnimationCheckbox({ checked, checkBoxStyle, style }: Props) {
  const { fadeStyle, bounceStyle } = useScaleAnimation(!!checked);
  return (
    <View style={[styles.box, style]}>
      <Animated.View style={[styles.fill, checkBoxStyle, fadeStyle]}>
        <Animated.View style={bounceStyle}>
          <Image source={icons().iconCheckbox} tintColor={colors.white} style={styles.mark} />
        </Animated.View>
      </Animated.View>
    </View>
  );
}

/** Fades the filled box in and out. The first time, its checkmark also bounces. */
function useScaleAnimation(isChecked: boolean) {
  // Starts at 0 even if the box is checked from the beginning, so it also fades in when mounted.
  const opacity = useSharedValue(0);
  const bounceProgress = useSharedValue(0);

  useEffect(() => {
    opacity.set(withTiming(isChecked ? 1 : 0, { duration: isChecked ? 300 : 100, easing: Easing.linear }));
    // The delay equals the fade-in time, so the bounce starts when the fill is opaque. The
    // progress is never set back to 0. Checking the box again animates from 2 to 2, which shows no
    // bounce.
    if (isChecked) bounceProgress.set(withDelay(300, withTiming(2, { duration: 300, easing: Easing.linear })));
  }, [isChecked, opacity, bounceProgress]);

  const fadeStyle = useAnimatedStyle(() => ({ opacity: opacity.get() }));
  // Over 300 ms the mark grows from 0.85 to 1.05 at the halfway point, then settles at 1. A
  // progress of 0.5 gives 0.95.
  const bounceStyle = useAnimatedStyle(() => ({
    transform: [{ scale: interpolate(bounceProgress.get(), [0, 1, 2], [0.85, 1.05, 1], 'clamp') }],
  }));
  return { fadeStyle, bounceStyle };
}

/**
 * Shared by the box and its fill. Because both have the same size and the fill is centered, the
 * opaque fill also covers the gray border.
 */
const square: ViewStyle = {
  alignItems: 'center',
  justifyContent: 'center',
  width: 20,
  height: 20,
  borderRadius: 4,
  borderWidth: 1,
};

const styles = StyleSheet.create({
  box: { ...square, marginEnd: 10, borderColor: colors.gray200 },
  fill: { ...square, borderColor: colors.link, backgroundColor: colors.link },
  mark: { width: 10, height: 8 },
});
