import { platform } from '@/core';

export enum TPlaybackStatus {
  STATE_PLAYING = 0,
  STATE_PAUSED = 1,
  STATE_STOPPED = 2,
  STATE_EMPTY = 3,
}

/** Values of `TPlaybackStatus` with the names that the engine uses. */
export const playback = { playing: 0, paused: 1, stopped: 2, empty: 3 } as const;

export enum TFitMode {
  FIT_SCREEN = 0,
  ORIGINAL = 1,
}

export enum TScrollMode {
  HORIZONTAL = 0,
  VERTICAL = 1,
  PAGE = 2,
}

export const TScoreViewerMode = { classic: 'classic', practice: 'practice' } as const;
export type TScoreViewerMode = keyof typeof TScoreViewerMode;

const noteSize = platform.isTablet || platform.pixelRatio >= 3 ? 12 : 10;
export const DefaultNoteSizeMap = { [TFitMode.FIT_SCREEN]: noteSize, [TFitMode.ORIGINAL]: noteSize };

export interface ScorePart {
  /** Index of the part in the score. */
  id: number;
  partName: string;
  /** From 0 to 1, or in percent if it's above 1. */
  volume: number;
}

export const normalizeVolume = (volume: number) => (volume > 1 ? volume / 100 : volume);

/** A user's settings for viewing and playing one score. They aren't stored: opening the score again resets them. */
export interface ScoreMetaEntry {
  /** 1 is the written tempo. */
  tempo: number;
  /** Major and minor key, such as "C, a". */
  transpose: string;
  originalTranspose?: string;
  /** Semitones from the original key. */
  transposeDiff: number;
  /** Key signatures that are drawn after a transposition by -12 to 12 semitones. Negative numbers are flats. */
  transposedKeys?: number[];
  isCountdownEnabled: boolean;
  commentsCount: number;
  noteSizeState: { min: number; max: number; current: number };
  fitMode: TFitMode;
  totalPages: number;
  /** 0 to 1. */
  metronomeVolume: number;
  soloPartIds: number[];
  /** If empty, all parts are visible. */
  visiblePartIds: number[];
  playablePartIds: number[];
  parts: ScorePart[];
}

export const defaultScoreSettings: ScoreMetaEntry = {
  tempo: 1,
  transpose: '',
  originalTranspose: '',
  transposeDiff: 0,
  isCountdownEnabled: false,
  commentsCount: 0,
  noteSizeState: { min: 10, max: 60, current: noteSize },
  fitMode: TFitMode.FIT_SCREEN,
  totalPages: 0,
  metronomeVolume: 0,
  soloPartIds: [],
  visiblePartIds: [],
  playablePartIds: [],
  parts: [],
};

/** Settings that the engine reports for a score that has loaded. */
export type LoadedScoreMeta = Partial<Omit<ScoreMetaEntry, 'noteSizeState'>> & {
  noteSizeState?: { min?: number; max?: number; current?: number };
};

/** Creates the settings of a score that has loaded. Like those of the engine, they always start from the defaults. */
export const createScoreSettings = ({ noteSizeState, ...meta }: LoadedScoreMeta): ScoreMetaEntry => ({
  ...defaultScoreSettings,
  ...meta,
  playablePartIds: getPartIds(meta.parts ?? []),
  noteSizeState: { min: noteSizeState?.min || 10, max: noteSizeState?.max || 60, current: noteSize },
});

export const getPartIds = (parts: ScorePart[]) => parts.map(({ id }) => id);

/** Removes the id from the list, or adds it at the end. */
export function toggleId(ids: number[], id: number) {
  const index = ids.indexOf(id);
  return index < 0 ? [...ids, id] : ids.toSpliced(index, 1);
}
