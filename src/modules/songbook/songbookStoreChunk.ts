import type { VLOfflineScore } from '@/modules/score/offlineScore';
import { getSavedRecord, type ScoreRecord } from '@/modules/score/scoreRecord';
import { type Action, createExtendedStoreChunk, createSelector, useInjectStoreChunk } from '@/store';

const noLists = {
  /** In the order in which they were saved first. */
  scores: [] as VLOfflineScore[],
  /** Those that were bought. */
  orderScores: [] as VLOfflineScore[],
};
type Lists = typeof noLists;

const chunk = createExtendedStoreChunk('songbook')({
  initialState: { ...noLists },
  persist: ['scores', 'orderScores'],
  actions: {
    setOrderScoresCustom: (score: VLOfflineScore, { orderScores }: Lists) => ({ orderScores: [...orderScores, score] }),
    cleanup: () => noLists,
  },
});

/** At a sign-out only the memory forgets: what is stored by then belongs to whoever uses the device next. */
const reduce = (state: Lists | undefined, action: Action) =>
  action.type === chunk.actions.cleanup().type ? noLists : chunk(state, action);

/** Scores that the user keeps on the device. */
export const songbookStoreChunk = Object.assign(reduce, chunk);

/** The list that a score belongs to. Entries keep the record that tells it. */
export const isPurchased = (score: ScoreRecord) => getSavedRecord(score).isPurchased ?? false;

export const isScoreInSongbook = (score: ScoreRecord) =>
  createSelector([isPurchased(score) ? chunk.props.getOrderScores : chunk.props.getScores], (scores) =>
    scores.some(({ id }) => String(id) === String(score.id)),
  );

export const useLoadSongbookStoreChunk = () => useInjectStoreChunk(songbookStoreChunk, 'modules');
