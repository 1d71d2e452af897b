/*
 * Supplies `BaseButton` with the look of a bordered, white button for an icon. The styles depend
 * on nothing but the size, so they are built once per size when the module loads, and each render
 * just looks them up.
 */
import { memo } from 'react';
import { layout } from '../layout/layout';
import { colors } from '../tokens/colors';
import { BaseButton, type ButtonProps, type ButtonSize, type StateStyles } from './BaseButton';

/**
 * Only "small" differs, with a side padding of 8. "medium" and "large" both get 12.
 */
function getStateStyles(size: ButtonSize): StateStyles {
  const padding = size === 'small' ? 8 : 12;
  return {
    default: {
      container: {
        borderWidth: 1,
        borderColor: colors.gray200,
        borderRadius: layout.buttonRadius,
        backgroundColor: colors.white,
        paddingLeft: padding,
        paddingRight: padding,
      },
      icon: { marginRight: 0 },
    },
    pressed: { container: { backgroundColor: colors.grayDisabled } },
  };
}

const stateStyles = {
  small: getStateStyles('small'),
  medium: getStateStyles('medium'),
  large: getStateStyles('large'),
};

/** A button with a border and only an icon. It needs an `accessibilityLabel`. */
export const IconButton = memo(function IconButton({ size = 'medium', ...rest }: ButtonProps) {
  return <BaseButton {...rest} size={size} stateStyles={stateStyles[size]} />;
});
