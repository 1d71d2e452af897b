/*
 * Ties a draggable thumb to the engine's playback position in both directions. Position reports
 * from the store move the thumb, and a tap or a released drag sends the thumb's place back as a
 * seek. A ref suspends the first direction during a drag and shortly after its seek, so that late
 * reports don't pull the thumb away. During a recording the bar only displays progress, and
 * outside of it the crop handles appear if range selection is enabled.
 */
import { useEffect, useRef, useState } from 'react';
import { type GestureResponderEvent, StyleSheet, View } from 'react-native';
import Animated, { useAnimatedStyle, useSharedValue } from 'react-native-reanimated';
import { SliderInput } from '@platform';
import { formatSecondsAsMinutesAndSeconds as format, useDebouncedCallback } from '@/core';
import { translate } from '@/locale';
import { AutogradeState, autogradeStoreChunk } from '@/modules/autograde/autogradeStoreChunk';
import { rzn } from '@/modules/score/rzn';
import { useValues } from '@/store';
import { AppText, brandColors } from '@/ui';
import { AutogradeTimelineCrop } from './AutogradeTimelineCrop';
import { AutogradeTimelineMistakesView } from './AutogradeTimelineMistakesView';
import { clamp, useDragHandle } from './useDragHandle';

const { getDuration, getIsRangeSelectionEnabled, getPlaybackPosition, getState } = autogradeStoreChunk.props;

/**
 * Used for the thumb's style and for the offset of a tap, so the two stay in step.
 */
const thumbSize = 20;
/** Time in ms after a seek during which the engine may still report the old position. */
const settleTime = 500;

/** Shows the playback position. A tap or a drag changes it. */
export function AutogradeTimeline() {
  const [state, position, duration, isCropped] = useValues([
    getState,
    getPlaybackPosition,
    getDuration,
    getIsRangeSelectionEnabled,
  ]);
  const isRecording = state === AutogradeState.Recording;
  /** Width of the timeline in px. */
  const [maxTranslateX, setMaxTranslateX] = useState(0);
  // A shared value, so a drag updates the thumb and the fill without rendering this component.
  const thumbX = useSharedValue(0);
  // While this is true, the effect below ignores reported positions. It is a ref because changing
  // it needs no render.
  const isScrubbing = useRef(false);
  const endScrubbing = useDebouncedCallback(() => void (isScrubbing.current = false), settleTime);

  useEffect(() => {
    // At 30 s of 120 s on a bar of 400 px, the thumb goes to 100. Before a duration is known, 0 /
    // 0 gives NaN, which becomes 0.
    if (!isScrubbing.current) thumbX.set(clamp((position / duration) * maxTranslateX || 0, 0, maxTranslateX));
  }, [position, duration, maxTranslateX, thumbX]);

  // Reads the target from the thumb, so callers must set `thumbX` first.
  function seekToThumb() {
    // The finger may have touched the timeline before the take began.
    if (isRecording) return endScrubbing.call();
    // The reverse of the effect's formula: 100 of 400 px in 120 s seeks to 30 s. The check avoids
    // dividing by a width of 0. Scrubbing ends through `finally`, so a failed seek also hands the
    // thumb back to the reported position.
    if (maxTranslateX)
      void rzn.sdk.setCurrentSecond((thumbX.get() / maxTranslateX) * duration).finally(endScrubbing.call);
  }
  function handleTap({ nativeEvent }: GestureResponderEvent) {
    // A tap at 210 px puts the thumb at 200. Near the left end the clamp keeps it from going below
    // 0.
    thumbX.set(clamp(nativeEvent.locationX - thumbSize / 2, 0, maxTranslateX));
    seekToThumb();
  }
  const thumb = useDragHandle({
    x: thumbX,
    // Evaluated on each move, so a new width applies even in the middle of a drag.
    getBounds: () => [0, maxTranslateX],
    isDisabled: isRecording,
    onGrab() {
      // A previous seek may still have its delayed reset pending. Without this, that reset could
      // clear the flag during the new drag, and a position report would move the thumb from under
      // the finger.
      endScrubbing.cancel();
      isScrubbing.current = true;
    },
    onRelease: seekToThumb,
  });
  const fillStyle = useAnimatedStyle(() => ({ width: thumbX.get() }));

  // Built from the reported position, not from the thumb, so the text doesn't follow a drag until
  // the seek takes effect.
  const timeText = `${format(position)} / ${format(duration)}`;
  return (
    <View style={styles.row} onLayout={({ nativeEvent }) => setMaxTranslateX(nativeEvent.layout.width)}>
      {(!isCropped || isRecording) && (
        <View style={styles.label}>
          {isRecording && <View style={styles.dot} />}
          <AppText font="f13w400vf" rawText={timeText} />
        </View>
      )}
      <View style={styles.bar}>
        <Animated.View style={[styles.fill, isRecording && styles.recorded, fillStyle]} />
        <AutogradeTimelineMistakesView maxWidth={maxTranslateX} />
      </View>
      <View
        testID="practice-timeline"
        style={styles.tapArea}
        onStartShouldSetResponder={() => !isRecording}
        onResponderRelease={handleTap}
      />
      <Animated.View {...thumb.props} style={[styles.thumbArea, thumb.style]}>
        <View style={styles.thumb} />
        <SliderInput
          aria-label={translate('practice.position')}
          aria-valuetext={timeText}
          value={position}
          minimumValue={0}
          maximumValue={duration}
          step={Math.ceil(duration / 10)}
          onValueChange={(seconds) => !isRecording && void rzn.sdk.setCurrentSecond(seconds)}
        />
      </Animated.View>
      {isCropped && !isRecording && maxTranslateX > 0 && <AutogradeTimelineCrop timelineWidth={maxTranslateX} />}
    </View>
  );
}

/**
 * The padding of 5 enlarges the thumb's touch area from 20 to 30 px. The area is rendered after
 * `tapArea`, so it lies on top and receives touches on the thumb.
 */
const styles = StyleSheet.create({
  row: { flex: 1, justifyContent: 'center', height: 20, marginHorizontal: 32, userSelect: 'none' },
  label: { position: 'absolute', bottom: 24, flexDirection: 'row', alignItems: 'center', gap: 6 },
  dot: { width: 4, height: 4, borderRadius: 2, backgroundColor: brandColors.autogradeRecording },
  bar: { height: 6, borderRadius: 4, backgroundColor: brandColors.backgroundInactive },
  fill: { height: 6, borderTopLeftRadius: 4, borderBottomLeftRadius: 4, backgroundColor: brandColors.autogradeAccent },
  recorded: { backgroundColor: brandColors.contentPrimary },
  tapArea: { position: 'absolute', top: -3, bottom: -3, left: 0, right: 0 },
  thumbArea: { position: 'absolute', top: -5, left: -9, padding: 5 },
  thumb: {
    width: thumbSize,
    height: thumbSize,
    borderRadius: thumbSize / 2,
    backgroundColor: brandColors.autogradeAccent,
  },
});
