/*
 * Draws a round button in one of the color themes, with an optional shadow and progress ring. The
 * theme supplies the fills and the border, while its `iconTint` isn't applied here but is meant
 * for a component that puts an icon on the button. The component tracks presses itself, and a
 * press changes only the fill. The caller's `style` comes last, so it can override size, shadow,
 * fill and border.
 */
import { memo, type ReactNode, useState } from 'react';
import { StyleSheet, type ViewStyle } from 'react-native';
import { platform } from '@/core';
import { brandColors } from '../tokens/brandColors';
import { colors } from '../tokens/colors';
import { styleConstants } from '../tokens/styleConstants';
import type { ButtonSize } from './BaseButton';
import { CircularProgress } from './CircularProgress';
import { CommonTouchable, type CommonTouchableProps } from './CommonTouchable';

/**
 * Also colors the track of the progress ring, so a change here affects more than the theme that
 * uses it.
 */
const darkColor = colors.blackWithOpacity;

interface Theme {
  fill: string;
  pressedFill: string;
  border?: ViewStyle;
  /** Color of an icon on the button. */
  iconTint: string;
}

/**
 * `satisfies` checks the entries but keeps their exact names, from which the type of the `theme`
 * prop is derived. Annotated as a plain record, the object would let any string pass as a theme.
 * Themes with two equal fills, such as `outline`, look the same while pressed.
 */
export const circleThemes = {
  default: { fill: colors.white, pressedFill: colors.gray100, iconTint: colors.text900 },
  selected: { fill: colors.blue600, pressedFill: colors.blue500, iconTint: colors.white },
  contrast: {
    fill: colors.white100,
    pressedFill: colors.contentTertiary,
    border: { borderWidth: 1, borderColor: colors.contentTertiary },
    iconTint: colors.text900,
  },
  blackWithOpacity: { fill: darkColor, pressedFill: darkColor, iconTint: colors.white },
  tinted: { fill: colors.white, pressedFill: colors.gray100, iconTint: colors.blue600 },
  highlight: {
    fill: brandColors.backgroundHighlight,
    pressedFill: brandColors.backgroundHighlight,
    iconTint: brandColors.contentPrimary,
  },
  highlightSelected: {
    fill: brandColors.contentPrimary,
    pressedFill: brandColors.contentPrimary,
    iconTint: brandColors.backgroundHighlight,
  },
  outline: {
    fill: 'transparent',
    pressedFill: 'transparent',
    border: { borderWidth: 1, borderColor: brandColors.contentOnColor },
    iconTint: brandColors.contentOnColor,
  },
} satisfies Record<string, Theme>;

export interface CircleButtonProps extends Pick<
  CommonTouchableProps,
  'accessibilityLabel' | 'disabled' | 'onPress' | 'ref' | 'style' | 'testID'
> {
  /** Whether the button is selected. Only changes the look if there is no `theme`. */
  selected?: boolean;
  /**
   * Takes precedence over the look of `selected`, but `selected` is still reported as
   * `aria-pressed`.
   */
  theme?: keyof typeof circleThemes;
  size?: ButtonSize;
  /**
   * On by default, so a flat button has to pass false.
   */
  addShadow?: boolean;
  /** Progress in percent, shown as a ring around the content. By default, there is no ring. */
  progress?: number | null;
}

/**
 * The default of `theme` reads `selected`, which therefore has to come before it in the list. Only
 * a `progress` of null or undefined leaves out the ring: 0 still draws the track, without any
 * progress on it. The ring has a fixed radius of 22, so it's 44 wide, just like a medium button.
 */
export const CircleButton = memo(function CircleButton({
  selected,
  theme = selected ? 'selected' : 'default',
  size = 'medium',
  addShadow = true,
  progress = null,
  style,
  children,
  ...touchableProps
}: CircleButtonProps & { children?: ReactNode }) {
  const [isPressed, setIsPressed] = useState(false);
  // The type is needed because some themes have no `border`, and TypeScript wouldn't allow reading
  // it from the exact types of the entries.
  const { fill, pressedFill, border }: Theme = circleThemes[theme];
  return (
    <CommonTouchable
      accessibilityRole="button"
      aria-pressed={selected}
      {...touchableProps}
      activeOpacity={1}
      onPressIn={() => setIsPressed(true)}
      onPressOut={() => setIsPressed(false)}
      style={[
        styles.base,
        sizes[size],
        addShadow && styles.shadow,
        { backgroundColor: isPressed ? pressedFill : fill },
        border,
        style,
      ]}
    >
      {progress === null ? (
        children
      ) : (
        <CircularProgress percent={progress} radius={22} progressRingWidth={2} bgRingWidth={2} ringBgColor={darkColor}>
          {children}
        </CircularProgress>
      )}
    </CommonTouchable>
  );
});

/**
 * The two digits after the shadow's color are its opacity, which works if the color is written as
 * six hex digits. Hex 24 is 36 of 255, or about 14%.
 */
const styles = StyleSheet.create({
  base: { alignItems: 'center', justifyContent: 'center', marginHorizontal: 4 },
  shadow: { boxShadow: `0 2px 10px ${platform.isIos ? styleConstants.COLOR_ABSOLUTELY_BLACK : colors.gray500}24` },
});

/**
 * The radius is half the width, as in 44 / 2 = 22, which makes the button a circle. Change both
 * together.
 */
const sizes = StyleSheet.create({
  small: { width: 32, height: 32, borderRadius: 16 },
  medium: { width: 44, height: 44, borderRadius: 22 },
  large: { width: 48, height: 48, borderRadius: 24 },
});
