import { memo, useMemo } from 'react';
import type { StyleProp, ViewStyle } from 'react-native';
import { layout } from '../layout/layout';
import { colors } from '../tokens/colors';
import { BaseButton, type ButtonProps, type StateStyles } from './BaseButton';

interface Props extends ButtonProps {
  variant?: 'default' | 'negative';
  style?: StyleProp<ViewStyle>;
}

const frame: ViewStyle = {
  borderWidth: 1,
  borderColor: colors.gray200,
  borderRadius: layout.buttonRadius,
  backgroundColor: colors.white,
};
const grey: ViewStyle = { backgroundColor: colors.grayDisabled };

const variants = {
  default: { default: {}, pressed: { container: grey }, inactive: { container: grey } },
  negative: {
    default: { text: { color: colors.redError }, icon: { tintColor: colors.redError } },
    pressed: { text: { color: colors.red900 } },
    inactive: { container: grey },
  },
} satisfies Record<string, StateStyles>;

export const SecondaryButton = memo(function SecondaryButton({ variant = 'default', style, ...rest }: Props) {
  const stateStyles = useMemo(() => {
    const look: StateStyles = variants[variant];
    return { ...look, default: { ...look.default, container: [frame, style] } };
  }, [variant, style]);
  return <BaseButton {...rest} stateStyles={stateStyles} />;
});
