/**
 * Clients repeat a change if its response was lost, but the change must only be applied once. So they identify it by an
 * `Idempotency-Key`, as in an IETF draft. The transaction of the change also stores the response, or the id of what was
 * created.
 */

import { createHmac } from 'node:crypto';
import { createMiddleware } from 'hono/factory';
import { getUnixTime } from '../clock';
import { db, queryFirstRow, hasUncommittedChanges, type Query, executeUpdate } from '../database/database';
import type { NewRow } from '../database/schema';
import { encryptText, decryptText } from './encryption';
import { getClientAddress, consumeRateLimit, createIdWithinLimit } from './rateLimits';
import { type Call, type Env, requireUser } from './request';
import { getTokenSubject } from './tokens';

const LIFE = 24 * 3600;
const MOST = 100_000;
/**
 * Maximum number of responses stored per user or IP address in ten minutes, so that a client in a loop can't quickly
 * push out the responses of others.
 */
const MOST_AT_ONCE = 1000;

/** Requests that are being handled, by hashed key. */
const underWay = new Map<string, Promise<void>>();

const hash = (key: string, ...content: string[]) => createHmac('sha256', key).update(JSON.stringify(content)).digest();

/** Lists what must be the same in a repeated request. The token can change in between. */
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

/** Responds to a successful change. A repeat with the same `Idempotency-Key` gets this response and changes nothing. */
export function done(c: Call, answer: object = {}) {
  const { keyed, user } = c.var;
  if (keyed && hasUncommittedChanges() && consumeRateLimit(`answers/${user?.id ?? getClientAddress(c)}`, MOST_AT_ONCE))
    remember({ id: keyed.id, answer: encryptText(JSON.stringify(answer), keyed.secret) });
  return c.json(answer);
}

/**
 * Returns an id for something that the signed-in user creates. A repeated request gets the same id, even if its text
 * has changed, and the caller then updates the existing entry. If that entry is no longer among `known`, the id is new.
 */
export function createIdempotentId(c: Call, known: Query<{ id: number }>): number {
  const { keyed } = c.var;
  const made = keyed?.made && queryFirstRow(known.where('id', '=', keyed.made));
  if (made) return made.id;
  const id = createIdWithinLimit(requireUser(c).id);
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
  // The response can contain a session, so only an identical request can decrypt it. Other requests with this key are
  // handled as new ones.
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
