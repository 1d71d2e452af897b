import type { PropsWithChildren } from 'react';
import { StyleSheet, View } from 'react-native';
import type { TranslationKey } from '@/locale';
import { layout } from '../layout/layout';
import { AppText } from '../texts/AppText';

/** Message for a search without results. The children can offer a next step, such as a button. */
export const NoMatches = ({ text = 'search.empty', children }: PropsWithChildren<{ text?: TranslationKey }>) => (
  <View style={styles.block}>
    <AppText role="alert" localized={text} textAlign="center" style={styles.text} />
    {children}
  </View>
);

const styles = StyleSheet.create({
  block: { alignItems: 'center', gap: 20, paddingTop: 36, paddingHorizontal: layout.baseMarginFromEdges },
  text: { fontSize: 16, lineHeight: 20 },
});
