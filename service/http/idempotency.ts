/**
 * Clients repeat a change if its response was lost, but the change must only be applied once. So they identify it by an
 * `Idempotency-Key`, as in an IETF draft. The transaction of the change also stores the response, or the id of what was
 * created.
 */

import { createHmac } from 'node:crypto';
import { createMiddleware } from 'hono/factory';
import { getUnixTime } from '../clock';
import { db, queryFirstRow, type Query, executeUpdate } from '../database/database';
import type { NewRow } from '../database/schema';
import { encryptText, decryptText } from './encryption';
import { getClientAddress, consumeRateLimit, createIdWithinLimit } from './rateLimits';
import { type Call, type Env, requireUser } from './request';
import { getTokenSubject } from './tokens';

const LIFETIME = 24 * 3600;
const MAX_RESPONSES = 100_000;
/**
 * Maximum number of responses stored per user or IP address in ten minutes, so that a client in a loop can't quickly
 * push out the responses of others.
 */
const MAX_RESPONSES_PER_CLIENT = 1000;

/** Requests that are being handled, by hashed key. */
const pendingRequests = new Map<string, Promise<void>>();

const computeHmac = (key: string, ...content: string[]) =>
  createHmac('sha256', key).update(JSON.stringify(content)).digest();

/** Lists what must be the same in a repeated request. The token can change in between. */
async function getRequestContent({ req, var: { query } }: Call) {
  const fields = [...query].filter(([name]) => name !== 'token');
  return [req.method, req.path, new URLSearchParams(fields).toString(), await req.text()];
}

function storeResult(result: Omit<NewRow<'answers'>, 'date'>) {
  executeUpdate(db.deleteFrom('answers').where('date', '<=', getUnixTime() - LIFETIME));
  executeUpdate(db.replaceInto('answers').values({ date: getUnixTime(), ...result }));
  const latestNumber = db.selectFrom('answers').select(({ fn }) => fn.max('n').as('n'));
  executeUpdate(db.deleteFrom('answers').where('n', '<=', ({ eb }) => eb(latestNumber, '-', MAX_RESPONSES)));
}

/** Responds to a successful change. A repeat with the same `Idempotency-Key` gets this response and changes nothing. */
export function done(c: Call, reply: object = {}) {
  const { idempotencyKey, user } = c.var;
  if (idempotencyKey && consumeRateLimit(`answers/${user?.id ?? getClientAddress(c)}`, MAX_RESPONSES_PER_CLIENT))
    storeResult({ id: idempotencyKey.id, answer: encryptText(JSON.stringify(reply), idempotencyKey.secret) });
  return c.json(reply);
}

/**
 * Returns an id for something that the signed-in user creates. A repeated request gets the same id, even if its text
 * has changed, and the caller then updates the entry. If it's no longer among `existingEntries`, the id is new.
 */
export function createIdempotentId(c: Call, existingEntries: Query<{ id: number }>): number {
  const { idempotencyKey } = c.var;
  const existingEntry =
    idempotencyKey?.createdId && queryFirstRow(existingEntries.where('id', '=', idempotencyKey.createdId));
  if (existingEntry) return existingEntry.id;
  const id = createIdWithinLimit(requireUser(c).id);
  if (idempotencyKey) storeResult({ id: idempotencyKey.id, made: id });
  return id;
}

export const handleIdempotencyKey = createMiddleware<Env>(async (c, next) => {
  const key = c.req.header('Idempotency-Key')?.replace(/^"(.*)"$/, '$1');
  if (!key || !['POST', 'PUT', 'DELETE'].includes(c.req.method)) return next();
  const token = c.var.query.get('token');
  const subject = token ? await getTokenSubject(token) : '';
  if (subject === undefined) return next();

  const id = computeHmac(key, subject).toString('base64');
  // The response can contain a session, so only an identical request can decrypt it. Other requests with this key are
  // handled as new ones.
  const secret = computeHmac(key, ...(await getRequestContent(c)));
  while (pendingRequests.has(id)) await pendingRequests.get(id);

  const storedResults = db.selectFrom('answers').selectAll().where('id', '=', id);
  const storedResult = queryFirstRow(storedResults.where('date', '>', getUnixTime() - LIFETIME));
  const reply = storedResult?.answer && decryptText(storedResult.answer, secret);
  if (reply) return c.body(reply, 200, { 'Content-Type': 'application/json' });

  c.set('idempotencyKey', { id, secret, createdId: storedResult?.made });
  const pendingRequest = next();
  pendingRequests.set(id, pendingRequest);
  await pendingRequest.finally(() => pendingRequests.delete(id));
});
