/*
 * Renders a section title as small gray uppercase text with the heading role. Memoized, so a list
 * that re-renders skips the header while its title stays the same.
 */
import { memo } from 'react';
import { StyleSheet } from 'react-native';
import { fontWeight500 } from '../layout/fontWeights';
import { AppText } from '../texts/AppText';
import { colors } from '../tokens/colors';

export const ListSectionHeader = memo(function ListSectionHeader({ title }: { title: string }) {
  return <AppText rawText={title} role="heading" textTransform="uppercase" style={styles.title} />;
});

const styles = StyleSheet.create({
  title: { ...fontWeight500, color: colors.gray500, fontSize: 12, lineHeight: 16, margin: 16 },
});
