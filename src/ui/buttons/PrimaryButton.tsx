/*
 * Gives `BaseButton` the look of a filled blue button. The caller's styles are folded into the
 * state styles instead of being passed on directly, so they apply per state.
 */
import { memo } from 'react';
import type { ImageStyle, StyleProp, TextStyle, ViewStyle } from 'react-native';
import { layout } from '../layout/layout';
import { colors } from '../tokens/colors';
import { BaseButton, type ButtonProps, type StateStyles } from './BaseButton';

interface Styles {
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
  iconStyle?: StyleProp<ImageStyle>;
  pressedStyle?: StyleProp<ViewStyle>;
}

/**
 * In each array the caller's style comes last and wins over the built-in one. `style`, `textStyle`
 * and `iconStyle` go into the default state and `pressedStyle` into the pressed one. The inactive
 * state takes none of them, so its own entries stay gray whatever the caller passes.
 */
const getPrimaryButtonStyle = ({ style, textStyle, iconStyle, pressedStyle }: Styles): StateStyles => ({
  default: {
    container: [{ borderRadius: layout.buttonRadius, backgroundColor: colors.blue600 }, style],
    text: [{ color: colors.white }, textStyle],
    icon: [{ tintColor: colors.white }, iconStyle],
  },
  pressed: { container: [{ backgroundColor: colors.blue800 }, pressedStyle] },
  inactive: {
    container: { backgroundColor: colors.grayDisabled },
    text: { color: colors.white },
    icon: { tintColor: colors.text400 },
  },
});

export const PrimaryButton = memo(function PrimaryButton({
  style,
  textStyle,
  iconStyle,
  pressedStyle,
  ...rest
}: ButtonProps & Styles) {
  const stateStyles = getPrimaryButtonStyle({ style, textStyle, iconStyle, pressedStyle });
  return <BaseButton {...rest} stateStyles={stateStyles} />;
});
