import { memo, useMemo, useState } from 'react';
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

interface ButtonLook {
  container?: StyleProp<ViewStyle>;
  text?: StyleProp<TextStyle>;
  icon?: StyleProp<ImageStyle>;
}

export type StateStyles = Partial<Record<'default' | 'pressed' | 'inactive', ButtonLook>>;
export type ButtonSize = 'small' | 'medium' | 'large';

export interface ButtonProps extends Pick<
  CommonTouchableProps,
  'accessibilityLabel' | 'disabled' | 'onLongPress' | 'onPress' | 'testID'
> {
  text?: string;
  icon?: ImageSourcePropType;
  size?: ButtonSize;
  /** Whether to look disabled. Presses still work. To block them, set `disabled`, which doesn't change the look. */
  inactive?: boolean;
  loading?: boolean;
  'aria-pressed'?: boolean;
}

export const BaseButton = memo(function BaseButton({
  text,
  icon,
  size = 'medium',
  inactive = false,
  loading,
  stateStyles,
  ...touchable
}: ButtonProps & { stateStyles?: StateStyles }) {
  const [isPressed, setIsPressed] = useState(false);
  const look = useMemo(() => {
    const states = [
      base,
      sizes[size],
      stateStyles?.default,
      isPressed && stateStyles?.pressed,
      inactive && stateStyles?.inactive,
    ];
    const layers = states.filter((state) => !!state);
    return {
      container: layers.map((layer) => layer.container),
      text: StyleSheet.flatten(layers.map((layer) => layer.text)),
      icon: layers.map((layer) => layer.icon),
    };
  }, [stateStyles, size, isPressed, inactive]);

  return (
    <CommonTouchable
      accessibilityRole="button"
      accessibilityLabel={text}
      aria-busy={loading}
      {...touchable}
      activeOpacity={1}
      onPressIn={() => setIsPressed(true)}
      onPressOut={() => setIsPressed(false)}
      style={look.container}
    >
      {loading && <Spinner color={look.text.color} />}
      {!loading && icon && <Icon source={icon} style={[look.icon, !text && styles.loneIcon]} />}
      {!loading && !!text && <Text style={look.text}>{text}</Text>}
    </CommonTouchable>
  );
});

const styles = StyleSheet.create({ loneIcon: { marginRight: 0 } });

const base: ButtonLook = {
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
const sizes: Record<ButtonSize, ButtonLook> = {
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
