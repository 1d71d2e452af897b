/*
 * Renders a slider that is dragged, or changed through a `SliderInput` by keys and screen readers.
 * Both ways report to the same callbacks, but only a drag is kept in state. `slideTo` turns a
 * position into a value, and `fraction` turns the value back into the sizes of the tracks and the
 * place of the bubble. After a drag, the slider shows `value` again, so the parent has to store
 * what was reported.
 */
import { memo, useState } from 'react';
import { StyleSheet, Text, View, type StyleProp, type ViewStyle } from 'react-native';
import { SliderInput } from '@platform';
import { haptic } from '../buttons/haptic';
import { brandColors } from '../tokens/brandColors';
import { colors } from '../tokens/colors';
import { useSliderGesture } from './useSliderGesture';

interface Props {
  value: number;
  minimumValue: number;
  maximumValue: number;
  step?: number;
  minimumTrackTintColor?: string;
  maximumTrackTintColor?: string;
  /** Color of the thumb, despite the name. The bubble's color is fixed. */
  bubbleBackgroundColor?: string;
  /** Label below the start of the slider. Only shown if `maximumValueLabel` is also set. */
  minimumValueLabel?: string;
  maximumValueLabel?: string;
  /** Returns the text of the bubble that appears while sliding. Without it, there is no bubble. */
  bubble?: (value: number) => string | number;
  bubbleWidth?: number;
  disabled?: boolean;
  onValueChange?: (value: number) => void;
  onSlidingComplete?: (value: number) => void;
  style?: StyleProp<ViewStyle>;
  'aria-label'?: string;
  /** Value that screen readers announce. By default, the text of the bubble. */
  'aria-valuetext'?: string;
}

const thumbSize = 20;
/** Step of keys and screen readers on a slider without steps: 5 %, because such sliders show percentages. */
const defaultKeyStep = 0.05;

export const Slider = memo(function Slider({
  value,
  minimumValue,
  maximumValue,
  step = 0,
  minimumTrackTintColor = colors.blue600,
  maximumTrackTintColor = colors.grayDisabled,
  bubbleBackgroundColor = colors.blue600,
  minimumValueLabel,
  maximumValueLabel,
  bubble,
  bubbleWidth = 42,
  disabled = false,
  onValueChange,
  onSlidingComplete,
  style,
  ...ariaProps
}: Props) {
  /** Value below the finger or mouse, or undefined if the thumb isn't being dragged. */
  const [slidingValue, setSlidingValue] = useState<number>();
  const [width, setWidth] = useState(0);
  // Divisor of `fraction`, so the maximum has to be above the minimum.
  const range = maximumValue - minimumValue;
  const shownValue = slidingValue ?? value;
  // The tracks share the width beside the thumb by this fraction and its rest. For 1.1 between 0.2
  // and 2, it is 0.9 / 1.8 = 0.5, so both are equally long.
  const fraction = (shownValue - minimumValue) / range;

  function slideTo(x: number) {
    // The center of the thumb can only be between 10 and width - 10, so that part is mapped to 0
    // to 1, and positions beyond it are clamped. With a width of 200 and x = 100, this gives 90 /
    // 180 = 0.5, which is a distance of 0.9 in a range of 1.8.
    const distance = range * Math.min(Math.max((x - thumbSize / 2) / (width - thumbSize), 0), 1);
    // Steps count from the minimum, not from 0: a minimum of 0.2 and a step of 0.5 give 0.2, 0.7,
    // 1.2 and so on.
    const roundedDistance = step ? Math.round(distance / step) * step : distance;
    // Removes floating-point noise: 3 steps of 0.1 are 0.30000000000000004, which becomes 0.3.
    const nextValue = Number((minimumValue + roundedDistance).toFixed(6));
    setSlidingValue(nextValue);
    onValueChange?.(nextValue);
    return nextValue;
  }
  const gestureProps = useSliderGesture({
    onGrab(x) {
      haptic('impactLight');
      // Shows the bubble at the current value. The thumb doesn't jump to the finger until it moves
      // or is released.
      setSlidingValue(value);
      return x;
    },
    onMove: slideTo,
    onRelease(x) {
      // A tap has no move, so its value is first reported here. `onValueChange` is thus called
      // before `onSlidingComplete`.
      const finalValue = slideTo(x);
      onSlidingComplete?.(finalValue);
      haptic('impactLight');
      setSlidingValue(undefined);
    },
    // The thumb returns to `value` without `onSlidingComplete`. Values that moves have already
    // reported aren't taken back.
    onCancel: () => setSlidingValue(undefined),
  });
  // A change by key is complete at once, so both callbacks get it. No sliding value is set, so no
  // bubble appears.
  const handleInput = (nextValue: number) => {
    onValueChange?.(nextValue);
    onSlidingComplete?.(nextValue);
  };

  const startColor = disabled ? maximumTrackTintColor : minimumTrackTintColor;
  const thumbColor = disabled ? maximumTrackTintColor : bubbleBackgroundColor;
  return (
    <View style={[style, styles.box, disabled && styles.disabled]}>
      <View style={styles.bubbleContainer}>
        {slidingValue !== undefined && bubble && (
          <Bubble text={bubble(slidingValue)} width={bubbleWidth} fraction={fraction} containerWidth={width} />
        )}
      </View>
      <View {...gestureProps} style={styles.control} onLayout={(event) => setWidth(event.nativeEvent.layout.width)}>
        <View style={[styles.track, { flexGrow: fraction, backgroundColor: startColor }]} />
        <View style={[styles.thumb, { backgroundColor: thumbColor }]} />
        <View style={[styles.track, { flexGrow: 1 - fraction, backgroundColor: maximumTrackTintColor }]} />
        <SliderInput
          aria-valuetext={bubble && String(bubble(value))}
          {...ariaProps}
          value={value}
          minimumValue={minimumValue}
          maximumValue={maximumValue}
          step={step || defaultKeyStep}
          disabled={disabled}
          onValueChange={handleInput}
        />
      </View>
      {!!minimumValueLabel && !!maximumValueLabel && (
        <View style={styles.labels}>
          <Text style={styles.label}>{minimumValueLabel}</Text>
          <Text style={styles.label}>{maximumValueLabel}</Text>
        </View>
      )}
    </View>
  );
});

interface BubbleProps {
  text: string | number;
  width: number;
  fraction: number;
  containerWidth: number;
}

function Bubble({ text, width, fraction, containerWidth }: BubbleProps) {
  // Keeps the bubble above the thumb. With a width of 42 in a container of 300, its center goes
  // from 10.5 to 289.5, while that of the thumb goes from 10 to 290.
  const translateX = fraction * (containerWidth - width / 2) - width / 4;
  return (
    <View style={[styles.bubble, { width, transform: [{ translateX }] }]}>
      <Text style={styles.bubbleText}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { marginStart: -14, marginEnd: -14 },
  disabled: { pointerEvents: 'none' },
  // The finger can still scroll the page.
  control: { flexDirection: 'row', alignItems: 'center', height: 40, touchAction: 'pan-y' } as ViewStyle,
  track: { height: 4, borderRadius: 2 },
  thumb: { width: thumbSize, height: thumbSize, borderRadius: thumbSize / 2 },
  bubbleContainer: { pointerEvents: 'none', position: 'absolute', top: -24, left: 0, right: 0 },
  bubble: { position: 'absolute', paddingVertical: 4, borderRadius: 4, backgroundColor: brandColors.contentPrimary },
  bubbleText: { color: brandColors.contentOnColor, textAlign: 'center' },
  labels: { flexDirection: 'row', justifyContent: 'space-between' },
  label: { color: colors.text900, fontSize: 14 },
});
