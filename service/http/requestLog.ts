import { createMiddleware } from 'hono/factory';
import { now } from '../clock';
import { state } from '../state';
import type { Rule } from './faults';
import type { Env } from './request';

type Fields = Record<string, string>;

/** What tests may read about a request. */
export type SentRequest = {
  n: number;
  time: number;
  method: string;
  path: string;
  query: Fields;
  form: Fields;
  headers: Fields;
  user: number | null;
  /** null while the answer is on its way, or when there was none. */
  status: number | null;
  /** The prepared fault that it met. */
  fault: Rule | null;
};
export type SentEvent = { n: number; record: unknown };

const kept = 2000;
const secret = ['password', 'capcha', 'access_token', 'refresh_token', 'token', 'x-vl-api-key'];

/** Repeated fields are joined by commas. */
export function fieldsOf(entries: Iterable<[string, string]>): Fields {
  const fields: Fields = {};
  for (const [name, value] of entries) fields[name] = name in fields ? `${fields[name]},${value}` : value;
  return fields;
}

const masked = (entries: Iterable<[string, string]>) =>
  Object.fromEntries(
    Object.entries(fieldsOf(entries)).map(([name, value]) => [name, secret.includes(name) ? '***' : value]),
  );

export const logRequests = createMiddleware<Env>(async (c, next) => {
  const { method, path } = c.req;
  if (path.startsWith('/__test/')) return next();
  const entry: SentRequest = {
    n: (state.requests.at(-1)?.n ?? 0) + 1,
    time: now(),
    method,
    path,
    query: masked(c.var.query),
    form: masked(c.var.form),
    headers: masked(c.req.raw.headers),
    user: null,
    status: null,
    fault: null,
  };
  const { requests } = state;
  requests.push(entry);
  requests.splice(0, requests.length - kept);
  c.set('log', entry);
  await next();
  entry.user = c.var.user?.id ?? null;
  entry.status = typeof entry.fault?.drop === 'string' ? null : c.res.status;
});
