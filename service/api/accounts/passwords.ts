import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import type { User } from '../../database/schema';
import { ErrorResponse } from '../../http/errorResponses';
import { getClientAddress, resetRateLimit, consumeRateLimit } from '../../http/rateLimits';
import type { Call } from '../../http/request';

/** Maximum number of passwords per IP address that can wait to be hashed. Enough for a school that signs in at once. */
const MAX_WAITING = 200;
/** Maximum number of wrong passwords for one account from one IP address in ten minutes. */
const MAX_WRONG_PASSWORDS = 10;
/** The same from all IP addresses together, because an attacker can have many of them. */
const MAX_WRONG_PASSWORDS_IN_TOTAL = 100;

/** Number of passwords that are waiting to be hashed, by IP address. */
const waitingCounts = new Map<string, number>();

async function withWaitingLimit<Result>(c: Call, work: () => Promise<Result>): Promise<Result> {
  const address = getClientAddress(c);
  const count = waitingCounts.get(address) ?? 0;
  if (count >= MAX_WAITING) throw new ErrorResponse(429, 'Many people are signing in. Try again in a minute');
  waitingCounts.set(address, count + 1);
  try {
    return await work();
  } finally {
    const remainingCount = waitingCounts.get(address)! - 1;
    if (remainingCount) waitingCounts.set(address, remainingCount);
    else waitingCounts.delete(address);
  }
}

/**
 * How many more passwords can be hashed now. At most two are hashed at once, since each blocks one of Node's four
 * worker threads for 0.05 s, and these threads also verify all tokens.
 */
let freeSlots = 2;
/** Passwords that are waiting to be hashed, by IP address. The addresses take turns, even if one of them has many. */
const queues = new Map<string, (() => void)[]>();

async function waitForTurn(address: string) {
  if (freeSlots) freeSlots--;
  else await new Promise<void>((resolve) => queues.set(address, [...(queues.get(address) ?? []), resolve]));
}

function endTurn() {
  const [next] = queues;
  if (next) {
    const [address, [startNext, ...rest]] = next;
    queues.delete(address);
    if (rest.length) queues.set(address, rest);
    startNext!();
  } else freeSlots++;
}

const deriveKey = promisify<string, string, number, Buffer>(scrypt);

async function computeHash(c: Call, password: string, salt: string): Promise<Buffer> {
  await waitForTurn(getClientAddress(c));
  try {
    return await deriveKey(password, salt, 32);
  } finally {
    endTurn();
  }
}

export const hashPassword = (c: Call, password: string): Promise<string> =>
  withWaitingLimit(c, async () => {
    const salt = randomBytes(16).toString('hex');
    return `${salt}:${(await computeHash(c, password, salt)).toString('hex')}`;
  });

/** Checks a password. Takes equally long if the user doesn't exist or has none, so that the time reveals nothing. */
async function isCorrectPassword(c: Call, user: User | undefined, password: string): Promise<boolean> {
  const [salt = '', hash = ''] = user?.password?.split(':') ?? [];
  const computedHash = await computeHash(c, password, salt);
  return hash !== '' && timingSafeEqual(Buffer.from(hash, 'hex'), computedHash);
}

const getTotalKey = ({ id }: User) => `password/${id}`;

/** Passwords that are being checked, by account and IP address. */
const pendingChecks = new Map<string, Promise<boolean>>();

async function checkPassword(c: Call, user: User, password: string, limitKey: string): Promise<boolean> {
  try {
    const isCorrect = await isCorrectPassword(c, user, password);
    if (isCorrect) [limitKey, getTotalKey(user)].forEach(resetRateLimit);
    return isCorrect;
  } finally {
    pendingChecks.delete(limitKey);
  }
}

/** Resolves to whether the password is correct, or to undefined after too many wrong ones. */
export const verifyPassword = (c: Call, user: User | undefined, password: string): Promise<boolean | undefined> =>
  withWaitingLimit(c, async () => {
    if (!user) return isCorrectPassword(c, user, password);
    const limitKey = `${getTotalKey(user)}/${getClientAddress(c)}`;
    // Check one at a time, so that correct passwords that arrive together don't use up the tries.
    while (pendingChecks.has(limitKey)) await pendingChecks.get(limitKey);
    if (!consumeRateLimit(limitKey, MAX_WRONG_PASSWORDS)) return undefined;
    if (!consumeRateLimit(getTotalKey(user), MAX_WRONG_PASSWORDS_IN_TOTAL)) return undefined;
    const pendingCheck = checkPassword(c, user, password, limitKey);
    pendingChecks.set(limitKey, pendingCheck);
    return pendingCheck;
  });
