import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { formatSecondsAsMinutesAndSeconds } from '@/core';
import { translate } from '@/locale';
import { autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { rzn } from '@/modules/score/rzn';
import { useValues } from '@/store';
import { AppIcon, brandColors } from '@/ui';
import { useDragHandle } from './useDragHandle';
import { secondsPastBarLine, useResizeRangeByBar } from './useResizeRangeByBar';

const { getDuration, getPlaybackPosition, getSelectedRange } = autogradeStoreChunk.props;

const handleWidth = 16;
/** Distance in px between the left handle and the start of the range, which leaves room for the thumb. */
const outside = 20;
/** Minimum difference in px between the positions of the two handles. */
const leastDistance = 4;

/** Two handles that select the bars to practice. The engine snaps the range to whole bars, and the handles follow. */
export function AutogradeTimelineCrop({ barWidth }: { barWidth: number }) {
  const [position, duration, range] = useValues([getPlaybackPosition, getDuration, getSelectedRange]);
  const width = barWidth + 4;
  const leftHandleX = useSharedValue(0);
  const rightHandleX = useSharedValue(width);

  // Moves the handles to the selected range: when it changes, after a take, and when the display rotates.
  useEffect(() => {
    if (!range || !duration) return rightHandleX.set(width);
    leftHandleX.set((range.startSec / duration) * width);
    rightHandleX.set((range.endSec / duration) * width);
  }, [range, duration, width, leftHandleX, rightHandleX]);

  const getStart = () => (leftHandleX.get() / width) * duration;
  const getEnd = () => ((rightHandleX.get() + handleWidth) / width) * duration;
  function select(isPositionOutside: boolean, startSec: number, endSec: number) {
    if (isPositionOutside) void rzn.sdk.setCurrentSecond(getStart());
    void rzn.sdk.setRangeSelectionFromSec(startSec, endSec);
  }

  const step = useResizeRangeByBar(range);
  const start = useDragHandle({
    x: leftHandleX,
    onStep: (direction) => step('start', direction),
    getBounds: () => [0, rightHandleX.get() - leastDistance],
    onRelease: () => select(position < getStart(), getStart() + secondsPastBarLine, range?.endSec ?? getEnd()),
  });
  const end = useDragHandle({
    x: rightHandleX,
    onStep: (direction) => step('end', direction),
    getBounds: () => [leftHandleX.get() + leastDistance, width],
    onRelease: () =>
      select(
        position / duration > rightHandleX.get() / width,
        (range?.startSec ?? getStart()) + secondsPastBarLine,
        getEnd(),
      ),
  });
  const frame = useAnimatedStyle(() => ({
    left: leftHandleX.get() - outside + 6,
    width: rightHandleX.get() - leftHandleX.get() + outside - 4,
  }));

  const describe = (label: string, seconds: number) => ({
    'aria-label': label,
    'aria-valuenow': Math.round(seconds),
    'aria-valuemax': Math.ceil(duration),
    'aria-valuetext': formatSecondsAsMinutesAndSeconds(seconds),
  });
  return (
    <>
      <Animated.View pointerEvents="none" style={[styles.frame, frame]} />
      <Animated.View
        {...start.props}
        {...describe(translate('practice.range_start'), range?.startSec ?? 0)}
        style={[styles.handle, styles.start, start.style]}
      >
        <AppIcon icon="autogradeCropHandle" brandTint="contentOnColor" style={styles.grip} />
      </Animated.View>
      <Animated.View
        {...end.props}
        {...describe(translate('practice.range_end'), range?.endSec ?? duration)}
        style={[styles.handle, styles.end, end.style]}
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
  start: { left: -outside, borderTopLeftRadius: 2, borderBottomLeftRadius: 2 },
  end: { borderTopRightRadius: 2, borderBottomRightRadius: 2 },
  grip: { width: 4, height: 16, pointerEvents: 'none' },
  turned: { transform: [{ rotate: '180deg' }] },
});
