/** Nobody does by hand what a loop does: whoever goes too fast waits some minutes, and nobody else. */

import { getMonotonicTime } from '../clock';
import { createId } from '../database/database';
import type { User } from '../database/schema';
import { Refusal } from './refusals';
import type { Call } from './request';

const WAIT = 10 * 60_000;
/** What one person makes in that time at most, or a school that signs up from one address. */
const MOST_NEW = 300;

/** Those that end first stand first. */
const counts = new Map<string, { count: number; end: number }>();

function forgetEnded(time: number) {
  for (const [what, { end }] of counts) {
    if (end > time) return;
    counts.delete(what);
  }
}

/** Counts one more; false when that is one too many. The wait begins with the last that was allowed. */
export function consumeRateLimit(what: string, most: number): boolean {
  const time = getMonotonicTime();
  forgetEnded(time);
  const before = counts.get(what);
  const count = 1 + (before?.count ?? 0);
  if (count > most) return false;
  if (count === most) counts.delete(what);
  counts.set(what, { count, end: before && count < most ? before.end : time + WAIT });
  return true;
}

export const resetRateLimit = (what: string) => void counts.delete(what);
export const resetAllRateLimits = () => counts.clear();

/** Where a request comes from; the same for all in a test without a socket. */
export const getClientAddress = ({ env }: Call) => env?.incoming?.socket.remoteAddress ?? '';

/**
 * To be called for whatever grows the database. Its maker is a user, a user's session, or the address of somebody who has no
 * account yet.
 */
export function checkCreationLimit(maker: User['id'] | string) {
  if (!consumeRateLimit(`new/${maker}`, MOST_NEW))
    throw new Refusal(429, 'That is too much at once. Try again in ten minutes');
}

/** An id for what somebody makes. */
export function createRateLimitedId(maker: User['id'] | string): number {
  checkCreationLimit(maker);
  return createId();
}
