/*
 * Gives `BaseButton` the look of a button without side padding, whose variants differ in text and
 * icon colors. The caller's container and text styles are merged into the default state, and the
 * pressed and inactive states come straight from the variant.
 */
import { memo } from 'react';
import type { StyleProp, TextStyle, ViewStyle } from 'react-native';
import { colors } from '../tokens/colors';
import { BaseButton, type ButtonProps, type StateStyles } from './BaseButton';

interface Props extends ButtonProps {
  variant?: keyof typeof variants;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

const inactive = { text: { color: colors.text400 } };

/**
 * The keys are also the allowed values of the `variant` prop, so a new entry extends the type by
 * itself. "subdued-inline" repeats its gray for the pressed state, so a press doesn't change its
 * color.
 */
const variants = {
  default: { default: {}, pressed: { text: { color: colors.blue800 } }, inactive },
  negative: { default: { text: { color: colors.redError } }, pressed: { text: { color: colors.red900 } }, inactive },
  'subdued-inline': {
    default: { text: { color: colors.gray500 }, icon: { tintColor: colors.gray500 } },
    pressed: { text: { color: colors.gray500 }, icon: { tintColor: colors.gray500 } },
    inactive,
  },
  'button-on': { default: { text: { color: colors.white } }, pressed: { text: { color: colors.blue600 } }, inactive },
} satisfies Record<string, StateStyles>;

export const TertiaryButton = memo(function TertiaryButton({ variant = 'default', style, textStyle, ...rest }: Props) {
  // The wider type lets `default?.text` be read for variants without a text style too.
  const variantStyles: StateStyles = variants[variant];
  // `container` and `text` must follow the spread, or the variant's plain text style would replace
  // the merged one. A caller can restore the padding through `style`.
  const defaultStyles = {
    ...variantStyles.default,
    container: [{ paddingLeft: 0, paddingRight: 0 }, style],
    text: [variantStyles.default?.text, textStyle],
  };
  return <BaseButton {...rest} stateStyles={{ ...variantStyles, default: defaultStyles }} />;
});
