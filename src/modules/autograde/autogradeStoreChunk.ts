import type { Mistake, SelectedRange } from '@platform';
import type { RazonaMetaData } from '@/modules/score/rzn';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { DefaultNoteSizeMap, TFitMode } from '@/modules/score/scoreSettings';
import { createExtendedStoreChunk, createSelector, getOwnersByKey, useInjectStoreChunk } from '@/store';

export enum AutogradeState {
  Initial,
  /** Lasts from pressing the record button until the end of the count-in. */
  Preparing,
  Recording,
  Reviewing,
}

/** Grade of a take, in percent. */
export interface AutogradeResults {
  accuracy: number;
  rhythm: number;
}

/** A note, chord or rest with mistakes. Times are in seconds of the score, at normal speed. */
export interface AutogradeDetailedResult {
  start: number;
  duration: number;
  /** Worst first. */
  mistakes: Mistake[];
}

export type AutogradeSelectedRange = SelectedRange;

export const defaultNoteSize = DefaultNoteSizeMap[TFitMode.FIT_SCREEN];

const noTake = {
  recordPath: null as string | null,
  results: null as AutogradeResults | null,
  detailedResults: null as AutogradeDetailedResult[] | null,
};

/** Initial state of each visit to the screen. */
const screenState = {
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

/** Settings that apply to all parts and scores, and stay when the screen closes. */
const settings = { noteSizeState: { min: 10, max: 60, current: defaultNoteSize } };

const calibration = {
  calibrationStatus: 'initial' as 'initial' | 'calibrating' | 'completed',
  /** The microphone's latency in ms. */
  calibrationResult: null as number | null,
};

export const autogradeStoreChunk = createExtendedStoreChunk('autograde')({
  owner: getOwnersByKey({ screen: screenState, user: { ...settings, ...calibration } }),
  initialState: { ...screenState, ...settings, ...calibration },
  persist: ['noteSizeState', 'calibrationStatus', 'calibrationResult'],
  actions: {
    reset: () => screenState,
    /** Continues a visit after another practice mode was open. The take is gone, because both use the same file. */
    restoreVisit: (visit: typeof screenState, { noteSizeState, calibrationStatus, calibrationResult }) => ({
      ...visit,
      ...noTake,
      state: AutogradeState.Initial,
      isLoaded: false,
      noteSizeState,
      calibrationStatus,
      calibrationResult,
    }),
    resetBeforeRecording: () => noTake,
    loadMeta: ({ duration = 0, minNoteSize, maxNoteSize, parts = [] }: RazonaMetaData, { noteSizeState }) => ({
      isLoaded: true,
      duration,
      parts,
      noteSizeState: { ...noteSizeState, min: minNoteSize || 1, max: maxNoteSize || 60 },
    }),
    /** Stores the note size that the engine reports, but keeps a larger choice if the window is too narrow for it. */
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

/** Returns the parts of the score. Those without a name are numbered. */
export const getParts = createSelector([autogradeStoreChunk.props.getParts], (parts) =>
  parts.map((part, index) => ({ ...part, partName: part.partName || `Part #${index + 1}` })),
);

/** Returns the active part itself. The chunk's selector of the same name returns its index. */
export const getActivePart = createSelector(
  [getParts, autogradeStoreChunk.props.getActivePart],
  (parts, index) => parts[index] ?? null,
);
