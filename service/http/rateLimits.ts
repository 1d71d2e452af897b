/** Rate limits per user or IP address, for clients that send requests in a loop. They have to wait ten minutes. */

import { isIP } from 'node:net';
import { getMonotonicTime } from '../clock';
import { createId } from '../database/database';
import type { User } from '../database/schema';
import { ErrorResponse } from './errorResponses';
import type { Call } from './request';

const RESET_DELAY = 10 * 60_000;
/**
 * Maximum number of things that one user can create in ten minutes. Also the maximum number of sign-ups from one IP
 * address, such as a school's.
 */
const MAX_CREATED = 300;

/** Current counts, sorted by the time when they are reset. */
const counts = new Map<string, { count: number; resetTime: number }>();

function deleteExpired(now: number) {
  for (const [key, { resetTime }] of counts) {
    if (resetTime > now) return;
    counts.delete(key);
  }
}

/** Counts an action. Returns false if there were too many, until ten minutes after the last one that was allowed. */
export function consumeRateLimit(key: string, max: number): boolean {
  const time = getMonotonicTime();
  deleteExpired(time);
  const entry = counts.get(key);
  const count = 1 + (entry?.count ?? 0);
  if (count > max) return false;
  if (count === max) counts.delete(key);
  counts.set(key, { count, resetTime: entry && count < max ? entry.resetTime : time + RESET_DELAY });
  return true;
}

export const resetRateLimit = (key: string) => void counts.delete(key);
export const resetAllRateLimits = () => counts.clear();

/**
 * Returns the IP address of the client, or "" in tests without a socket. A proxy on this computer adds it to the end of
 * `X-Forwarded-For`. Of an IPv6 address, returns only the first half, because one client can choose the rest.
 */
export function getClientAddress({ env, req }: Call): string {
  const address = env?.incoming?.socket.remoteAddress ?? '';
  const forwardedAddress = req.header('X-Forwarded-For')?.split(',').at(-1)!.trim() ?? '';
  // If nginx isn't set up as in HOSTING.md, it forwards false addresses from clients. It usually uses HTTP/1.0 then.
  const isTrustedProxy = address === '127.0.0.1' && env.incoming?.httpVersion !== '1.0';
  const clientAddress = isTrustedProxy && isIP(forwardedAddress) ? forwardedAddress : address;
  return clientAddress.split(':', 4).join(':');
}

/**
 * Throws a 429 if `creatorKey` has created too much. Call it for everything that makes the database grow. The creator
 * is a user, a user's session, or the IP address of someone who signs up.
 */
export function checkCreationLimit(creatorKey: User['id'] | string) {
  if (!consumeRateLimit(`new/${creatorKey}`, MAX_CREATED))
    throw new ErrorResponse(429, 'Too many requests. Try again in ten minutes');
}

/** Returns a new id, or throws a 429 if `creatorKey` has created too much. */
export function createIdWithinLimit(creatorKey: User['id'] | string): number {
  checkCreationLimit(creatorKey);
  return createId();
}
