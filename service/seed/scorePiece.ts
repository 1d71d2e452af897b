import type { SeedScore } from '../records';
import { getComposerName } from './completeScore';
import { buildPiece } from './music/buildPiece';

/**
 * Title and composer follow the spread, so they replace any that buildPiece returns.
 */
export const buildScorePiece = (score: SeedScore) => ({
  ...buildPiece(score.notes),
  title: score.title,
  composer: getComposerName(score),
});
