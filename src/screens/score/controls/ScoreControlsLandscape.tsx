import { StyleSheet } from 'react-native';
import Animated, { FadeIn, FadeOut, type SharedValue, useAnimatedStyle } from 'react-native-reanimated';
import { useCurrentScore } from '@/modules/score/scoreStoreChunk';
import { useScoreExperiment } from '../useScoreExperiment';
import { FloatingPlayerView } from './FloatingPlayerView';
import { PianoKeyboard } from './PianoKeyboard';

interface Props {
  /** Of the details: when they are dragged higher, the controls don't follow them. */
  defaultHeight: number;
  visibleHeight: SharedValue<number>;
  /** Scrolled up, the details leave the controls in reach. */
  scrolledBy: SharedValue<number>;
  /** The space below the controls when there are no details. */
  bottom: number;
}

const fadeTime = 250;

/** The controls ride on the upper edge of the details. */
export function ScoreControlsLandscape({ defaultHeight, visibleHeight, scrolledBy, bottom }: Props) {
  const { place } = useScoreExperiment().keyboard;
  const isPdf = useCurrentScore()?.isPdf;
  const hasKeyboard = !isPdf && (place === 'landscape' || place === 'onTopOfSheet');
  const lowest = hasKeyboard ? 0 : bottom;
  const position = useAnimatedStyle(() => ({
    bottom: Math.min(Math.max(visibleHeight.value, lowest), defaultHeight) + scrolledBy.value,
  }));
  return (
    <Animated.View
      // An animated view doesn't know it as a style, and would take the taps that turn pages.
      pointerEvents="box-none"
      entering={FadeIn.duration(fadeTime)}
      exiting={FadeOut.duration(fadeTime)}
      style={[styles.holder, position]}
    >
      <FloatingPlayerView />
      {hasKeyboard && <PianoKeyboard place={place} />}
    </Animated.View>
  );
}

const styles = StyleSheet.create({ holder: { position: 'absolute', left: 0, right: 0 } });
