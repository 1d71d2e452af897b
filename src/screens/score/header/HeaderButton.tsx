/*
 * Draws one round tool button: an icon, with its title beside it once expanded. The component
 * keeps no state of its own, so the parent decides when the label shows and what a press does. The
 * title is also passed as the accessibility label, which is why an icon-only button still has a
 * name.
 */
import { StyleSheet, Text } from 'react-native';
import { AppIcon, colors, CommonTouchable, type IconName } from '@/ui';

interface Props {
  icon: IconName;
  /** Shown next to the icon while expanded. Screen readers always read it. */
  title: string;
  isExpanded: boolean;
  size: 'medium' | 'large';
  isUpsideDown?: boolean;
  onPress: () => void;
}

export const HeaderButton = ({ icon, title, isExpanded, size, isUpsideDown, onPress }: Props) => (
  <CommonTouchable
    accessibilityRole="button"
    accessibilityLabel={title}
    onPress={onPress}
    style={[styles.button, sizes[size], isExpanded && styles.expanded]}
  >
    {isExpanded && <Text style={styles.title}>{title}</Text>}
    <AppIcon icon={icon} tint="white" style={[styles.icon, isUpsideDown && styles.upsideDown]} />
  </CommonTouchable>
);

const styles = StyleSheet.create({
  button: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 22,
    backgroundColor: colors.blackWithOpacity,
  },
  expanded: { paddingHorizontal: 12 },
  title: { marginEnd: 8, color: colors.white, fontSize: 14, fontWeight: '500' },
  icon: { width: 20, height: 20 },
  upsideDown: { transform: [{ scaleY: -1 }] },
});

/**
 * These are minimum widths, so a label can widen the button. The radius of 22 is half of 44, which
 * makes a collapsed medium button a circle.
 */
const sizes = StyleSheet.create({ medium: { minWidth: 44, height: 44 }, large: { minWidth: 48, height: 48 } });
