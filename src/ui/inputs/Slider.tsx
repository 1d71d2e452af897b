import { memo, useRef, useState } from 'react';
import { StyleSheet, Text, View, type PointerEvent, type StyleProp, type ViewStyle } from 'react-native';
import SliderControl from '@react-native-community/slider';
import { haptic } from '../buttons/haptic';
import { brandColors } from '../tokens/brandColors';
import { colors } from '../tokens/colors';
import { createArrowKeyHandler } from './useSliderGesture';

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
  testID?: string;
  'aria-label'?: string;
  /** Value that screen readers announce. By default, the text of the bubble. */
  'aria-valuetext'?: string;
}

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
  ...rest
}: Props) {
  const [isSliding, setIsSliding] = useState(false);
  const [slidingValue, setSlidingValue] = useState(value);
  const [cancelCount, setCancelCount] = useState(0);

  const handleValueChange = (nextValue: number) => {
    setSlidingValue(nextValue);
    onValueChange?.(nextValue);
  };
  const handleSlidingStart = () => {
    haptic('impactLight');
    setIsSliding(true);
  };
  const handleSlidingComplete = (finalValue: number) => {
    onSlidingComplete?.(finalValue);
    haptic('impactLight');
    setIsSliding(false);
  };
  // The library can't end a slide without setting the value, so remount its control.
  const handleSlidingCancel = () => {
    setIsSliding(false);
    setCancelCount((count) => count + 1);
  };
  const handleKeyboardMove = (nextValue: number) => {
    handleValueChange(nextValue);
    onSlidingComplete?.(nextValue);
  };

  return (
    <View {...useScrollDetection(handleSlidingCancel)} style={[style, styles.box, disabled && styles.disabled]}>
      <View style={styles.bubbleContainer}>
        {isSliding && bubble && (
          <Bubble
            text={bubble(slidingValue)}
            width={bubbleWidth}
            fraction={(slidingValue - minimumValue) / (maximumValue - minimumValue)}
          />
        )}
      </View>
      <SliderControl
        key={cancelCount}
        aria-valuetext={bubble && String(bubble(value))}
        {...rest}
        {...(!disabled && getKeyboardProps({ value, minimumValue, maximumValue, step }, handleKeyboardMove))}
        value={value}
        minimumValue={minimumValue}
        maximumValue={maximumValue}
        step={step}
        disabled={disabled}
        minimumTrackTintColor={disabled ? maximumTrackTintColor : minimumTrackTintColor}
        maximumTrackTintColor={maximumTrackTintColor}
        thumbTintColor={disabled ? maximumTrackTintColor : bubbleBackgroundColor}
        onSlidingStart={handleSlidingStart}
        onValueChange={handleValueChange}
        onSlidingComplete={handleSlidingComplete}
        onResponderTerminate={handleSlidingCancel}
        aria-valuemin={minimumValue}
        aria-valuemax={maximumValue}
        aria-valuenow={value}
        style={styles.control}
      />
      {!!minimumValueLabel && !!maximumValueLabel && (
        <View style={styles.labels}>
          <Text style={styles.label}>{minimumValueLabel}</Text>
          <Text style={styles.label}>{maximumValueLabel}</Text>
        </View>
      )}
    </View>
  );
});

function Bubble({ text, width, fraction }: { text: string | number; width: number; fraction: number }) {
  const [containerWidth, setContainerWidth] = useState(0);
  const translateX = fraction * (containerWidth - width / 2) - width / 4;
  return (
    <View onLayout={(event) => setContainerWidth(event.nativeEvent.layout.width)}>
      {containerWidth > 0 && (
        <View style={[styles.bubble, { width, transform: [{ translateX }] }]}>
          <Text style={styles.bubbleText}>{text}</Text>
        </View>
      )}
    </View>
  );
}

/** Returns props for a view that call `onScroll` if a finger that went down on the view scrolls the page. */
function useScrollDetection(onScroll: () => void) {
  const touch = useRef({ startX: 0, startY: 0, isVertical: false });
  return {
    onPointerDown({ nativeEvent: { pageX, pageY } }: PointerEvent) {
      touch.current = { startX: pageX, startY: pageY, isVertical: false };
    },
    onPointerMove({ nativeEvent: { pageX, pageY } }: PointerEvent) {
      const { startX, startY } = touch.current;
      touch.current.isVertical = Math.abs(pageY - startY) > Math.abs(pageX - startX);
    },
    // Browsers cancel the pointer when they begin to scroll, and some even do so if the finger moves sideways.
    onPointerCancel: () => touch.current.isVertical && onScroll(),
  };
}

type Range = Required<Pick<Props, 'value' | 'minimumValue' | 'maximumValue' | 'step'>>;

/** Returns props that let the arrow keys move `SliderControl` by `step` or, if that is 0, by 5 % of the range. */
function getKeyboardProps({ value, minimumValue, maximumValue, step }: Range, onMove: (value: number) => void) {
  return {
    tabIndex: 0 as const,
    onKeyDown: createArrowKeyHandler((direction) => {
      const nextValue = value + direction * (step || (maximumValue - minimumValue) / 20);
      onMove(Number(Math.min(Math.max(nextValue, minimumValue), maximumValue).toFixed(6)));
    }),
  };
}

const styles = StyleSheet.create({
  box: { marginStart: -14, marginEnd: -14 },
  disabled: { pointerEvents: 'none' },
  control: { height: 40 },
  bubbleContainer: { pointerEvents: 'none', position: 'absolute', top: -24, left: 0, right: 0 },
  bubble: { position: 'absolute', paddingVertical: 4, borderRadius: 4, backgroundColor: brandColors.contentPrimary },
  bubbleText: { color: brandColors.contentOnColor, textAlign: 'center' },
  labels: { flexDirection: 'row', justifyContent: 'space-between' },
  label: { color: colors.text900, fontSize: 14 },
});
