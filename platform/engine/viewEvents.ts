/**
 * The types of the events and props of `RazonaView`. The app also passes some settings that only other engines support.
 * They come last in each type, and have no effect here.
 */

import type { Margins } from './drawing/layout';
import type { NoSoundError } from './sound/noSound';

interface ScorePartMeta {
  partName: string;
  /** In percent. */
  volume: number;
}

export interface ScoreMeta {
  title: string;
  subtitle: string;
  name: string;
  fileName: string;
  composer: string;
  arranger: string;
  /** Number of sharps, or of flats if negative. */
  key: number;
  /** Key signatures that are drawn after a transposition by -12 to 12 semitones, in the format of `key`. */
  transposedKeys: number[];
  parts: ScorePartMeta[];
  partsCount: number;
  totalPages: number;
  /** In seconds. */
  duration: number;
  noteSize: number;
  minNoteSize: number;
  maxNoteSize: number;
}

type NoPayload = Record<string, never>;

export interface ViewEvents {
  onLoaded: { status: 0; meta: ScoreMeta } | { status: -1 };
  /** `firstBarIndex` is the first bar in view. Pass it with a source to return there. */
  onChangePage: { total: number; current: number; firstBarIndex: number };
  onNoteSizeChanged: { noteSize: number };
  onLoopRegionChanged: NoPayload;
  onGestureSingleTap: { x: number; y: number; width: number; height: number };
  onGestureLongTap: { x: number; y: number };
  onZoomStart: NoPayload;
  onZoomEnd: NoPayload;
  onSwipeLeft: NoPayload;
  onSwipeRight: NoPayload;
  onTouchStart: { locationX: number; locationY: number };
  onTouchEnd: { locationX: number; locationY: number };
  onExportPdf: { success: boolean; path: string };
  onSoundFontLoadFailed: NoPayload;
  /** Sent if playback can't start because there is no sound. */
  onSoundMissing: Pick<NoSoundError, 'missing'>;
  onZeqAssessmentDone: { data: string; recordPath: string };
  /** Sent if a take can't be graded. */
  onZeqAssessmentFailed: { error: unknown };
  /** Sent if the microphone is lost during a take, which then ends without a grade. */
  onZeqMicrophoneLost: NoPayload;
  /** `latency` is in ms. */
  onZeqCalibrationDone: { latency: number };
  onRangeSelectionRegionChanged: { startMeasureIdx: number; endMeasureIdx: number; startSec: number; endSec: number };
  /** Only other engines send this. */
  onRangeSelectionEnabledChanged: { enabled: boolean };
}

export type EmitViewEvent = <Name extends keyof ViewEvents>(name: Name, payload: ViewEvents[Name]) => void;

interface SoundFont {
  enabled: boolean;
  uri?: string;

  // Not supported:
  type?: number;
}

interface BackingTrack {
  enabled: boolean;
  data: { trackIndex: number; uri: string }[];
}

/** A selected range of the score, in whole bars. */
export interface SelectedRange {
  startIndex: number;
  endIndex: number;
  startSec: number;
  endSec: number;
}

/** Settings that are passed with a score. Props of the same name override them. */
interface Settings {
  fitMode?: number;
  scrollMode?: number;
  margins?: Partial<Margins>;
  visibleParts?: number[];
  playableParts?: number[];
  playbackSpeed?: number;
  metronomeVolume?: number;
  soundFont?: SoundFont;
}

export interface ScoreSource {
  uri: string;
  configuration?: Settings & {
    noteSize?: number;
    /** Index of the bar to show first. */
    firstBarIndex?: number;
    /** Where playback starts, in seconds. The view doesn't move there until then. */
    playbackSecond?: number;
    /** Whether takes will be recorded. */
    loadScoreToZeq?: boolean;

    // Not supported:
    practiceMode?: boolean;
    textVisibled?: boolean;
    pageBreaksEnabled?: boolean;
    withAdditionalFonts?: boolean;
  };

  // Not supported:
  format?: string;
}

export interface ViewSettings extends Settings {
  play?: { status: boolean };
  showCursor?: boolean;
  /** Height in px that the app's controls cover at the bottom of the view. Playback keeps the notes above them. */
  coveredHeight?: number;
  isEnabledLoop?: boolean;
  isCountIn?: boolean;
  countdownFactor?: number;
  isEnabledMetronomeFile?: boolean;
  backingTrack?: BackingTrack;
  isEnabledRangeSelection?: boolean;
  isActiveRangeSelection?: boolean;
  rangeSelectionRegion?: SelectedRange;

  // Not supported:
  cursorPositionEnabled?: boolean;
  isSetupModeLoop?: boolean;
  fitAfterZoom?: boolean;
}
