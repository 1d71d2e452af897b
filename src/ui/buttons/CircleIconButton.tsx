/*
 * Puts an icon on a `CircleButton`, in a size that fits the button and in the color of its theme.
 * The icon's registered label is set before the caller's props, so an `accessibilityLabel` among
 * them replaces it.
 */
import { memo } from 'react';
import { getIconLabel } from '../registries/iconLabels';
import type { IconName } from '../registries/icons';
import { AppIcon } from './AppIcon';
import { CircleButton, type CircleButtonProps, circleThemes } from './CircleButton';

interface Props extends CircleButtonProps {
  appIcon: IconName;
  /**
   * Overrides the icon color of the theme. With neither, the icon keeps its own colors.
   */
  tintColor?: string;
}

const iconSizes = {
  small: { width: 16, height: 16 },
  medium: { width: 20, height: 20 },
  large: { width: 24, height: 24 },
};

export const CircleIconButton = memo(function CircleIconButton({ appIcon, tintColor, ...rest }: Props) {
  // Both are read here for the icon but stay in `rest`, because the circle needs them too. The
  // default size has to match that of `CircleButton`.
  const { theme, size = 'medium' } = rest;
  return (
    <CircleButton accessibilityLabel={getIconLabel(appIcon)} {...rest}>
      <AppIcon icon={appIcon} style={iconSizes[size]} rawTint={tintColor ?? (theme && circleThemes[theme].iconTint)} />
    </CircleButton>
  );
});
