/** Nobody does by hand what a loop does: whoever goes too fast waits some minutes, and nobody else. */

import { elapsed } from '../clock';
import { newId } from '../database/database';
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
export function mayDo(what: string, most: number): boolean {
  const time = elapsed();
  forgetEnded(time);
  const before = counts.get(what);
  const count = 1 + (before?.count ?? 0);
  if (count > most) return false;
  if (count === most) counts.delete(what);
  counts.set(what, { count, end: before && count < most ? before.end : time + WAIT });
  return true;
}

export const forgetCount = (what: string) => void counts.delete(what);
export const forgetCounts = () => counts.clear();

/** Where a request comes from; the same for all in a test without a socket. */
export const addressOf = ({ env }: Call) => env?.incoming?.socket.remoteAddress ?? '';

/**
 * To be called for whatever grows the database. Its maker is a user, a user's session, or the address of somebody who has no
 * account yet.
 */
export function checkPace(maker: User['id'] | string) {
  if (!mayDo(`new/${maker}`, MOST_NEW)) throw new Refusal(429, 'That is too much at once. Try again in ten minutes');
}

/** An id for what somebody makes. */
export function newIdBy(maker: User['id'] | string): number {
  checkPace(maker);
  return newId();
}
