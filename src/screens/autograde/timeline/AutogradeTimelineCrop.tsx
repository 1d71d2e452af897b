import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { formatSecondsAsMinutesAndSeconds } from '@/core';
import { translate } from '@/locale';
import { autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { rzn } from '@/modules/score/rzn';
import { useValues } from '@/store';
import { AppIcon, brandColors } from '@/ui';
import { nudge, useBarSteps } from './useBarSteps';
import { useHandle } from './useHandle';

const { getDuration, getPlaybackPosition, getSelectedRange } = autogradeStoreChunk.props;

const handleWidth = 16;
/** Between the left edges of the two handles. */
const leastDistance = 20;

/** Two handles around the bars to practise. The engine snaps what they ask for to whole bars, and they follow it. */
export function AutogradeTimelineCrop({ barWidth }: { barWidth: number }) {
  const [position, duration, range] = useValues([getPlaybackPosition, getDuration, getSelectedRange]);
  const width = barWidth + 4;
  const leftHandleX = useSharedValue(-leastDistance);
  const rightHandleX = useSharedValue(width);

  // Also when the handles come back after a take, and when the display is turned.
  useEffect(() => {
    if (!range || !duration) return rightHandleX.set(width);
    leftHandleX.set((range.startSec / duration) * width);
    rightHandleX.set((range.endSec / duration) * width);
  }, [range, duration, width, leftHandleX, rightHandleX]);

  const toSeconds = (x: number) => ((x + handleWidth) / width) * duration;
  function select(isPositionOutside: boolean, startSec: number, endSec: number) {
    if (isPositionOutside) void rzn.sdk.setCurrentSecond(toSeconds(leftHandleX.get()));
    void rzn.sdk.setRangeSelectionFromSec(startSec, endSec);
  }

  const step = useBarSteps(range);
  const start = useHandle({
    x: leftHandleX,
    onStep: (direction) => step('start', direction),
    getBounds: () => [-leastDistance, rightHandleX.get() - leastDistance],
    onRelease: () =>
      select(
        position / duration < leftHandleX.get() / width,
        toSeconds(leftHandleX.get()),
        range?.endSec ?? toSeconds(rightHandleX.get()),
      ),
  });
  const end = useHandle({
    x: rightHandleX,
    onStep: (direction) => step('end', direction),
    getBounds: () => [leftHandleX.get() + leastDistance, width],
    onRelease: () =>
      select(
        position / duration > rightHandleX.get() / width,
        (range?.startSec ?? toSeconds(leftHandleX.get())) + nudge,
        toSeconds(rightHandleX.get()),
      ),
  });
  const frame = useAnimatedStyle(() => ({
    left: leftHandleX.get() + 6,
    width: rightHandleX.get() - leftHandleX.get() - 4,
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
  start: { borderTopLeftRadius: 2, borderBottomLeftRadius: 2 },
  end: { borderTopRightRadius: 2, borderBottomRightRadius: 2 },
  grip: { width: 4, height: 16, pointerEvents: 'none' },
  turned: { transform: [{ rotate: '180deg' }] },
});
