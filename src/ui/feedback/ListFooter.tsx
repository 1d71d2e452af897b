import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { layout } from '../layout/layout';
import { colors } from '../tokens/colors';

export const ListLoaderComponent = () => <ActivityIndicator size="small" color={colors.link} style={styles.loader} />;

/**
 * A list footer whose height doesn't depend on its spinner. If the height changed when the first rows arrive, the list
 * would check whether its end is in view before the rows are laid out. It would then request the second page at once.
 */
export const ListFooter = ({ isLoading }: { isLoading: boolean }) => (
  <View style={styles.footer}>{isLoading && <ListLoaderComponent />}</View>
);

const styles = StyleSheet.create({
  loader: { marginVertical: layout.marginMd },
  footer: { height: 20 + 2 * layout.marginMd },
});
