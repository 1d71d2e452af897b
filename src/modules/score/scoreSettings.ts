import { platform } from '@/core';

export enum TPlaybackStatus {
  STATE_PLAYING = 0,
  STATE_PAUSED = 1,
  STATE_STOPPED = 2,
  STATE_EMPTY = 3,
}

/** The same numbers as the engine names them. */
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
  /** Its place in the score, from 0. */
  id: number;
  partName: string;
  /** 0 to 1; a number above 1 is a percentage. */
  volume: number;
}

export const toFraction = (volume: number) => (volume > 1 ? volume / 100 : volume);

/** How the user reads and plays one score, until the app ends. */
export interface ScoreMetaEntry {
  /** 1 is the written tempo. */
  tempo: number;
  /** Key texts, such as "C, a". */
  transpose: string;
  originalTranspose?: string;
  /** Semitones from the original key. */
  transposeDiff: number;
  /** The key signature for each transposition, from the lowest on, as it is drawn. */
  transposedKeys?: number[];
  isCountdownEnabled: boolean;
  commentsCount: number;
  noteSizeState: { min: number; max: number; current: number };
  fitMode: TFitMode;
  totalPages: number;
  /** 0 to 1. */
  metronomeVolume: number;
  soloPartIds: number[];
  /** Empty draws every part. */
  visiblePartIds: number[];
  playablePartIds: number[];
  parts: ScorePart[];
}

export const defaultScoreMeta: ScoreMetaEntry = {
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

/** What the engine tells of a score it has loaded. */
export type LoadedScoreMeta = Partial<Omit<ScoreMetaEntry, 'noteSizeState'>> & {
  noteSizeState?: { min?: number; max?: number; current?: number };
};

/** A load starts from the defaults, whatever was set before; the engine starts there too. */
export const createScoreMeta = ({ noteSizeState, ...meta }: LoadedScoreMeta): ScoreMetaEntry => ({
  ...defaultScoreMeta,
  ...meta,
  playablePartIds: getPartIds(meta.parts ?? []),
  noteSizeState: { min: noteSizeState?.min || 10, max: noteSizeState?.max || 60, current: noteSize },
});

export const getPartIds = (parts: ScorePart[]) => parts.map(({ id }) => id);

/** Takes the id out of the list, or puts it behind the others. */
export function toggleId(ids: number[], id: number) {
  const index = ids.indexOf(id);
  return index < 0 ? [...ids, id] : ids.toSpliced(index, 1);
}
