import { ScrollView, type ScrollViewProps, StyleSheet } from 'react-native';
import { globalStyles, layout } from '@/ui';

/** Container for the message that replaces an empty list. Scrolls if the window isn't high enough. */
export const EmptyStateContainer = (props: ScrollViewProps) => (
  <ScrollView style={globalStyles.flex1FullWidthWhite} contentContainerStyle={styles.content} {...props} />
);

const styles = StyleSheet.create({
  content: { alignItems: 'center', paddingHorizontal: layout.baseMarginFromEdges, paddingBottom: layout.marginLg },
});
