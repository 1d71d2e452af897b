/** Interface to the score engine. `rzn.sdk` has its operations, `rzn.events` its events, and `RZNView` its view. */

import type { ComponentProps } from 'react';
import { Animated, StyleSheet } from 'react-native';
import { type EngineEvents, RazonaView, RznModule, type ScoreMeta } from '@platform';

if (!RznModule) {
  throw new Error(
    'Could not find RznModule native module. Is it linked into this build? Build the app anew after linking it.',
  );
}

const { printFile, ...operations } = RznModule;

const sdk = {
  ...operations,
  print: printFile,
  setCurrentSecond: (second: number, first = true, last = true) => operations.setCurrentSecond(second, first, last),
  smartScrollLoadChords: (chords: unknown, flag = true) => operations.smartScrollLoadChords(chords, flag),
  smartScrollStart: (text = '', flag = false) => operations.smartScrollStart(text, flag),
};

type Payload<Name extends string> = Name extends keyof EngineEvents ? EngineEvents[Name] : unknown;

/** Creates a function that adds a listener for an event, and returns a cleanup function. */
const createAddListener =
  <Name extends string>(name: Name) =>
  (listener: (payload: Payload<Name>) => void) => {
    const subscription = RznModule.addListener(name, listener);
    return () => subscription.remove();
  };

const events = {
  addMetaReadListener: createAddListener('EventOnMetaRead'),
  addNotesInfoChangedListener: createAddListener('EventOnPlayingNotesInfo'),
  addPlaybackPositionChangedListener: createAddListener('EventOnPlaybackPositionChanged'),
  addPlaybackStatusChangedListener: createAddListener('EventOnPlaybackStatusChanged'),
  addOnPlaybackSecondResponseListener: createAddListener('EventOnPlaybackSecondResponse'),
  addLogRzn: createAddListener('EventOnLogRzn'),
  addPlayInstrumentsChangedListener: createAddListener('EventOnPlayInstrumentsChanged'),
  addOnSmartScrollChordsChangedListener: createAddListener('EventOnSmartScrollChordsChanged'),
  addOnSmartScrollSoundcheckResultListener: createAddListener('EventOnSmartScrollSoundcheckResult'),
  addOnSmartScrollMistakeListener: createAddListener('EventOnSmartScrollMistake'),
  addOnSmartScrollRecordingDoneListener: createAddListener('EventOnSmartScrollRecordingDone'),
};

export const rzn = { sdk, events };

const AnimatedView = Animated.createAnimatedComponent(RazonaView);

/** Fills its parent unless it gets a `style`. Its props can be animated values. */
export const RZNView = ({ style = StyleSheet.absoluteFill, ...props }: ComponentProps<typeof AnimatedView>) => (
  <AnimatedView {...props} style={style} />
);

/**
 * Values that the engine takes and reports. The app doesn't use `fitMode`, `scrollMode`, `metronomeMode`, `notation`
 * and `themeMode`, so changing them here has no effect.
 */
export const fitMode = { device: 0, original: 1 } as const;
export const scrollMode = { horizontal: 0, vertical: 1, page: 2 } as const;
export { playback as playbackStatus } from './scoreSettings';
export const metaStatus = { error: -1, success: 0 } as const;
export const soundFont = { midi: 0, mdl: 1, tabWithEffect: 2 } as const;
export const metronomeMode = { low: 0, high: 1 } as const;
export const notation = { standard: 0, tabulature: 1, combine: 2 } as const;
export const themeMode = { day: 'day', night: 'night' } as const;
export const zeqMode = { ZeqMidiPlayback: 0, ZeqAssess: 1 } as const;

/** In semitones. `getTransposedKeys` in the engine covers the same range. */
export const transposeLimit = { minValue: -12, maxValue: 12 } as const;
/** In semitones. Not used. */
export const pitchLimit = { minValue: -6, maxValue: 6 } as const;
/** 1 is the written tempo. Not used. */
export const playbackSpeedLimit = { minValue: 0.1, maxValue: 10 } as const;

/** Metadata that the engine has read from a score's file. */
export interface RazonaMetaData extends Partial<ScoreMeta> {
  previewImageUrl?: string | null;
  idAnalytics?: string;
}
