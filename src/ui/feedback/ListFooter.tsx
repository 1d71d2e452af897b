import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { layout } from '../layout/layout';
import { colors } from '../tokens/colors';

export const ListLoaderComponent = () => <ActivityIndicator size="small" color={colors.link} style={styles.loader} />;

/**
 * As high without its spinner as with it. A footer that grows together with the first rows makes the list look for
 * its end before it has placed them, and ask for the second page at once.
 */
export const ListFooter = ({ isLoading }: { isLoading: boolean }) => (
  <View style={styles.footer}>{isLoading && <ListLoaderComponent />}</View>
);

const styles = StyleSheet.create({
  loader: { marginVertical: layout.marginMd },
  footer: { height: 20 + 2 * layout.marginMd },
});
