import { ScrollView, type ScrollViewProps, StyleSheet } from 'react-native';
import { globalStyles, layout } from '@/ui';

/** Holds what stands in place of an empty list. It scrolls in a low window. */
export const EmptyStateContainer = (props: ScrollViewProps) => (
  <ScrollView style={globalStyles.flex1FullWidthWhite} contentContainerStyle={styles.content} {...props} />
);

const styles = StyleSheet.create({
  content: { alignItems: 'center', paddingHorizontal: layout.baseMarginFromEdges, paddingBottom: layout.marginLg },
});
