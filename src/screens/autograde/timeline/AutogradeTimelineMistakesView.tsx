/*
 * Draws the colored segments computed by getTimelineSegments over the bar. It is memoized on its
 * width and reads the rest from the store, so the timeline's frequent renders for new positions
 * don't recompute the segments.
 */
import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { AutogradeState, autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { useValues } from '@/store';
import { brandColors } from '@/ui';
import { getTimelineSegments } from './timelineSegments';

const { getDetailedResults, getDuration, getState } = autogradeStoreChunk.props;

/** Covers the timeline with the mistakes of a take while the user reviews it. */
export const AutogradeTimelineMistakesView = memo(function AutogradeTimelineMistakesView({
  maxWidth,
}: {
  maxWidth: number;
}) {
  const [results, duration, state] = useValues([getDetailedResults, getDuration, getState]);
  // The segment scale is width divided by duration, so neither may be 0.
  if (!results || !maxWidth || !duration || state !== AutogradeState.Reviewing) return null;
  return (
    <View testID="practice-mistakes" style={styles.strip}>
      {getTimelineSegments(results, duration, maxWidth).map(({ left, width, color }) => (
        <View key={left} style={[styles.segment, { left: left + 1, width: width - 2, backgroundColor: color }]} />
      ))}
    </View>
  );
});

/**
 * Segments are drawn 1 px short at both ends, so 10–20 covers 11–19 and the strip's background
 * shows as a 2 px line between neighbors.
 */
const styles = StyleSheet.create({
  strip: { ...StyleSheet.absoluteFill, backgroundColor: brandColors.contentOnColor },
  segment: { position: 'absolute', top: 0, bottom: 0, borderRadius: 4 },
});
