import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { SliderInput } from '@platform';
import { formatSecondsAsMinutesAndSeconds } from '@/core';
import { translate } from '@/locale';
import { AutogradeState, autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { rzn } from '@/modules/score/rzn';
import { getStoreValue, useValues } from '@/store';
import { AppIcon, brandColors } from '@/ui';
import { useDragHandle } from './useDragHandle';

const { getDuration, getPlaybackPosition, getSelectedRange, getState } = autogradeStoreChunk.props;

const handleWidth = 16;
/** Distance in px between the left handle and the start of the range, which leaves room for the thumb. */
const thumbGap = 20;
/** Minimum difference in px between the positions of the two handles. */
const minHandleDistance = 4;
/** Distance in px from which a movement of a handle counts as a drag. */
const minDragDistance = 4;
/** Offset in seconds that is just enough to get past a bar line. */
const secondsPastBarLine = 0.1;

/** Two handles that select the bars to practice. The engine snaps the range to whole bars, and the handles follow. */
export function AutogradeTimelineCrop({ timelineWidth }: { timelineWidth: number }) {
  const [position, duration, range] = useValues([getPlaybackPosition, getDuration, getSelectedRange]);
  const maxHandleX = timelineWidth + 4;
  const leftHandleX = useSharedValue(0);
  const rightHandleX = useSharedValue(maxHandleX);

  // Moves the handles to the selected range: when it changes, after a take, and when the display rotates.
  useEffect(() => {
    if (!range || !duration) return rightHandleX.set(maxHandleX);
    leftHandleX.set((range.startSec / duration) * maxHandleX);
    rightHandleX.set((range.endSec / duration) * maxHandleX);
  }, [range, duration, maxHandleX, leftHandleX, rightHandleX]);

  /** Returns the time that a handle selects. A tap, which hardly moves the handle, doesn't change `selectedSec`. */
  function getHandleTime(handleX: number, selectedSec = NaN) {
    const isTap = Math.abs(handleX - (selectedSec / duration) * maxHandleX) < minDragDistance;
    return isTap ? selectedSec : (handleX / maxHandleX) * duration;
  }
  const getStartSec = () => getHandleTime(leftHandleX.get(), range?.startSec);
  const getEndSec = () => getHandleTime(rightHandleX.get(), range?.endSec);
  function selectRange(isPositionOutside: boolean, startSec: number, endSec: number) {
    // The handles disappear when a take begins. This releases a dragged handle, which must not move the take.
    if (getStoreValue(getState) === AutogradeState.Recording) return;
    if (isPositionOutside) void rzn.sdk.setCurrentSecond(getStartSec());
    void rzn.sdk.setRangeSelectionFromSec(startSec, endSec);
  }

  const startHandle = useDragHandle({
    x: leftHandleX,
    getBounds: () => [0, rightHandleX.get() - minHandleDistance],
    onRelease: () =>
      selectRange(position < getStartSec(), getStartSec() + secondsPastBarLine, range?.endSec ?? getEndSec()),
  });
  const endHandle = useDragHandle({
    x: rightHandleX,
    getBounds: () => [leftHandleX.get() + minHandleDistance, maxHandleX],
    onRelease: () =>
      selectRange(
        position / duration > rightHandleX.get() / maxHandleX,
        (range?.startSec ?? getStartSec()) + secondsPastBarLine,
        getEndSec(),
      ),
  });
  const frameStyle = useAnimatedStyle(() => ({
    left: leftHandleX.get() - thumbGap + 6,
    width: rightHandleX.get() - leftHandleX.get() + thumbGap - 4,
  }));

  function handleInput(side: 'start' | 'end', oldSec: number, newSec: number) {
    if (!range) return;
    // Arrow keys and TalkBack move the slider by up to 5 %, which can be less than a bar.
    if (Math.abs(newSec - oldSec) < duration * 0.06)
      return void rzn.sdk.resizeRangeByBar(side, newSec > oldSec ? 1 : -1);
    const [start, end] = [range.startSec + secondsPastBarLine, range.endSec - secondsPastBarLine];
    if (side === 'start') void rzn.sdk.setRangeSelectionFromSec(Math.min(newSec + secondsPastBarLine, end), end);
    else void rzn.sdk.setRangeSelectionFromSec(start, Math.max(newSec, start));
  }
  const renderInput = (side: 'start' | 'end', seconds: number) => (
    <SliderInput
      aria-label={translate(`practice.range_${side}`)}
      aria-valuetext={formatSecondsAsMinutesAndSeconds(seconds)}
      value={seconds}
      minimumValue={0}
      maximumValue={duration}
      step={0.1}
      onValueChange={(newSeconds) => handleInput(side, seconds, newSeconds)}
    />
  );
  return (
    <>
      <Animated.View pointerEvents="none" style={[styles.frame, frameStyle]} />
      <Animated.View {...startHandle.props} style={[styles.handle, styles.start, startHandle.style]}>
        <AppIcon icon="autogradeCropHandle" brandTint="contentOnColor" style={styles.grip} />
        {renderInput('start', range?.startSec ?? 0)}
      </Animated.View>
      <Animated.View {...endHandle.props} style={[styles.handle, styles.end, endHandle.style]}>
        <AppIcon icon="autogradeCropHandle" brandTint="contentOnColor" style={[styles.grip, styles.rotated]} />
        {renderInput('end', range?.endSec ?? duration)}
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
  start: { left: -thumbGap, borderTopLeftRadius: 2, borderBottomLeftRadius: 2 },
  end: { borderTopRightRadius: 2, borderBottomRightRadius: 2 },
  grip: { width: 4, height: 16, pointerEvents: 'none' },
  rotated: { transform: [{ rotate: '180deg' }] },
});
