/**
 * The engine's native module: operations that need no reference to a view, and events for any number of listeners.
 * Operations resolve without a value. Their results arrive as events of the module or of the view.
 */

import { createRecordedInterface } from '../deviceHooks';
import { startParameters } from '../startParameters';
import { whenIdle } from '../whenIdle';
import { loadAdditionalTextFonts } from './drawing/fonts';
import { engine } from './engine';
import { calibrateLatency, setAudioLatency } from './practice/calibration';
import { cancelTakeStart, isTakeStarting, recordTake } from './practice/take';
import { ScoreSession } from './scoreSession';
import type { TimelineNote } from './sound/timeline';

const getSession = () => ScoreSession.current;

/** The mode of `play` that records and grades the user. */
const ASSESS = 1;

const operations = {
  async play(mode: number, recordPath: string) {
    if (mode === ASSESS) return recordTake(recordPath);
    // The take will play in a moment. The app would mistake other playback for it, and show a recording.
    if (isTakeStarting()) return;
    await getSession()?.play();
  },
  async pause() {
    cancelTakeStart();
    getSession()?.pause();
  },
  async stop() {
    cancelTakeStart();
    getSession()?.stop();
  },
  rewind: async () => getSession()?.seek(0),
  /** The two flags have no effect. */
  setCurrentSecond: async (sec: number, _first: boolean, _second: boolean) => getSession()?.seek(sec),
  setPartVolume: async (partIndex: number, volume: number) => engine.sound?.player.setVolume(partIndex, volume),

  setNextPage: async () => getSession()?.turnPages(1),
  setPrevPage: async () => getSession()?.turnPages(-1),
  setNoteSize: async (size: number) => getSession()?.setNoteSize(size),
  setTranspose: async (semitones: number) => getSession()?.setTranspose(semitones),
  /** On iOS, `x` and `y` are physical pixels. They are converted to the px of the view. */
  async setCursorPosition(x: number, y: number) {
    const pixelRatio = startParameters.platform === 'ios' ? startParameters.pixelRatio : 1;
    await getSession()?.setCursorPosition(x / pixelRatio, y / pixelRatio);
  },
  async exportPdf(path: string) {
    if (!(await getSession()?.exportPdf(path))) throw new Error('There is no score to export.');
  },
  tryLoadingAdditionalFonts: loadAdditionalTextFonts,

  calibrateZeq: calibrateLatency,
  setZeqLatency: async (latency: number) => setAudioLatency(latency),
  hideZeqMistakes: async () => getSession()?.practice.showMistakes([]),
  setRangeSelectionFromSec: async (start: number, end: number) => getSession()?.practice.selectRange(start, end),
  resizeRangeByBar: async (side: 'start' | 'end', direction: 1 | -1) =>
    getSession()?.practice.resizeRangeByBar(side, direction),
};

/** Operations that only other engines support. Here they resolve without doing anything. */
const UNSUPPORTED_OPERATIONS = [
  'printFile',
  'setMargins',
  'printZeqResults',
  'setZeqOnsetTolerance',
  'displayFirstZeqMistake',
  'loadZeqSession',
  'setPlayableParts',
  'setVisibleParts',
  'setCurrentMeasure',
  'setCurrentPercent',
  'setLoopEdge',
  'setAudioTrackMuted',
  'setTrackVisible',
  'movePlaybackPositionToNextMeasure',
  'movePlaybackPositionToPrevMeasure',
  'movePlaybackPositionToNextBit',
  'movePlaybackPositionToPrevBit',
  'cancelLoad',
  'recenter',
  'moveCameraToDefaultZ',
  'playCurrentChord',
  'readMetaFromBinary',
  'smartScrollLoadChords',
  'smartScrollStart',
  'setScroll',
  'smartScrollStop',
  'smartScrollReset',
  'smartScrollSetCurrentChord',
  'smartScrollSetTranspose',
  'smartScrollSetSensitivity',
  'setActiveBackingTrack',
  'setBackingTrack',
] as const;
type UnsupportedOperations = Record<(typeof UNSUPPORTED_OPERATIONS)[number], (...values: unknown[]) => Promise<void>>;
const unsupportedOperations = Object.fromEntries(
  UNSUPPORTED_OPERATIONS.map((name) => [name, async () => {}]),
) as unknown as UnsupportedOperations;

export interface EngineEvents {
  EventOnPlaybackStatusChanged: { status: number };
  /** The position in the score, in seconds at speed 1. */
  EventOnPlaybackPositionChanged: { playbackSecond: number };
  /** Seven numbers for each sounding note except drums, in the order of `getNoteInfo`. */
  EventOnPlayingNotesInfo: { notesInfo: number[] };
}

const subscribeByEvent: {
  [Name in keyof EngineEvents]: (listener: (payload: EngineEvents[Name]) => void) => () => void;
} = {
  EventOnPlaybackStatusChanged: (listener) => engine.statusListeners.add((status) => listener({ status })),
  EventOnPlaybackPositionChanged: (listener) =>
    engine.positionListeners.add((playbackSecond) => listener({ playbackSecond })),
  EventOnPlayingNotesInfo: (listener) =>
    engine.noteListeners.add((notes) => listener({ notesInfo: notes.flatMap(getNoteInfo) })),
};

const getNoteInfo = ({ part, staff, pitch, velocity, sec, end }: TimelineNote) => [
  part,
  staff,
  pitch,
  velocity,
  sec,
  end,
  1,
];

export const RznModule = {
  version: '1.0.0',
  ...createRecordedInterface('RznModule', { ...unsupportedOperations, ...operations }),

  /** Accepts any event name, even those of events that this engine never sends. */
  addListener<Name extends string>(
    name: Name,
    listener: (payload: Name extends keyof EngineEvents ? EngineEvents[Name] : unknown) => void,
  ) {
    const subscribe = (subscribeByEvent as Record<string, (listener: never) => () => void>)[name];
    return { remove: subscribe?.(listener as never) ?? (() => {}) };
  },
};

/** Starts the browser's audio service in the background. Otherwise, the first `AudioContext` would block the page. */
const wakeAudioService = () =>
  new Promise((resolve) => {
    void navigator.mediaDevices?.enumerateDevices().then(resolve, resolve);
    // Go on after a second, because some browsers only respond to a page that has the focus.
    setTimeout(resolve, 1000);
  });

/**
 * Loads the 3 MB of the engine once the page is idle, so that the first score opens sooner. Call it after the first
 * screen has rendered. Errors are ignored, since opening a score tries again.
 */
export function warmUpEngine() {
  if (!('AudioWorklet' in globalThis)) return;
  void wakeAudioService().then(() => whenIdle(() => void engine.warmUp().catch(() => {})));
}
