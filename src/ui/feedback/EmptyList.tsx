import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { AppIcon } from '../buttons/AppIcon';
import { layout } from '../layout/layout';
import type { IconName } from '../registries/icons';
import { AppText } from '../texts/AppText';
import { IconDisc } from './IconDisc';

interface Props {
  icon?: IconName;
  heading: string;
  /** The text below the heading. */
  subscription: string;
  /** "alert" lets screen readers announce the message. Use it after a search, but not in a list that was just opened. */
  role?: 'alert' | 'status';
  style?: StyleProp<ViewStyle>;
}

/** Message to show in an empty list. */
export const EmptyList = ({ icon, heading, subscription, role = 'status', style }: Props) => (
  <View role={role} style={[styles.column, style]}>
    {icon && (
      <IconDisc>
        <AppIcon icon={icon} tint="text900" resizeMode="contain" style={styles.icon} />
      </IconDisc>
    )}
    <AppText
      role="heading"
      rawText={heading}
      oldColor="text900"
      oldFont="f16w500"
      textAlign="center"
      style={styles.heading}
    />
    <AppText rawText={subscription} oldColor="gray800" textAlign="center" style={styles.text} />
  </View>
);

const styles = StyleSheet.create({
  column: {
    alignItems: 'center',
    marginHorizontal: 'auto',
    maxWidth: Math.min(328, layout.baseMaxWidth),
    marginTop: layout.fullScreenHeight / 4 - 60,
  },
  icon: { width: 32, height: 28 },
  heading: { marginTop: 14 },
  text: { marginBottom: 20, fontSize: 14, lineHeight: 20 },
});
