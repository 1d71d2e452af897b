import type { VLOfflineScore } from '@/modules/score/offlineScore';
import { mergeWithSource, type ScoreRecord } from '@/modules/score/scoreRecord';
import { createExtendedStoreChunk, createSelector } from '@/store';

export const emptySongbookLists = {
  /** In the order in which they were saved first. */
  scores: [] as VLOfflineScore[],
  /** Those that were bought. */
  orderScores: [] as VLOfflineScore[],
  /** Those whose files are on their way: a file on the device is theirs who have its score in one of these lists. */
  arrivingScores: [] as VLOfflineScore[],
};
type Lists = typeof emptySongbookLists;

/** Scores that the user keeps on the device. */
export const songbookStoreChunk = createExtendedStoreChunk('songbook')({
  owner: 'user',
  initialState: { ...emptySongbookLists },
  persist: ['scores', 'orderScores', 'arrivingScores'],
  actions: {
    setOrderScoresCustom: (score: VLOfflineScore, { orderScores }: Lists) => ({ orderScores: [...orderScores, score] }),
  },
});

const { getOrderScores, getScores } = songbookStoreChunk.props;

/** The list that a score belongs to. Entries keep the record that tells it. */
export const isPurchased = (score: ScoreRecord) => mergeWithSource(score).isPurchased ?? false;

export const isScoreInSongbook = (score: ScoreRecord) =>
  createSelector([isPurchased(score) ? getOrderScores : getScores], (scores) =>
    scores.some(({ id }) => String(id) === String(score.id)),
  );

/** The entry of a score that is kept on the device, also when only its id is known. */
export const findSavedScore = ({ id }: ScoreRecord) =>
  createSelector([getScores, getOrderScores], (...lists) =>
    lists.flat().find((entry) => String(entry.id) === String(id)),
  );
