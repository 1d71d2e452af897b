/** Rate limits per user or IP address, for clients that send requests in a loop. They have to wait ten minutes. */

import { getMonotonicTime } from '../clock';
import { createId } from '../database/database';
import type { User } from '../database/schema';
import { Refusal } from './refusals';
import type { Call } from './request';

const WAIT = 10 * 60_000;
/**
 * Maximum number of things that one user can create in ten minutes. Also the maximum number of sign-ups from one IP
 * address, such as a school's.
 */
const MOST_NEW = 300;

/** Current counts, sorted by the time when they are reset. */
const counts = new Map<string, { count: number; end: number }>();

function forgetEnded(time: number) {
  for (const [what, { end }] of counts) {
    if (end > time) return;
    counts.delete(what);
  }
}

/** Counts an action. Returns false if there were too many, until ten minutes after the last one that was allowed. */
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

/** Returns the IP address of the client, or "" in tests without a socket. */
export const getClientAddress = ({ env }: Call) => env?.incoming?.socket.remoteAddress ?? '';

/**
 * Throws a 429 if `maker` has created too much. Call it for everything that makes the database grow. `maker` is a user,
 * a user's session, or the IP address of someone who signs up.
 */
export function checkCreationLimit(maker: User['id'] | string) {
  if (!consumeRateLimit(`new/${maker}`, MOST_NEW))
    throw new Refusal(429, 'Too many requests. Try again in ten minutes');
}

/** Returns a new id, or throws a 429 if `maker` has created too much. */
export function createIdWithinLimit(maker: User['id'] | string): number {
  checkCreationLimit(maker);
  return createId();
}
