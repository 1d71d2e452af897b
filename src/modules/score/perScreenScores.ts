import { createStateOutsideStore } from '@/store';
import type { ScoreRecord } from './scoreRecord';

type Updater = (score: ScoreRecord) => ScoreRecord;

interface Copy {
  scoreId: number;
  apply: (updater: Updater) => void;
}

const { copies } = createStateOutsideStore('device', () => ({ copies: new Set<Copy>() }));

/**
 * Each score screen's own copy of its record. The store only has the record of the screen in front. Update these copies,
 * too, because score screens can cover each other.
 */
export const perScreenScores = {
  /** Registers the copy of a screen. Returns a cleanup function. */
  register(scoreId: number, apply: Copy['apply']) {
    const copy = { scoreId, apply };
    copies.add(copy);
    return () => void copies.delete(copy);
  },
  change: (scoreId: number, updater: Updater) =>
    copies.forEach((copy) => {
      if (copy.scoreId === scoreId) copy.apply(updater);
    }),
};
