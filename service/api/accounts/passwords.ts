import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto';
import { promisify } from 'node:util';
import type { User } from '../../database/schema';
import { addressOf } from '../../http/bounds';
import { Refusal } from '../../http/refusals';
import type { Call } from '../../http/request';

/** More than a school that signs in together. */
const MOST_WAITING = 200;

/** How many passwords from each address are waiting for their hash. */
const waiting = new Map<string, number>();
/** Two at a time: each takes a twentieth of a second of one of the four threads that also check everybody's tokens. */
const lanes: Promise<unknown>[] = [Promise.resolve(), Promise.resolve()];

const derive = promisify<string, string, number, Buffer>(scrypt);

async function hashOf(c: Call, password: string, salt: string): Promise<Buffer> {
  const address = addressOf(c);
  const before = waiting.get(address) ?? 0;
  if (before >= MOST_WAITING) throw new Refusal(429, 'Many people are signing in. Try again in a minute');
  waiting.set(address, before + 1);
  const hash = lanes.shift()!.then(() => derive(password, salt, 32));
  lanes.push(hash.catch(() => undefined));
  try {
    return await hash;
  } finally {
    const left = waiting.get(address)! - 1;
    if (left) waiting.set(address, left);
    else waiting.delete(address);
  }
}

export async function toKept(c: Call, password: string): Promise<string> {
  const salt = randomBytes(16).toString('hex');
  return `${salt}:${(await hashOf(c, password, salt)).toString('hex')}`;
}

/** It takes as long for an account without a password, or for nobody: a guesser learns nothing, and gets no faster. */
export async function isPasswordOf(c: Call, user: User | undefined, password: string): Promise<boolean> {
  const [salt = '', hash = ''] = user?.password?.split(':') ?? [];
  const given = await hashOf(c, password, salt);
  return hash !== '' && timingSafeEqual(Buffer.from(hash, 'hex'), given);
}
