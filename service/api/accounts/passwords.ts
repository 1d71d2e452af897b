import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import type { User } from '../../database/schema';
import { getClientAddress, resetRateLimit, consumeRateLimit } from '../../http/rateLimits';
import { Refusal } from '../../http/refusals';
import type { Call } from '../../http/request';

/** Maximum number of passwords per IP address that can wait to be hashed. Enough for a school that signs in at once. */
const MOST_WAITING = 200;
/** Maximum number of wrong passwords for one account from one IP address in ten minutes. */
const MOST_WRONG = 10;

/** Number of passwords that are waiting to be hashed, by IP address. */
const waiting = new Map<string, number>();

async function inLine<Result>(c: Call, work: () => Promise<Result>): Promise<Result> {
  const address = getClientAddress(c);
  const before = waiting.get(address) ?? 0;
  if (before >= MOST_WAITING) throw new Refusal(429, 'Many people are signing in. Try again in a minute');
  waiting.set(address, before + 1);
  try {
    return await work();
  } finally {
    const left = waiting.get(address)! - 1;
    if (left) waiting.set(address, left);
    else waiting.delete(address);
  }
}

/**
 * How many more passwords can be hashed now. At most two are hashed at once, since each blocks one of Node's four
 * worker threads for 0.05 s, and these threads also verify all tokens.
 */
let free = 2;
/** Passwords that are waiting to be hashed, by IP address. The addresses take turns, even if one of them has many. */
const lines = new Map<string, (() => void)[]>();

async function waitForTurn(address: string) {
  if (free) free--;
  else await new Promise<void>((begin) => lines.set(address, [...(lines.get(address) ?? []), begin]));
}

function endTurn() {
  const [next] = lines;
  if (next) {
    const [address, [begin, ...others]] = next;
    lines.delete(address);
    if (others.length) lines.set(address, others);
    begin!();
  } else free++;
}

const derive = promisify<string, string, number, Buffer>(scrypt);

async function hashOf(c: Call, password: string, salt: string): Promise<Buffer> {
  await waitForTurn(getClientAddress(c));
  try {
    return await derive(password, salt, 32);
  } finally {
    endTurn();
  }
}

export const hashPassword = (c: Call, password: string): Promise<string> =>
  inLine(c, async () => {
    const salt = randomBytes(16).toString('hex');
    return `${salt}:${(await hashOf(c, password, salt)).toString('hex')}`;
  });

/** Checks a password. Takes equally long if the user doesn't exist or has none, so that the time reveals nothing. */
async function isPasswordOf(c: Call, user: User | undefined, password: string): Promise<boolean> {
  const [salt = '', hash = ''] = user?.password?.split(':') ?? [];
  const given = await hashOf(c, password, salt);
  return hash !== '' && timingSafeEqual(Buffer.from(hash, 'hex'), given);
}

/** Passwords that are being checked, by account and IP address. */
const beingChecked = new Map<string, Promise<boolean>>();

async function check(c: Call, user: User, password: string, tries: string): Promise<boolean> {
  try {
    const isRight = await isPasswordOf(c, user, password);
    if (isRight) resetRateLimit(tries);
    return isRight;
  } finally {
    beingChecked.delete(tries);
  }
}

/** Resolves to whether the password is correct, or to undefined after too many wrong ones. */
export const verifyPassword = (c: Call, user: User | undefined, password: string): Promise<boolean | undefined> =>
  inLine(c, async () => {
    if (!user) return isPasswordOf(c, user, password);
    const tries = `password/${user.id}/${getClientAddress(c)}`;
    // Check one at a time, so that correct passwords that arrive together don't use up the tries.
    while (beingChecked.has(tries)) await beingChecked.get(tries);
    if (!consumeRateLimit(tries, MOST_WRONG)) return undefined;
    const checking = check(c, user, password, tries);
    beingChecked.set(tries, checking);
    return checking;
  });
