/*
 * Lays out a title, an optional subtitle and a control in one row. The texts take all the
 * remaining width, which pushes the control to the right edge.
 */
import { memo, type ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { colors } from '../tokens/colors';

interface Props {
  title: string;
  subtitle?: string;
  rightComponent?: ReactNode;
}

/** A settings row: texts on the left, one control on the right. */
export const BaseListCell = memo(function BaseListCell({ title, subtitle, rightComponent }: Props) {
  // A lone title is centered against the control. With a subtitle, both start at the top of the
  // row. An empty subtitle counts as none.
  return (
    <View style={[styles.row, !subtitle && styles.centered]}>
      <View style={styles.texts}>
        <Text style={styles.title}>{title}</Text>
        {!!subtitle && <Text style={styles.subtitle}>{subtitle}</Text>}
      </View>
      {rightComponent}
    </View>
  );
});

const styles = StyleSheet.create({
  row: { flexDirection: 'row', paddingHorizontal: 20, paddingVertical: 12 },
  centered: { alignItems: 'center' },
  texts: { flex: 1 },
  title: { color: colors.text900, fontSize: 16, lineHeight: 20 },
  subtitle: { color: colors.gray500, fontSize: 12, marginTop: 4 },
});
