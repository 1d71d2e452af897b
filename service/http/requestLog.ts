import { createMiddleware } from 'hono/factory';
import { getUnixTime } from '../clock';
import { type Fields, joinRepeatedFields } from './params';
import type { Fault } from './pendingFaults';
import type { Call, Env } from './request';

/** A logged request, as tests can read it. */
export type LoggedRequest = {
  n: number;
  time: number;
  method: string;
  path: string;
  query: Fields;
  form: Fields;
  headers: Fields;
  user: number | null;
  /** null while the request is being handled, or if it got no response. */
  status: number | null;
  /** The prepared fault that was applied to the request. */
  fault: Fault | null;
};

/** The latest requests, the newest last. */
export const recentRequests: LoggedRequest[] = [];

export const recentAnalyticsEvents: { n: number; record: unknown }[] = [];

/** Log entries by request, so that `injectFaults` can add the fault. */
export const logEntryByRequest = new WeakMap<Call, LoggedRequest>();

const maxEntries = { requests: 2000, events: 5000 };
const secretFields = ['password', 'capcha', 'access_token', 'refresh_token', 'token', 'x-vl-api-key'];

const maskSecrets = (entries: Iterable<[string, string]>) =>
  Object.fromEntries(
    Object.entries(joinRepeatedFields(entries)).map(([name, value]) => [
      name,
      secretFields.includes(name) ? '***' : value,
    ]),
  );

export const logRequests = createMiddleware<Env>(async (c, next) => {
  const { method, path } = c.req;
  if (path.startsWith('/__test/')) return next();
  const entry: LoggedRequest = {
    n: (recentRequests.at(-1)?.n ?? 0) + 1,
    time: getUnixTime(),
    method,
    path,
    query: maskSecrets(c.var.query),
    form: maskSecrets(c.var.form),
    headers: maskSecrets(c.req.raw.headers),
    user: null,
    status: null,
    fault: null,
  };
  recentRequests.push(entry);
  recentRequests.splice(0, recentRequests.length - maxEntries.requests);
  logEntryByRequest.set(c, entry);
  await next();
  entry.user = c.var.user?.id ?? null;
  entry.status = typeof entry.fault?.drop === 'string' ? null : c.res.status;
});

export const logAnalyticsEvents = createMiddleware<Env>(async (c, next) => {
  await next();
  if (!c.res.ok) return;
  for (const record of (await c.req.json()) as unknown[])
    recentAnalyticsEvents.push({ n: (recentAnalyticsEvents.at(-1)?.n ?? 0) + 1, record });
  recentAnalyticsEvents.splice(0, recentAnalyticsEvents.length - maxEntries.events);
});
