import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { layout } from '../layout/layout';
import { colors } from '../tokens/colors';

/** Background of a tour screen: a colored area for the picture above a white one for the text. */
export function BaseScreenTourView({ children }: { children?: ReactNode }) {
  return (
    <View style={styles.page}>
      <View style={[styles.band, styles.imageBand]} />
      <View style={[styles.band, styles.textBand]} />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  page: {
    flex: 1,
    width: '100%',
    alignItems: 'center',
    justifyContent: 'space-between',
    backgroundColor: colors.tourUpdateBg,
  },
  band: { position: 'absolute', width: '100%' },
  imageBand: { top: 0, height: layout.imageMaxHeight, backgroundColor: colors.tourUpdateBg },
  textBand: { bottom: 0, height: layout.fullScreenHeight - layout.imageMaxHeight, backgroundColor: colors.white },
});
