import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import type { User } from '../../database/schema';
import { getClientAddress, resetRateLimit, consumeRateLimit } from '../../http/rateLimits';
import { Refusal } from '../../http/refusals';
import type { Call } from '../../http/request';

/** More than a school that signs in together. */
const MOST_WAITING = 200;
/** Wrong ones for one account, from one address. */
const MOST_WRONG = 10;

/** How many passwords from each address are waiting for their hash. */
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

/** Two at a time: each takes a twentieth of a second of one of the four threads that also check everybody's tokens. */
let free = 2;
/** Each address has its turn, however many wait at another. */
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

/** It takes as long for an account without a password, or for nobody: a guesser learns nothing, and gets no faster. */
async function isPasswordOf(c: Call, user: User | undefined, password: string): Promise<boolean> {
  const [salt = '', hash = ''] = user?.password?.split(':') ?? [];
  const given = await hashOf(c, password, salt);
  return hash !== '' && timingSafeEqual(Buffer.from(hash, 'hex'), given);
}

/** By account and address. */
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

/** Whether the password opens the account; undefined when it isn't checked any more, after too many wrong ones. */
export const verifyPassword = (c: Call, user: User | undefined, password: string): Promise<boolean | undefined> =>
  inLine(c, async () => {
    if (!user) return isPasswordOf(c, user, password);
    const tries = `password/${user.id}/${getClientAddress(c)}`;
    // One after another: of a hundred wrong ones at once only ten are checked, and a right one never counts.
    while (beingChecked.has(tries)) await beingChecked.get(tries);
    if (!consumeRateLimit(tries, MOST_WRONG)) return undefined;
    const checking = check(c, user, password, tries);
    beingChecked.set(tries, checking);
    return checking;
  });
