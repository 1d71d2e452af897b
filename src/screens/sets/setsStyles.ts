import { StyleSheet } from 'react-native';
import { colors, layout } from '@/ui';

/** What the screens of sets have in common. */
export const setsStyles = StyleSheet.create({
  /** A form stands above its button, and is no wider. */
  column: {
    alignSelf: 'center',
    width: '100%',
    maxWidth: layout.maxTabletWidth + 2 * layout.baseMarginFromEdges,
    paddingHorizontal: layout.baseMarginFromEdges,
  },
  heading: { fontSize: 20, lineHeight: 28, fontWeight: '600', color: colors.text900 },
  text: { fontSize: 14, lineHeight: 20, color: colors.text900 },
});
