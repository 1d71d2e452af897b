/*
 * Renders a square icon button for navigation bars, with an optional badge dot. One of two icon
 * components draws the icon, and the same choice of icon supplies the accessible name if the
 * caller gives none.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { AssetIcon, type AssetIconName } from '../registries/AssetIcon';
import { getIconLabel } from '../registries/iconLabels';
import type { IconName } from '../registries/icons';
import { brandColors } from '../tokens/brandColors';
import { AppIcon } from './AppIcon';
import { CommonTouchable, type CommonTouchableProps } from './CommonTouchable';

interface Props extends Pick<CommonTouchableProps, 'accessibilityLabel' | 'onLongPress' | 'onPress' | 'testID'> {
  source?: IconName;
  /** Vector icon. Overrides `source`. */
  svg?: AssetIconName;
  color?: string;
  /** Whether to show the icon. The button can be pressed in any case. */
  isVisible?: boolean;
  styles?: CommonTouchableProps['style'];
  /** Number for a badge. It appears as a dot, but screen readers announce the number. */
  badgeCount?: number;
}

/**
 * `styles` is renamed because it would otherwise hide the style sheet of the same name.
 * `accessibilityLabel` is taken out of the rest props, which are spread later and would overwrite
 * the label with the badge count.
 */
export const NavigationIconButton = memo(function NavigationIconButton({
  source,
  svg,
  color = brandColors.contentPrimary,
  isVisible = true,
  styles: callerStyle,
  badgeCount,
  accessibilityLabel,
  ...touchableProps
}: Props) {
  // Hiding works through opacity, so the icon keeps its space and the layout doesn't shift.
  const iconStyle = [styles.icon, !isVisible && styles.invisible];
  // With the label "Go back" and a `badgeCount` of 3, the name becomes "Go back (3)". A count of 0
  // adds neither a number nor a dot.
  const label = accessibilityLabel ?? getIconLabel(svg ?? source);
  return (
    <CommonTouchable
      accessibilityLabel={badgeCount ? `${label} (${badgeCount})` : label}
      {...touchableProps}
      style={[callerStyle, styles.button]}
    >
      {svg && <AssetIcon type={svg} tint={color} style={iconStyle} />}
      {!svg && source && <AppIcon icon={source} rawTint={color} resizeMode="contain" style={iconStyle} />}
      {!!badgeCount && <View style={styles.badge} />}
    </CommonTouchable>
  );
});

/**
 * The icon sits 7 from each edge of the button (38 - 24 = 14, halved), so the badge at top 4 and
 * right 6 overlaps its upper right corner.
 */
const styles = StyleSheet.create({
  button: { width: 38, height: 38, alignItems: 'center', justifyContent: 'center', backgroundColor: 'transparent' },
  icon: { width: 24, height: 24 },
  invisible: { opacity: 0 },
  badge: {
    position: 'absolute',
    top: 4,
    right: 6,
    height: 12,
    minWidth: 12,
    borderRadius: 6,
    borderWidth: 1,
    borderColor: brandColors.backgroundDefault,
    backgroundColor: brandColors.accentBrand,
  },
});
