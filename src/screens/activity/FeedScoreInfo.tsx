/*
 * Renders a card for a score from its partial record, with a preview, a title, instruments and
 * counters. Fields may be missing, so each part has to cope with an undefined value. The same
 * counters are placed beside the preview on tablets and below it on phones.
 */
import { Image, type ImageSourcePropType, StyleSheet, Text, View } from 'react-native';
import { platform } from '@/core';
import { formatInstruments } from '@/records/scoreTitles';
import type { VLScore } from '@/records/VLScore';
import { colors, CommonTouchable, Icon, images } from '@/ui';

/** Formats a number of views, rounded down: 1,999 as "1K", 2,500,000 as "2M". */
export function formatHits(hits: number) {
  // Check millions first, since such numbers also pass the test for thousands. Rounding down keeps
  // the units apart: 999,999 gives "999K", where rounding to the nearest would give "1000K".
  if (hits >= 1e6) return `${Math.floor(hits / 1e6)}M`;
  return hits >= 1e3 ? `${Math.floor(hits / 1e3)}K` : String(hits);
}

const IconWithCount = ({ icon, count }: { icon: ImageSourcePropType; count: string | number }) => (
  <View style={styles.counter}>
    <Icon source={icon} />
    <Text style={styles.smallText}>{count}</Text>
  </View>
);

/** Card for a newly added score whose record has no id. */
export function FeedScoreInfo({ score, onPress }: { score: Partial<VLScore>; onPress: () => void }) {
  // The default of 0 lets tablets show a count even if the record has none.
  const { title, previewImageUrl, instruments, hits, commentsCount = 0 } = score;
  // Built once and placed in one of two spots below. Views are hidden at 0 on all devices, whereas
  // 0 comments are hidden only on phones. The border separates the counters from the row above, so
  // tablets don't need it.
  const counters = (
    <View style={[styles.counters, !platform.isTablet && styles.withTopBorder]}>
      {!!hits && <IconWithCount icon={images.eye} count={formatHits(hits)} />}
      {(platform.isTablet || !!commentsCount) && <IconWithCount icon={images.message} count={commentsCount} />}
    </View>
  );
  return (
    <CommonTouchable onPress={onPress} style={styles.card}>
      <View style={styles.row}>
        <View style={styles.preview}>
          {!!previewImageUrl && <Image source={{ uri: previewImageUrl }} style={styles.page} />}
        </View>
        <View style={styles.texts}>
          <Text style={styles.title}>{title}</Text>
          <Text style={styles.smallText}>{formatInstruments(instruments)}</Text>
          {platform.isTablet && counters}
        </View>
      </View>
      {!platform.isTablet && counters}
    </CommonTouchable>
  );
}

/**
 * `preview` is a window of 96 onto a page 216 high, and it hides the overflow. The card therefore
 * shows the upper part of the page at full width, not the whole page scaled down.
 */
const styles = StyleSheet.create({
  card: { gap: 8 },
  row: { flexDirection: 'row', gap: 12 },
  preview: { width: 144, height: 96, overflow: 'hidden', backgroundColor: colors.white100 },
  page: { width: 144, height: 216 },
  texts: { flex: 1, gap: 4 },
  title: { color: colors.link, fontSize: 16 },
  smallText: { color: colors.gray500, fontSize: 12, lineHeight: 16 },
  counters: { flexDirection: 'row', gap: 16 },
  withTopBorder: { paddingTop: 8, borderTopWidth: StyleSheet.hairlineWidth, borderColor: colors.separator },
  counter: { flexDirection: 'row', alignItems: 'center', gap: 4 },
});
