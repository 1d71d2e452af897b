/*
 * Draws a full piano keyboard and lights the keys of the notes that are sounding. A listener on
 * the score player turns each change of notes into a list of pitches, and each key is lit if its
 * pitch is in that list. Sizes follow from the measured width of the strip, so the keys are laid
 * out properly only after the first layout pass. White keys sit in a row, and black keys are
 * placed over them by index.
 */
import { memo, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useIsLandscape } from '@/core';
import { rzn } from '@/modules/score/rzn';
import { colors, useAppSafeArea } from '@/ui';
import { blackKeysPitches, getSoundingPitches, whiteKeysPitches } from './pianoKeys';

interface KeyProps {
  index: number;
  /** Width of the keyboard in px. All sizes are fractions of it. */
  keyboardWidth: number;
  isLit: boolean;
  isPortrait: boolean;
}

/**
 * The props are plain numbers and booleans, so `memo` skips the keys whose state didn't change,
 * although each event brings a new list of pitches.
 */
const PianoWhiteKey = memo(function PianoWhiteKey({ keyboardWidth, isLit, isPortrait }: KeyProps) {
  // In landscape, a key and its two margins take 0.01703 + 2 × 0.0011 = 0.01923 of the width, so
  // 52 keys fill it. The black keys use the same step, so change both together.
  const sizeStyle = isPortrait
    ? { width: 0.0193 * keyboardWidth, borderWidth: 0.0015 * keyboardWidth }
    : {
        width: 0.01703 * keyboardWidth,
        marginHorizontal: 0.0011 * keyboardWidth,
        borderWidth: isLit ? 0 : 0.0015 * keyboardWidth,
        borderRadius: 0.0028 * keyboardWidth,
      };
  return <View style={[styles.whiteKey, sizeStyle, isLit && styles.lit]} />;
});

/**
 * `index` is that of the white key on the left, which is why `blackKeysPitches` keeps a 0 where
 * there's no black key. Leaving those out would shift the keys that follow.
 */
const PianoBlackKey = memo(function PianoBlackKey({ index, keyboardWidth, isLit, isPortrait }: KeyProps) {
  const radius = (isPortrait ? 0.006 : 0.003) * keyboardWidth;
  // Centers the key on the gap between two white keys. In portrait at 400 px, key 0 starts at 5.1
  // px and is 5.2 px wide, so its middle is at 7.7 px, and the first white key ends at 7.72 px.
  const sizeStyle = {
    left: ((isPortrait ? 0.0193 : 0.01923) * index + 0.01275) * keyboardWidth,
    width: 0.013 * keyboardWidth,
    borderBottomLeftRadius: radius,
    borderBottomRightRadius: radius,
  };
  return <View style={[styles.blackKey, sizeStyle, isLit && styles.lit]} />;
});

interface Props {
  /** 'outOfSheet' is the bottom of the screen while the controls are hidden. The other two are below the controls. */
  place: 'outOfSheet' | 'onTopOfSheet' | 'landscape';
}

/**
 * A width of 400 px in portrait and one of 800 px in landscape both give 64 px. `useCoveredHeight`
 * relies on this too, so a new ratio also changes how much of the score counts as covered.
 */
export const getPianoHeight = (width: number, isPortrait: boolean) => width * (isPortrait ? 0.16 : 0.08);

/** Shows which keys to press while the score plays. */
export const PianoKeyboard = memo(function PianoKeyboard({ place }: Props) {
  const isPortrait = !useIsLandscape();
  const { left, right, bottom } = useAppSafeArea();
  const [width, setWidth] = useState(0);
  // In landscape, the insets at the sides are left free: 800 px with insets of 44 px gives keys
  // across 712 px.
  const keyboardWidth = isPortrait ? width : width - left - right;

  const [soundingPitches, setSoundingPitches] = useState<number[]>([]);
  // Whatever the listener call returns is handed to React as the effect's cleanup, so keep that
  // return value if you add braces here.
  useEffect(
    () => rzn.events.addNotesInfoChangedListener(({ notesInfo }) => setSoundingPitches(getSoundingPitches(notesInfo))),
    [],
  );

  const styleByPlace = {
    outOfSheet: [styles.floating, { bottom }],
    onTopOfSheet: { paddingBottom: 12 },
    landscape: { paddingBottom: bottom },
  };
  const sharedKeyProps = { keyboardWidth, isPortrait };
  return (
    <View
      testID="piano-keyboard"
      style={[styles.strip, styleByPlace[place]]}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
    >
      <View style={[styles.keys, { width: keyboardWidth, height: getPianoHeight(keyboardWidth, isPortrait) }]}>
        {whiteKeysPitches.map((pitch, index) => (
          <PianoWhiteKey key={pitch} index={index} isLit={soundingPitches.includes(pitch)} {...sharedKeyProps} />
        ))}
        {blackKeysPitches.map(
          (pitch, index) =>
            pitch > 0 && (
              <PianoBlackKey key={pitch} index={index} isLit={soundingPitches.includes(pitch)} {...sharedKeyProps} />
            ),
        )}
      </View>
    </View>
  );
});

/**
 * The strip takes no touches, so it only displays notes. `lit` has to come last in a key's style
 * list to override the black or white background.
 */
const styles = StyleSheet.create({
  strip: { alignItems: 'center', width: '100%', backgroundColor: colors.white, pointerEvents: 'none' },
  floating: { position: 'absolute' },
  keys: { flexDirection: 'row' },
  whiteKey: { height: '100%', borderColor: colors.black, backgroundColor: colors.white },
  blackKey: { position: 'absolute', top: 0, height: '50%', backgroundColor: colors.black },
  lit: { backgroundColor: colors.link },
});
