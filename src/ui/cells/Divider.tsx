/*
 * Draws a separator as thin as the screen allows. `style` is applied last, so callers can change
 * its margins or color.
 */
import { memo } from 'react';
import { StyleSheet, View, type StyleProp, type ViewStyle } from 'react-native';
import { colors } from '../tokens/colors';

export const Divider = memo(function Divider({ style }: { style?: StyleProp<ViewStyle> }) {
  return <View style={[styles.line, style]} />;
});

const styles = StyleSheet.create({
  line: {
    height: StyleSheet.hairlineWidth,
    backgroundColor: colors.borderSeparator,
    marginVertical: 12,
    marginHorizontal: 20,
  },
});
