/*
 * Renders a short white text on a small rounded chip, whose background color is looked up by
 * `type`.
 */
import { memo } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { fontWeight600 } from '../layout/fontWeights';
import { colors } from '../tokens/colors';

const backgrounds = {
  default: colors.link,
  success: colors.greenLabel,
  info: colors.orangeLabel,
  warning: colors.redError,
  pdf: colors.additionalStaff,
};

interface Props {
  type?: keyof typeof backgrounds;
  text: string;
}

export const BadgeLabel = memo(function BadgeLabel({ type, text }: Props) {
  // Without a `type` the chip has no background of its own, so the white text stands on whatever
  // lies behind it. "default" isn't applied implicitly.
  return (
    <View style={[styles.chip, type && { backgroundColor: backgrounds[type] }]}>
      <Text style={styles.text}>{text}</Text>
    </View>
  );
});

const styles = StyleSheet.create({
  chip: { height: 20, borderRadius: 4, paddingHorizontal: 6, justifyContent: 'center' },
  text: { ...fontWeight600, color: colors.white, fontSize: 12, textAlign: 'center' },
});
