import { useState } from 'react';
import { Animated, StyleSheet, Text, View } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';
import { useDebouncedCallback } from '@/core';
import { translate } from '@/locale';
import { colors, LinearGradient } from '@/ui';
import { PlayerButton } from './PlayerButton';
import { fade } from './useAutoHide';

interface Props {
  side: 'left' | 'right';
  isFullScreen: boolean;
  onJump: (seconds: number) => void;
}

const buttonJumpSeconds = 10;
const doubleTapJumpSeconds = 15;
/** In ms. */
const flashDuration = 500;

const sides = {
  left: { sign: '-', label: 'courses.player.back', image: 'rewindBack', alignItems: 'flex-end', gradientEnd: 'right' },
  right: {
    sign: '+',
    label: 'courses.player.forward',
    image: 'rewindForward',
    alignItems: 'flex-start',
    gradientEnd: 'left',
  },
} as const;

/** One half of the video, for jumping back or forward. A double tap jumps further than the button and shows a flash. */
export function JumpTapArea({ side, isFullScreen, onJump }: Props) {
  const { sign, label, image, alignItems, gradientEnd } = sides[side];
  const [flashOpacity] = useState(() => new Animated.Value(0));
  const [buttonOpacity] = useState(() => Animated.subtract(1, flashOpacity));
  const endFlash = useDebouncedCallback(() => fade(flashOpacity, 0), flashDuration);

  const doubleTap = Gesture.Tap()
    .numberOfTaps(2)
    .runOnJS(true)
    .onStart(() => {
      onJump(doubleTapJumpSeconds);
      endFlash.cancel();
      fade(flashOpacity, 1, endFlash.call);
    });

  return (
    <View style={[styles.half, { [side]: 0, alignItems }]}>
      <GestureDetector gesture={doubleTap} touchAction="pan-y">
        <View style={StyleSheet.absoluteFill} />
      </GestureDetector>
      <Animated.View aria-hidden style={[styles.flash, { opacity: flashOpacity }]}>
        <LinearGradient
          colors={['rgba(255, 255, 255, 0.6)', 'rgba(255, 255, 255, 0)']}
          to={gradientEnd}
          style={StyleSheet.absoluteFill}
        />
        <Text style={[styles.flashText, { textAlign: side, marginHorizontal: isFullScreen ? 80 : 16 }]}>
          {`${sign} ${doubleTapJumpSeconds} ${translate('courses.seconds')}`}
        </Text>
      </Animated.View>
      <Animated.View style={{ opacity: buttonOpacity, marginHorizontal: isFullScreen ? 72 : 56 }}>
        <PlayerButton
          image={isFullScreen ? image : `${image}Bold`}
          label={label}
          size={isFullScreen ? 50 : 40}
          onPress={() => onJump(buttonJumpSeconds)}
        />
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  half: { position: 'absolute', top: 0, bottom: 0, width: '50%', justifyContent: 'center' },
  flash: { ...StyleSheet.absoluteFill, justifyContent: 'center', pointerEvents: 'none' },
  flashText: { color: colors.black, fontSize: 14, fontWeight: '600' },
});
