import { createSignInReply } from './api/accounts/accounts';
import { findUser } from './api/objects';
import { resetDatabase } from './database/open';
import { badParams, ErrorResponse } from './http/errorResponses';
import { matchesPath, type Fault, pendingFaults } from './http/pendingFaults';
import { resetAllRateLimits } from './http/rateLimits';
import { type Call, createRouter } from './http/request';
import { recentAnalyticsEvents, recentRequests } from './http/requestLog';
import { createTokenPair } from './http/tokens';
import { resetSettings, settings } from './settings';

/** Endpoints with which tests prepare faults, read the received requests and change the service's state. */
export const testControlRoutes = createRouter();

/** Reads a JSON body. Rejects unknown fields, so that a typo in a test causes an error instead of being ignored. */
async function readBody<T extends object>(c: Call, knownFields: (keyof T & string)[]): Promise<Partial<T>> {
  const body: unknown = await c.req.json().catch(() => undefined);
  if (typeof body !== 'object' || body === null) throw badParams('Send a JSON object');
  const unknownField = Object.keys(body).find((name) => !(knownFields as string[]).includes(name));
  if (unknownField) throw badParams(`Unknown field ${unknownField}`);
  return body;
}

// Only accept JSON, because browsers don't let other websites send this content type without permission.
testControlRoutes.post('*', async (c, next) => {
  if (!c.req.header('Content-Type')?.startsWith('application/json'))
    throw new ErrorResponse(415, 'Send application/json');
  await next();
});

testControlRoutes.get('/next', (c) => c.json({ rules: pendingFaults }));

testControlRoutes.post('/next', async (c) => {
  const fault = await readBody<Fault>(c, [
    'method',
    'path',
    'where',
    'times',
    'skip',
    'delay_ms',
    'status',
    'code',
    'message',
    'body',
    'drop',
    'rate',
  ]);
  if (!fault.path) throw badParams('path is missing');
  pendingFaults.push({ times: 1, skip: 0, ...fault, path: fault.path });
  return c.json({});
});

testControlRoutes.get('/requests', (c) => {
  const { params } = c.var;
  const pattern = params.text('path') ?? '*';
  const method = params.text('method')?.toUpperCase();
  const after = params.number('after') ?? 0;
  return c.json({
    requests: recentRequests.filter(
      (request) => request.n > after && matchesPath(pattern, request.path) && (!method || method === request.method),
    ),
  });
});

testControlRoutes.get('/events', (c) => {
  const title = c.var.params.text('title');
  const after = c.var.params.number('after') ?? 0;
  return c.json({
    events: recentAnalyticsEvents.filter(
      ({ n, record }) => n > after && (!title || (record as { event?: string } | null)?.event === title),
    ),
  });
});

testControlRoutes.post('/reset', (c) => {
  resetDatabase();
  resetSettings();
  // Otherwise, this key would keep earlier sessions valid.
  delete process.env['TOKEN_KEY'];
  resetAllRateLimits();
  for (const list of [pendingFaults, recentRequests, recentAnalyticsEvents]) list.length = 0;
  return c.json({});
});

testControlRoutes.post('/session', async (c) => {
  type SessionOptions = { user: number; access_s: number; refresh_s: number };
  const { user: userId, ...lifetimes } = await readBody<SessionOptions>(c, ['user', 'access_s', 'refresh_s']);
  const user = findUser(Number(userId));
  return c.json({ ...createSignInReply(c, user), ...createTokenPair(user, lifetimes) });
});

testControlRoutes.post('/settings', async (c) => {
  type Settings = typeof settings;
  const { switches, experiments, rt_analytics, ...rest } = await readBody<Settings>(
    c,
    Object.keys(settings) as (keyof Settings)[],
  );
  Object.assign(settings, rest);
  Object.assign(settings.switches, switches);
  Object.assign(settings.experiments, experiments);
  Object.assign(settings.rt_analytics, rt_analytics);
  return c.json(settings);
});
