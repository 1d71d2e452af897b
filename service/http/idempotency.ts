/**
 * A change whose answer was lost is sent again, and must be done once. So its sender names it in an `Idempotency-Key`, as a
 * draft of the IETF has it, and what it led to is remembered together with the change: what it was answered, or the id of
 * what it made. Of that there is one for a key, with the words that came last, unless it has been deleted since.
 */

import { createHmac } from 'node:crypto';
import { createMiddleware } from 'hono/factory';
import { now } from '../clock';
import { db, first, hasChanges, run } from '../database/database';
import { addressOf, mayDo } from './bounds';
import type { Call, Env } from './request';
import { seal, unseal } from './sealed';
import { subjectOf } from './tokens';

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

function remember(id: string, answer: string) {
  run(db.deleteFrom('answers').where('date', '<=', now() - LIFE));
  run(db.replaceInto('answers').values({ id, date: now(), answer }));
  const latest = db.selectFrom('answers').select(({ fn }) => fn.max('n').as('n'));
  run(db.deleteFrom('answers').where('n', '<=', ({ eb }) => eb(latest, '-', MOST)));
}

/** What an endpoint answers in the transaction of its changes belongs to that transaction. */
function rememberAnswer(c: Call, id: string, secret: Buffer, person: string) {
  const answer = c.json;
  const known = c.var.madeId;
  c.json = ((body: object, ...rest: []) => {
    const { madeId } = c.var;
    const isNews = !rest.length && hasChanges() && (!madeId || madeId !== known);
    if (isNews && mayDo(`answers/${person || addressOf(c)}`, MOST_AT_ONCE)) {
      remember(id, madeId ? String(madeId) : seal(JSON.stringify(body), secret));
    }
    return answer(body, ...rest);
  }) as typeof answer;
}

export const answerOnce = createMiddleware<Env>(async (c, next) => {
  const key = c.req.header('Idempotency-Key')?.replace(/^"(.*)"$/, '$1');
  if (!key || !['POST', 'PUT', 'DELETE'].includes(c.req.method)) return next();
  const token = c.var.query.get('token');
  const person = token ? await subjectOf(token) : '';
  if (person === undefined) return next();

  const id = hash(key, person).toString('base64');
  // Only the same request opens the answer, which may hold a session. Another one under the key is done.
  const secret = hash(key, ...(await contentOf(c)));
  while (underWay.has(id)) await underWay.get(id);

  const known = first(db.selectFrom('answers').selectAll().where('id', '=', id));
  if (known && known.date > now() - LIFE) {
    const madeId = Number(known.answer);
    const answer = madeId ? undefined : unseal(known.answer, secret);
    if (answer !== undefined) return c.body(answer, 200, { 'Content-Type': 'application/json' });
    if (madeId) c.set('madeId', madeId);
  }

  rememberAnswer(c, id, secret, person);
  const work = next();
  underWay.set(id, work);
  await work.finally(() => underWay.delete(id));
});
