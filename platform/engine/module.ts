/**
 * The engine's native module: operations that belong to no view, and events that every listener hears. Operations
 * resolve without a value; what comes of them arrives as events, the module's or the view's.
 */

import { recordedInterface } from '../deviceHooks';
import { startParameters } from '../startParameters';
import { whenIdle } from '../whenIdle';
import { loadAdditionalFonts } from './drawing/fonts';
import { engine } from './engine';
import { calibrateLatency, setLatency } from './practice/calibration';
import { cancelTakeStart, recordTake } from './practice/take';
import { ScoreSession } from './scoreSession';
import type { TimelineNote } from './sound/timeline';

const session = () => ScoreSession.current;
const player = () => engine.sound?.player;

/** First argument of `play` for a take that is recorded and graded. */
const ASSESS = 1;

const operations = {
  async play(mode: number, recordPath: string) {
    if (mode === ASSESS) return recordTake(recordPath);
    cancelTakeStart();
    await (session() ?? player())?.play();
  },
  async pause() {
    cancelTakeStart();
    session()?.cancelPlay();
    player()?.pause();
  },
  async stop() {
    cancelTakeStart();
    session()?.cancelPlay();
    player()?.stop();
  },
  rewind: async () => (session() ?? player())?.seek(0),
  /** The two flags mean nothing here. */
  setCurrentSecond: async (sec: number, _first: boolean, _second: boolean) => (session() ?? player())?.seek(sec),
  setPartVolume: async (part: number, volume: number) => player()?.setVolume(part, volume),

  setNextPage: async () => session()?.turnPages(1),
  setPrevPage: async () => session()?.turnPages(-1),
  setNoteSize: async (size: number) => session()?.setNoteSize(size),
  setTranspose: async (semitones: number) => session()?.setTranspose(semitones),
  /** An iPhone's view counts in points, and the app sends pixels. */
  async setCursorPosition(x: number, y: number) {
    const ratio = startParameters.platform === 'ios' ? startParameters.pixelRatio : 1;
    await session()?.setCursorPosition(x / ratio, y / ratio);
  },
  async exportPdf(path: string) {
    if (!(await session()?.exportPdf(path))) throw new Error('There is no score to export.');
  },
  tryLoadingAdditionalFonts: loadAdditionalFonts,

  calibrateZeq: calibrateLatency,
  setZeqLatency: async (latency: number) => setLatency(latency),
  hideZeqMistakes: async () => session()?.practice.showMistakes([]),
  setRangeSelectionFromSec: async (start: number, end: number) => session()?.practice.selectRange(start, end),
};

/** Other engines have them; here they resolve without effect. */
const WITHOUT_EFFECT = [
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
type WithoutEffect = Record<(typeof WITHOUT_EFFECT)[number], (...values: unknown[]) => Promise<void>>;
const withoutEffect = Object.fromEntries(
  WITHOUT_EFFECT.map((name) => [name, async () => {}]),
) as unknown as WithoutEffect;

export interface EngineEvents {
  EventOnPlaybackStatusChanged: { status: number };
  /** Of the score at speed 1. */
  EventOnPlaybackPositionChanged: { playbackSecond: number };
  /** Seven numbers for each note that sounds. */
  EventOnPlayingNotesInfo: { notesInfo: number[] };
}

const sources: { [Name in keyof EngineEvents]: (hear: (payload: EngineEvents[Name]) => void) => () => void } = {
  EventOnPlaybackStatusChanged: (hear) => engine.statuses.add((status) => hear({ status })),
  EventOnPlaybackPositionChanged: (hear) => engine.positions.add((playbackSecond) => hear({ playbackSecond })),
  EventOnPlayingNotesInfo: (hear) => engine.notes.add((notes) => hear({ notesInfo: notes.flatMap(noteInfo) })),
};

const noteInfo = ({ part, staff, pitch, velocity, sec, end }: TimelineNote) => [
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
  ...recordedInterface('RznModule', { ...withoutEffect, ...operations }),

  /** An event that this engine never sends may be listened to all the same. */
  addListener<Name extends string>(
    name: Name,
    hear: (payload: Name extends keyof EngineEvents ? EngineEvents[Name] : unknown) => void,
  ) {
    const listen = (sources as Record<string, (hear: never) => () => void>)[name];
    return { remove: listen?.(hear as never) ?? (() => {}) };
  },
};

/** A page's first `AudioContext` blocks it until the browser's audio service runs. This question starts the service without blocking. */
const wakeAudioService = () =>
  new Promise((done) => {
    void navigator.mediaDevices?.enumerateDevices().then(done, done);
    // Some browsers answer only a page that has the focus.
    setTimeout(done, 1000);
  });

/** For when the first screen stands: the first score then needn't wait for three megabytes of engine. What fails, that score tries again. */
export function warmUpEngine() {
  if (!('AudioWorklet' in globalThis)) return;
  void wakeAudioService().then(() => whenIdle(() => void engine.warmUp().catch(() => {})));
}
