import { StyleSheet } from 'react-native';
import { colors, layout } from '@/ui';

/** Styles that the screens for sets share. */
export const scoreSetStyles = StyleSheet.create({
  /** Centers the content, and makes it no wider than the form's button. */
  column: {
    alignSelf: 'center',
    width: '100%',
    maxWidth: layout.maxTabletWidth + 2 * layout.baseMarginFromEdges,
    paddingHorizontal: layout.baseMarginFromEdges,
  },
  heading: { fontSize: 20, lineHeight: 28, fontWeight: '600', color: colors.text900 },
  text: { fontSize: 14, lineHeight: 20, color: colors.text900 },
});
