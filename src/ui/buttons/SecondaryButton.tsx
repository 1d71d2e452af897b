/*
 * Gives `BaseButton` the look of a white, bordered button in one of two variants. The variants
 * hold just what differs between them, and the shared container is added on each render together
 * with the caller's `style`.
 */
import { memo } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { layout } from '../layout/layout';
import { colors } from '../tokens/colors';
import { BaseButton, type ButtonProps, type StateStyles } from './BaseButton';

interface Props extends ButtonProps {
  variant?: 'default' | 'negative';
  style?: StyleProp<ViewStyle>;
}

const containerStyle: ViewStyle = {
  borderWidth: 1,
  borderColor: colors.gray200,
  borderRadius: layout.buttonRadius,
  backgroundColor: colors.white,
};
const grayBackground: ViewStyle = { backgroundColor: colors.grayDisabled };

/**
 * The default states here have no `container`, because the component sets that key itself and
 * would replace it.
 */
const variants = {
  default: { default: {}, pressed: { container: grayBackground }, inactive: { container: grayBackground } },
  negative: {
    default: { text: { color: colors.redError }, icon: { tintColor: colors.redError } },
    pressed: { text: { color: colors.red900 } },
    inactive: { container: grayBackground },
  },
} satisfies Record<string, StateStyles>;

export const SecondaryButton = memo(function SecondaryButton({ variant = 'default', style, ...rest }: Props) {
  const variantStyles: StateStyles = variants[variant];
  // The spread keeps the variant's text and icon colors. `style` follows the shared container, so
  // it can override the border or background.
  const defaultStyles = { ...variantStyles.default, container: [containerStyle, style] };
  return <BaseButton {...rest} stateStyles={{ ...variantStyles, default: defaultStyles }} />;
});
