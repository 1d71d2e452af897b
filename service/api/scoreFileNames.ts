/** What a score's files and its thumbnail are called. They are served without a token, so a private one's can't be guessed. */

import { createHmac, timingSafeEqual } from 'node:crypto';
import type { Score } from '../records';
import { secret, state } from '../state/state';

export function fileNameOf({ id, isPrivate }: Score): string {
  if (!isPrivate) return String(id);
  return `${id}_${createHmac('sha256', secret('files')).update(String(id)).digest('hex').slice(0, 32)}`;
}

export function scoreNamed(name: string): Score | undefined {
  const score = state.scores.get(Number.parseInt(name));
  const [given, right] = [Buffer.from(name), Buffer.from(score ? fileNameOf(score) : '')];
  return given.length === right.length && timingSafeEqual(given, right) ? score : undefined;
}
