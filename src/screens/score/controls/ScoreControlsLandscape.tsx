import { StyleSheet } from 'react-native';
import Animated, { FadeIn, FadeOut, type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useCurrentScore } from '@/modules/score/scoreStoreChunk';
import { useScoreExperiment } from '../useScoreExperiment';
import { FloatingPlayerView } from './FloatingPlayerView';
import { PianoKeyboard } from './PianoKeyboard';

interface Props {
  /** Height of the details in px before a drag. If they are dragged higher, the controls don't follow. */
  defaultHeight: number;
  visibleHeight: SharedValue<number>;
  /** Distance in px by which the browser has scrolled the details up. The controls move along to stay visible. */
  scrollOffset: SharedValue<number>;
  /** Space in px below the controls if no details are shown. */
  bottom: number;
}

const fadeDuration = 250;

/** The playback bar and the piano keys, in any orientation. They move with the upper edge of the details. */
export function ScoreControlsLandscape({ defaultHeight, visibleHeight, scrollOffset, bottom }: Props) {
  const { place } = useScoreExperiment().keyboard;
  const isPdf = useCurrentScore()?.isPdf;
  const hasKeyboard = !isPdf && (place === 'landscape' || place === 'onTopOfSheet');
  const minBottom = hasKeyboard ? 0 : bottom;
  const positionStyle = useAnimatedStyle(() => ({
    bottom: Math.min(Math.max(visibleHeight.value, minBottom), defaultHeight) + scrollOffset.value,
  }));
  return (
    <Animated.View
      // Set this as a prop: an animated view ignores it as a style, and would block the taps that turn pages.
      pointerEvents="box-none"
      entering={FadeIn.duration(fadeDuration)}
      exiting={FadeOut.duration(fadeDuration)}
      style={[styles.holder, positionStyle]}
    >
      <FloatingPlayerView />
      {hasKeyboard && <PianoKeyboard place={place} />}
    </Animated.View>
  );
}

const styles = StyleSheet.create({ holder: { position: 'absolute', left: 0, right: 0 } });
