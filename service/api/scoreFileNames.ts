/**
 * Names of score files and thumbnails. Anyone who knows a file's name can download it, so the files of private scores
 * have names that can't be guessed.
 */

import { createHmac, timingSafeEqual } from 'node:crypto';
import { catalogueData } from '../catalogueData';
import { db, queryFirstRow, getSecret } from '../database/database';
import type { SeedScore } from '../records';

export function getScoreFileBaseName({ id, isPrivate }: SeedScore): string {
  if (!isPrivate) return String(id);
  return `${id}_${createHmac('sha256', getSecret('files')).update(String(id)).digest('hex').slice(0, 32)}`;
}

export function findScoreByFileName(name: string): Readonly<SeedScore> | undefined {
  const id = Number.parseInt(name);
  const score =
    queryFirstRow(db.selectFrom('scores').select('id').where('id', '=', id)) && catalogueData.scores.get(id);
  const [actual, expected] = [Buffer.from(name), Buffer.from(score ? getScoreFileBaseName(score) : '')];
  return actual.length === expected.length && timingSafeEqual(actual, expected) ? score : undefined;
}
