/*
 * Combines the notes written for a score with its title and composer.
 */
import type { SeedScore } from '../records';
import { composerOf } from './completeScore';
import { writeNotes } from './music/buildPiece';

export const pieceOf = (score: SeedScore) => ({
  ...writeNotes(score.notes),
  title: score.title,
  composer: composerOf(score),
});
