/**
 * A change whose answer was lost is sent again, and must be done once. So its sender names it in an `Idempotency-Key`, as a
 * draft of the IETF has it, and what came of it is remembered in the same transaction: what it was answered, or the id of
 * what it made.
 */

import { createHmac } from 'node:crypto';
import { createMiddleware } from 'hono/factory';
import { getUnixTime } from '../clock';
import { db, queryFirstRow, hasUncommittedChanges, type Query, executeUpdate } from '../database/database';
import type { NewRow } from '../database/schema';
import { encryptText, decryptText } from './encryption';
import { getClientAddress, consumeRateLimit, createRateLimitedId } from './rateLimits';
import { type Call, type Env, requireUser } from './request';
import { getTokenSubject } from './tokens';

const LIFE = 24 * 3600;
const MOST = 100_000;
/** Of one person in ten minutes, so that nobody's loop makes the others' forgotten. */
const MOST_AT_ONCE = 1000;

/** The keys whose first request is being answered. */
const underWay = new Map<string, Promise<void>>();

const hash = (key: string, ...content: string[]) => createHmac('sha256', key).update(JSON.stringify(content)).digest();

/** Whose request it is doesn't change with the token. */
async function contentOf({ req, var: { query } }: Call) {
  const fields = [...query].filter(([name]) => name !== 'token');
  return [req.method, req.path, new URLSearchParams(fields).toString(), await req.text()];
}

function remember(outcome: Omit<NewRow<'answers'>, 'date'>) {
  executeUpdate(db.deleteFrom('answers').where('date', '<=', getUnixTime() - LIFE));
  executeUpdate(db.replaceInto('answers').values({ date: getUnixTime(), ...outcome }));
  const latest = db.selectFrom('answers').select(({ fn }) => fn.max('n').as('n'));
  executeUpdate(db.deleteFrom('answers').where('n', '<=', ({ eb }) => eb(latest, '-', MOST)));
}

/** Answers a change that is done. Whoever sends the same again gets this answer, and changes nothing. */
export function done(c: Call, answer: object = {}) {
  const { keyed, user } = c.var;
  if (keyed && hasUncommittedChanges() && consumeRateLimit(`answers/${user?.id ?? getClientAddress(c)}`, MOST_AT_ONCE))
    remember({ id: keyed.id, answer: encryptText(JSON.stringify(answer), keyed.secret) });
  return c.json(answer);
}

/**
 * An id for what the signed-in user makes. They may send it again in other words: then it is the id that they have got
 * already, as long as that stands among `known`, and what stands there gets the new words.
 */
export function createIdempotentId(c: Call, known: Query<{ id: number }>): number {
  const { keyed } = c.var;
  const made = keyed?.made && queryFirstRow(known.where('id', '=', keyed.made));
  if (made) return made.id;
  const id = createRateLimitedId(requireUser(c).id);
  if (keyed) remember({ id: keyed.id, made: id });
  return id;
}

export const handleIdempotencyKey = createMiddleware<Env>(async (c, next) => {
  const key = c.req.header('Idempotency-Key')?.replace(/^"(.*)"$/, '$1');
  if (!key || !['POST', 'PUT', 'DELETE'].includes(c.req.method)) return next();
  const token = c.var.query.get('token');
  const person = token ? await getTokenSubject(token) : '';
  if (person === undefined) return next();

  const id = hash(key, person).toString('base64');
  // Only the same request opens the answer, which may hold a session. Another one under the key is done.
  const secret = hash(key, ...(await contentOf(c)));
  while (underWay.has(id)) await underWay.get(id);

  const remembered = db.selectFrom('answers').selectAll().where('id', '=', id);
  const known = queryFirstRow(remembered.where('date', '>', getUnixTime() - LIFE));
  const answer = known?.answer && decryptText(known.answer, secret);
  if (answer) return c.body(answer, 200, { 'Content-Type': 'application/json' });

  c.set('keyed', { id, secret, made: known?.made });
  const work = next();
  underWay.set(id, work);
  await work.finally(() => underWay.delete(id));
});
