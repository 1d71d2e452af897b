/*
 * Shows a translated text with the heading role, so that screen readers announce it as a heading,
 * not as plain text.
 */
import { StyleSheet } from 'react-native';
import type { TranslationKey } from '@/locale';
import { AppText, layoutHelpers } from '@/ui';

export const Heading = ({ text }: { text: TranslationKey }) => (
  <AppText role="heading" localized={text} oldColor="text900" style={styles.heading} />
);

const styles = StyleSheet.create({
  heading: { fontSize: layoutHelpers.getResponsiveSizeExtended(20), fontWeight: '600' },
});
