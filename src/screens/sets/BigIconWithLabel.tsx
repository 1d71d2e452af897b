import { Image, type ImageSourcePropType, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppText, colors, IconDisc, images } from '@/ui';

interface Props {
  /**
   * Falls back to images.iconEmpty. The tint paints the whole image in gray500, so only its shape
   * is visible, not its own colors.
   */
  icon?: ImageSourcePropType;
  label?: string;
  /** "alert" lets screen readers announce the label. */
  role?: 'alert';
  style?: StyleProp<ViewStyle>;
}

/** Shown if a list is empty. */
export const BigIconWithLabel = ({ icon = images.iconEmpty, label = '', role, style }: Props) => (
  <View role={role} style={[styles.block, style]}>
    <IconDisc>
      <Image source={icon} tintColor={colors.gray500} resizeMode="contain" style={styles.icon} />
    </IconDisc>
    <AppText rawText={label} oldColor="text900" textAlign="center" style={styles.label} />
  </View>
);

const styles = StyleSheet.create({
  block: { alignItems: 'center', justifyContent: 'center', gap: 16, paddingHorizontal: 50 },
  icon: { width: 40, height: 40 },
  label: { fontSize: 16, lineHeight: 24 },
});
