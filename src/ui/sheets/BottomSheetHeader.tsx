/*
 * Renders the top of a sheet's content: a small bar, then either a visible heading or an invisible
 * element that carries only an accessible name.
 */
import { StyleSheet, View } from 'react-native';
import { layout } from '../layout/layout';
import { AppText } from '../texts/AppText';
import { colors } from '../tokens/colors';

interface Props {
  /**
   * Takes precedence over `label`. An empty string counts as no title, and without either text
   * only the bar is shown.
   */
  title?: string;
  /** Accessible name of a sheet without a title. */
  label?: string;
  align?: 'left' | 'center';
}

export function BottomSheetHeader({ title, label, align = 'center' }: Props) {
  return (
    <View id="BottomSheetHeader" style={styles.header}>
      <View id="BottomSheetHeader-handle" style={styles.handle} />
      {!title && !!label && <View id="BottomSheetHeader-title" aria-hidden aria-label={label} />}
      {!!title && (
        <AppText
          id="BottomSheetHeader-title"
          role="heading"
          rawText={title}
          oldColor="text900"
          oldFont="f16w500"
          textAlign={align}
          style={styles.title}
        />
      )}
    </View>
  );
}

/**
 * The title needs the full width: `header` centers its children, so a narrower text would stay
 * centered even with `align` set to `left`.
 */
const styles = StyleSheet.create({
  header: { width: '100%', alignItems: 'center', marginBottom: 8, paddingHorizontal: layout.baseMarginFromEdges },
  handle: { width: 36, height: 5, borderRadius: 2.5, marginTop: 8, marginBottom: 14, backgroundColor: colors.gray200 },
  title: { width: '100%' },
});
