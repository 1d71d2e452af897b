import type { PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';
import type { TranslationKey } from '@/locale';
import { layout } from '../layout/layout';
import { AppText } from '../texts/AppText';

/** Stands in a list whose search has found nothing. The children offer a way on. */
export const NoMatches = ({ text = 'search.empty', children }: PropsWithChildren<{ text?: TranslationKey }>) => (
  <View style={styles.block}>
    <AppText role="status" localized={text} textAlign="center" style={styles.text} />
    {children}
  </View>
);

const styles = StyleSheet.create({
  block: { alignItems: 'center', gap: 20, paddingTop: 36, paddingHorizontal: layout.baseMarginFromEdges },
  text: { fontSize: 16, lineHeight: 20 },
});
