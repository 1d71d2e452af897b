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

/**
 * How many more passwords can be hashed now. At most two are hashed at once, since each blocks one of Node's four
 * worker threads for 0.05 s, and these threads also verify all tokens.
 */
let freeSlots = 2;
/** Passwords that are waiting to be hashed, by IP address. The addresses take turns, even if one of them has many. */
const queues = new Map<string, (() => void)[]>();

async function waitForTurn(address: string) {
  if (freeSlots) {
    freeSlots--;
    return;
  }
  const queue = queues.get(address) ?? [];
  if (queue.length >= MAX_WAITING) throw new ErrorResponse(429, 'Many people are signing in. Try again in a minute');
  await new Promise<void>((resolve) => queues.set(address, [...queue, resolve]));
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

async function runInTurn<Result>(address: string, work: () => Promise<Result>): Promise<Result> {
  await waitForTurn(address);
  try {
    return await work();
  } finally {
    endTurn();
  }
}

const deriveKey = promisify<string, string, number, Buffer>(scrypt);

export const hashPassword = (c: Call, password: string): Promise<string> =>
  runInTurn(getClientAddress(c), async () => {
    const salt = randomBytes(16).toString('hex');
    return `${salt}:${(await deriveKey(password, salt, 32)).toString('hex')}`;
  });

/**
 * Resolves to whether the password is correct, or to undefined after too many wrong ones. Always takes equally long,
 * even if the user doesn't exist or has no password, so that the time reveals nothing.
 */
export function verifyPassword(c: Call, user: User | undefined, password: string): Promise<boolean | undefined> {
  const address = getClientAddress(c);
  return runInTurn(address, async () => {
    const totalKey = `password/${user?.id}`;
    const limitKey = `${totalKey}/${address}`;
    const isAllowed =
      !user ||
      (consumeRateLimit(limitKey, MAX_WRONG_PASSWORDS) && consumeRateLimit(totalKey, MAX_WRONG_PASSWORDS_IN_TOTAL));
    const [salt = '', hash = ''] = user?.password?.split(':') ?? [];
    const computedHash = await deriveKey(password, salt, 32);
    if (!isAllowed) return undefined;
    const isCorrect = hash !== '' && timingSafeEqual(Buffer.from(hash, 'hex'), computedHash);
    if (isCorrect) [limitKey, totalKey].forEach(resetRateLimit);
    return isCorrect;
  });
}
