import { Animated, Pressable, StyleSheet, View } from 'react-native';
import { brandColors, colors, ThemedButton, useAppSafeArea } from '@/ui';
import { useTimingAnimation } from './motion';
import { scaleSize, tourStyles } from './tourStyles';

interface Props {
  text: string;
  onPress: () => void;
  disabled?: boolean;
  /** Whether the button ignores taps, but doesn't look disabled. */
  isLocked?: boolean;
  /** Called when the user taps beside the button. */
  onPressBackground?: () => void;
  isNewDesign?: boolean;
  /** Color of the button in the new design. */
  color?: string;
  testID?: string;
}

/** Bar at the bottom of a step, with its main button. */
export function TourBottomComponent({
  disabled = false,
  isLocked = false,
  onPressBackground,
  isNewDesign = false,
  color = brandColors.accentBrand,
  ...buttonProps
}: Props) {
  const { bottom } = useAppSafeArea();
  const opacity = useTimingAnimation({ from: isNewDesign ? 0 : 1, to: 1, duration: 600 });
  return (
    <Animated.View style={[styles.bar, { paddingBottom: bottom + scaleSize(20), opacity }]}>
      {onPressBackground && (
        <Pressable aria-hidden tabIndex={-1} onPress={onPressBackground} style={styles.background} />
      )}
      <View style={tourStyles.column}>
        <ThemedButton
          {...buttonProps}
          scheme={disabled ? 'disable' : 'active'}
          disabled={disabled || isLocked}
          numberOfLines={1}
          height={scaleSize(46)}
          style={isNewDesign && [styles.pill, { backgroundColor: color }]}
          textStyle={[tourStyles.buttonText, !isNewDesign && !disabled && styles.onGreen]}
        />
      </View>
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  bar: { width: '100%', paddingTop: scaleSize(12) },
  background: { ...StyleSheet.absoluteFill, cursor: 'auto' },
  pill: { borderRadius: scaleSize(23) },
  onGreen: { color: colors.text900 },
});
