/*
 * Renders a button with an icon, a text or both, and builds its look from layers of styles: base,
 * size, then the caller's styles for each state. Later layers override earlier ones, so inactive
 * wins over pressed, and pressed over default. The component tracks by itself whether it's
 * pressed. While it's loading, a spinner in the color of the text replaces the content.
 */
import { useState } from 'react';
import {
  type ImageSourcePropType,
  type ImageStyle,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  type ViewStyle,
} from 'react-native';
import { fontWeight500 } from '../layout/fontWeights';
import { layout } from '../layout/layout';
import { colors } from '../tokens/colors';
import { CommonTouchable, type CommonTouchableProps } from './CommonTouchable';
import { Icon } from './Icon';
import { Spinner } from './Spinner';

interface ButtonStyles {
  container?: StyleProp<ViewStyle>;
  text?: StyleProp<TextStyle>;
  icon?: StyleProp<ImageStyle>;
}

/**
 * Each state can style the container, the text and the icon. Whatever it leaves out keeps the
 * value from the layers below.
 */
export type StateStyles = Partial<Record<'default' | 'pressed' | 'inactive', ButtonStyles>>;
export type ButtonSize = 'small' | 'medium' | 'large';

/**
 * `onPressIn` and `onPressOut` aren't offered, because the button sets them itself to track its
 * pressed look.
 */
export interface ButtonProps extends Pick<
  CommonTouchableProps,
  'accessibilityLabel' | 'disabled' | 'onLongPress' | 'onPress' | 'testID'
> {
  /**
   * Also the default accessibility label. A button with just an icon has no such default, so give
   * it an `accessibilityLabel`.
   */
  text?: string;
  icon?: ImageSourcePropType;
  size?: ButtonSize;
  /** Whether to look disabled. Presses still work. To block them, set `disabled`, which doesn't change the look. */
  inactive?: boolean;
  /**
   * Changes the content and sets `aria-busy`, but the button itself doesn't block presses
   * meanwhile. Set `disabled` as well for that.
   */
  loading?: boolean;
  'aria-pressed'?: boolean;
}

/**
 * The order of the props on the touchable matters: the caller can override those before the
 * spread, such as the label, but not those after it. An `activeOpacity` of 1 turns off the usual
 * fading, so `stateStyles` alone decides how a press looks.
 */
export function BaseButton({
  text,
  icon,
  size = 'medium',
  inactive = false,
  loading,
  stateStyles,
  ...touchableProps
}: ButtonProps & { stateStyles?: StateStyles }) {
  const [isPressed, setIsPressed] = useState(false);
  // The order sets the priority. For example, the text of a small button gets its color from the
  // base and its font size of 12 from the size, and `stateStyles` can still replace both.
  const layers = [
    baseStyles,
    sizeStyles[size],
    stateStyles?.default,
    isPressed && stateStyles?.pressed,
    inactive && stateStyles?.inactive,
  ].filter((layer) => !!layer);
  // Merged into one object because the spinner needs the resulting color as a plain value. Layers
  // without a text style add nothing.
  const textStyle = StyleSheet.flatten(layers.map((layer) => layer.text));

  return (
    <CommonTouchable
      accessibilityRole="button"
      accessibilityLabel={text}
      aria-busy={loading}
      {...touchableProps}
      activeOpacity={1}
      onPressIn={() => setIsPressed(true)}
      onPressOut={() => setIsPressed(false)}
      style={layers.map((layer) => layer.container)}
    >
      {loading && <Spinner color={textStyle.color} />}
      {!loading && icon && <Icon source={icon} style={[layers.map((layer) => layer.icon), !text && styles.iconOnly]} />}
      {!loading && !!text && <Text style={textStyle}>{text}</Text>}
    </CommonTouchable>
  );
}

/**
 * Removes the gap that the size styles leave between icon and text, as there is no text to
 * separate. It comes last in the list, so state styles can't bring the gap back.
 */
const styles = StyleSheet.create({ iconOnly: { marginRight: 0 } });

/**
 * Text and icon have separate colors that both start as the link color. A state that should
 * recolor the whole button has to set `color` and `tintColor`.
 */
const baseStyles: ButtonStyles = {
  container: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    marginHorizontal: 4,
    overflow: 'hidden',
  },
  text: { ...fontWeight500, color: colors.link },
  icon: { tintColor: colors.link },
};

/** Styles by size. `minHeight` keeps a button from shrinking while it shows its spinner. */
const sizeStyles: Record<ButtonSize, ButtonStyles> = {
  small: {
    container: { paddingLeft: 12, paddingRight: 12, paddingVertical: 8, minHeight: 32 },
    text: { fontSize: 12, lineHeight: 16 },
    icon: { width: 16, height: 16, marginRight: layout.marginXs },
  },
  medium: {
    container: { paddingLeft: 24, paddingRight: 32, paddingVertical: 12, minHeight: 44 },
    text: { fontSize: 14, lineHeight: 20 },
    icon: { width: 20, height: 20, marginRight: layout.marginXs },
  },
  large: {
    container: { paddingLeft: 32, paddingRight: 24, paddingVertical: 12, minHeight: 46 },
    text: { fontSize: 16, lineHeight: 22 },
    icon: { width: 24, height: 24, marginRight: layout.marginSm },
  },
};
