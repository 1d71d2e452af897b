/*
 * Small building blocks for `SectionedScoreList`: the default header and empty text, section
 * headers and composition rows. They keep no state and get what they show from props, translations
 * and the shared layout.
 */
import { StyleSheet, Text, View } from 'react-native';
import { platform } from '@/core';
import { translate } from '@/locale';
import { colors, CommonTouchable, IconForwardElement, layout } from '@/ui';

/**
 * Used for the row's style and for the size reported to the recycling list, so both stay equal.
 * Two lines of a name take 40 of the 50.
 */
export const COMPOSITION_ROW_HEIGHT = 50;

export const ScoresListHeaderDefaultElement = () => <View style={styles.spacer} />;

export const EmptySearchFilterElement = () => (
  <View role="alert" style={styles.empty}>
    <Text style={styles.emptyText}>{translate('new_search.empty_condition.top_string')}</Text>
    <Text style={styles.emptyText}>{translate('new_search.empty_condition.bottom_string')}</Text>
  </View>
);

/**
 * A `count` of 0 is left out. `SectionedScoreList` writes the count into `title` instead, so its
 * empty sections do show 0.
 */
export const SectionHeader = ({ title, count }: { title: string; count?: number }) => (
  <View style={styles.section}>
    <Text role="heading" style={styles.title}>
      {title}
      {!!count && <Text style={styles.count}>{`\u00a0${count}`}</Text>}
    </Text>
  </View>
);

/**
 * The name can shrink, so a long one wraps or is cut off instead of pushing the arrow out of the
 * row.
 */
export const CompositionRow = ({ name, onPress }: { name: string; onPress: () => void }) => (
  <CommonTouchable onPress={onPress} style={styles.composition}>
    <Text numberOfLines={2} style={styles.name}>
      {name}
    </Text>
    <IconForwardElement tintColor={colors.text900} />
  </CommonTouchable>
);

const styles = StyleSheet.create({
  spacer: { height: platform.isTablet ? 40 : 12 },
  empty: { marginHorizontal: 'auto', maxWidth: layout.maxTabletWidth / 2, marginTop: 36, paddingHorizontal: 52 },
  emptyText: { marginVertical: 6, fontSize: 16, lineHeight: 21, textAlign: 'center', color: colors.deepBlue },
  section: {
    maxWidth: layout.maxTabletWidth,
    paddingTop: 20,
    paddingBottom: 10,
    paddingHorizontal: layout.baseMarginFromEdges,
    backgroundColor: colors.white,
  },
  title: { fontSize: 20, fontWeight: '600', color: colors.gray900 },
  count: { marginStart: 8, color: colors.grey400 },
  composition: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    height: COMPOSITION_ROW_HEIGHT,
    paddingHorizontal: 20,
  },
  name: { flexShrink: 1, fontSize: 14, lineHeight: 20, color: colors.text900 },
});
