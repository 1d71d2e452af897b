import { createExtendedStoreChunk, createSelector } from '@/store';
import { mergeWithSource, type ScoreRecord } from '../scoreRecord';
import type { VLOfflineScore } from './offlineScore';

export const defaultSongbookLists = {
  /** Saved scores that weren't purchased, in the order in which they were first saved. */
  scores: [] as VLOfflineScore[],
  /** Saved scores that the user has purchased. */
  orderScores: [] as VLOfflineScore[],
  /** Scores whose files are still loading. A file belongs to every user who has its score in one of these lists. */
  arrivingScores: [] as VLOfflineScore[],
};

/** Scores that the user has saved on the device. */
export const songbookStoreChunk = createExtendedStoreChunk('songbook')({
  owner: 'user',
  initialState: defaultSongbookLists,
  persist: ['scores', 'orderScores', 'arrivingScores'],
  actions: {
    setOrderScoresCustom: (score: VLOfflineScore, { orderScores }) => ({ orderScores: [...orderScores, score] }),
  },
});

const { getOrderScores, getScores } = songbookStoreChunk.props;

/** Whether a score was purchased, and so belongs in `orderScores`. Saved entries have this flag in their `source`. */
export const isPurchased = (score: ScoreRecord) => mergeWithSource(score).isPurchased ?? false;

export const isScoreInSongbook = (score: ScoreRecord) =>
  createSelector([isPurchased(score) ? getOrderScores : getScores], (scores) =>
    scores.some(({ id }) => String(id) === String(score.id)),
  );

/** Selects the saved entry of a score, even if only the score's id is known. */
export const getSavedScore = ({ id }: ScoreRecord) =>
  createSelector([getScores, getOrderScores], (...lists) =>
    lists.flat().find((entry) => String(entry.id) === String(id)),
  );
