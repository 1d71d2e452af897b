import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { layout } from '../layout/layout';
import { colors } from '../tokens/colors';

export const ListLoaderComponent = () => <ActivityIndicator size="small" color={colors.link} style={styles.loader} />;

/**
 * A footer with a fixed height, even without its spinner. If it grew when the first rows arrive, the list would check
 * whether its end is in view before it has laid out the rows, and would request the second page at once.
 */
export const ListFooter = ({ isLoading }: { isLoading: boolean }) => (
  <View style={styles.footer}>{isLoading && <ListLoaderComponent />}</View>
);

const styles = StyleSheet.create({
  loader: { marginVertical: layout.marginMd },
  footer: { height: 20 + 2 * layout.marginMd },
});
