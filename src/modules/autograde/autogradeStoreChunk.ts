import type { Mistake } from '@platform';
import type { RazonaMetaData } from '@/modules/score/rzn';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { DefaultNoteSizeMap, TFitMode } from '@/modules/score/scoreSettings';
import { createExtendedStoreChunk, createSelector, getOwnersByKey, useInjectStoreChunk } from '@/store';

export enum AutogradeState {
  Initial,
  /** From the press on the record button to the end of the count-in. */
  Preparing,
  Recording,
  Reviewing,
}

/** In percent. */
export interface AutogradeResults {
  accuracy: number;
  rhythm: number;
}

/** A stretch of the take that went wrong, in seconds of the score. */
export interface AutogradeDetailedResult {
  start: number;
  duration: number;
  /** Worst first. */
  mistakes: Mistake[];
}

/** Whole bars. */
export interface AutogradeSelectedRange {
  startIndex: number;
  endIndex: number;
  startSec: number;
  endSec: number;
}

export const defaultNoteSize = DefaultNoteSizeMap[TFitMode.FIT_SCREEN];

const noTake = {
  recordPath: null as string | null,
  results: null as AutogradeResults | null,
  detailedResults: null as AutogradeDetailedResult[] | null,
};

/** What one visit of the screen begins with. */
const visit = {
  ...noTake,
  score: null as ScoreRecord | null,
  isLoaded: false,
  parts: [] as NonNullable<RazonaMetaData['parts']>,
  activePart: 0,
  state: AutogradeState.Initial,
  isPlaying: false,
  playbackPosition: 0,
  duration: 0,
  playbackSpeed: 1,
  isRangeSelectionEnabled: false,
  selectedRange: undefined as AutogradeSelectedRange | undefined,
  gracefullyClosingScreen: false,
  isFullscreen: false,
};

/** Stays for the other parts, the other scores and the next visits. */
const chosen = { noteSizeState: { min: 10, max: 60, current: defaultNoteSize } };

const calibration = {
  calibrationStatus: 'initial' as 'initial' | 'calibrating' | 'completed',
  /** The microphone's latency in ms. */
  calibrationResult: null as number | null,
};

export const autogradeStoreChunk = createExtendedStoreChunk('autograde')({
  owner: getOwnersByKey({ screen: visit, user: { ...chosen, ...calibration } }),
  initialState: { ...visit, ...chosen, ...calibration },
  persist: ['noteSizeState', 'calibrationStatus', 'calibrationResult'],
  actions: {
    reset: () => visit,
    resetBeforeRecording: () => noTake,
    loadMeta: ({ duration = 0, minNoteSize, maxNoteSize, parts = [] }: RazonaMetaData, { noteSizeState }) => ({
      isLoaded: true,
      duration,
      parts,
      noteSizeState: { ...noteSizeState, min: minNoteSize || 1, max: maxNoteSize || 60 },
    }),
    /** A narrow window takes its largest size for one that was chosen in a wide one; the choice stays. */
    setNoteSize: (size: number, { noteSizeState }) => ({
      noteSizeState:
        size === noteSizeState.max && noteSizeState.current > size
          ? noteSizeState
          : { ...noteSizeState, current: size },
    }),
    toggleFullscreen: (_: void, { isFullscreen }) => ({ isFullscreen: !isFullscreen }),
  },
});

export const useLoadAutogradeScreenStore = () => useInjectStoreChunk(autogradeStoreChunk, 'screens');

/** Each with a name. */
export const getParts = createSelector([autogradeStoreChunk.props.getParts], (parts) =>
  parts.map((part, index) => ({ ...part, partName: part.partName || `Part #${index + 1}` })),
);

/** The record; the chunk's selector of the same name answers the index. */
export const getActivePart = createSelector(
  [getParts, autogradeStoreChunk.props.getActivePart],
  (parts, index) => parts[index] ?? null,
);
