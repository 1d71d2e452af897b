import { useEffect, useRef } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { rzn } from '@/modules/score/rzn';
import { useValues } from '@/store';
import { AppIcon, brandColors } from '@/ui';
import { type Direction, useHandle } from './useHandle';

const { getDuration, getPlaybackPosition, getSelectedRange } = autogradeStoreChunk.props;

const handleWidth = 16;
/** Between the left edges of the two handles. */
const leastDistance = 20;
/** In seconds: just across a bar line. */
const nudge = 0.1;

/** Two handles around the bars to practise. The engine snaps what they ask for to whole bars, and they follow it. */
export function AutogradeTimelineCrop({ barWidth }: { barWidth: number }) {
  const [position, duration, range] = useValues([getPlaybackPosition, getDuration, getSelectedRange]);
  const width = barWidth + 4;
  const left = useSharedValue(-leastDistance);
  const right = useSharedValue(width);

  // Also when the handles come back after a take, and when the display is turned.
  useEffect(() => {
    if (!range || !duration) return right.set(width);
    left.set((range.startSec / duration) * width);
    right.set((range.endSec / duration) * width);
  }, [range, duration, width, left, right]);

  const toSeconds = (x: number) => ((x + handleWidth) / width) * duration;
  function select(isPositionOutside: boolean, startSec: number, endSec: number) {
    if (isPositionOutside) void rzn.sdk.setCurrentSecond(toSeconds(left.get()));
    void rzn.sdk.setRangeSelectionFromSec(startSec, endSec);
  }

  const lastStep = useRef({ name: '', bars: 0 });
  /** A key moves an end by a bar, however wide that is: it aims at the middle of the next one, as bars differ. */
  function step(side: 'start' | 'end', direction: Direction) {
    if (!range) return;
    const bar = (range.endSec - range.startSec) / (Math.abs(range.endIndex - range.startIndex) + 1);
    // A very long bar may hold the end where it was: then the next press reaches further.
    const name = [side, range.startSec, range.endSec].join();
    const bars = name === lastStep.current.name ? lastStep.current.bars + 1 : 1.5;
    lastStep.current = { name: direction === (side === 'start' ? 1 : -1) ? name : '', bars };
    let [from, to] = [range.startSec + nudge, range.endSec - nudge];
    if (side === 'start') from = direction < 0 ? range.startSec - nudge : Math.min(to, range.startSec + bars * bar);
    else to = direction > 0 ? range.endSec + nudge : Math.max(from, range.endSec - bars * bar);
    void rzn.sdk.setRangeSelectionFromSec(Math.max(0, from), to);
  }

  const start = useHandle({
    x: left,
    onStep: (direction) => step('start', direction),
    getBounds: () => [-leastDistance, right.get() - leastDistance],
    onRelease: () =>
      select(position / duration < left.get() / width, toSeconds(left.get()), range?.endSec ?? toSeconds(right.get())),
  });
  const end = useHandle({
    x: right,
    onStep: (direction) => step('end', direction),
    getBounds: () => [left.get() + leastDistance, width],
    onRelease: () =>
      select(
        position / duration > right.get() / width,
        (range?.startSec ?? toSeconds(left.get())) + nudge,
        toSeconds(right.get()),
      ),
  });
  const frame = useAnimatedStyle(() => ({ left: left.get() + 6, width: right.get() - left.get() - 4 }));

  const describe = (label: string, seconds: number) => ({
    'aria-label': label,
    'aria-valuenow': Math.round(seconds),
    'aria-valuemax': Math.ceil(duration),
  });
  return (
    <>
      <Animated.View pointerEvents="none" style={[styles.frame, frame]} />
      <Animated.View
        {...start.props}
        {...describe('Start of the range', range?.startSec ?? 0)}
        style={[styles.handle, styles.start, start.position]}
      >
        <AppIcon icon="autogradeCropHandle" brandTint="contentOnColor" style={styles.grip} />
      </Animated.View>
      <Animated.View
        {...end.props}
        {...describe('End of the range', range?.endSec ?? duration)}
        style={[styles.handle, styles.end, end.position]}
      >
        <AppIcon icon="autogradeCropHandle" brandTint="contentOnColor" style={[styles.grip, styles.turned]} />
      </Animated.View>
    </>
  );
}

const styles = StyleSheet.create({
  frame: { position: 'absolute', height: 44, borderWidth: 1, borderColor: brandColors.contentPrimary },
  handle: {
    position: 'absolute',
    alignItems: 'center',
    justifyContent: 'center',
    width: handleWidth,
    height: 44,
    backgroundColor: brandColors.contentPrimary,
  },
  start: { borderTopLeftRadius: 2, borderBottomLeftRadius: 2 },
  end: { borderTopRightRadius: 2, borderBottomRightRadius: 2 },
  grip: { width: 4, height: 16, pointerEvents: 'none' },
  turned: { transform: [{ rotate: '180deg' }] },
});
