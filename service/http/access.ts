import { createHash } from 'node:crypto';
import { createMiddleware } from 'hono/factory';
import { matchedRoutes } from 'hono/route';
import { getCurrentTime } from '../clock';
import { notFound, Refusal } from './refusals';
import type { Env } from './request';
import { findUserByToken } from './tokens';

/** The key that a client must send: it changes every hour. */
export function createApiKey(clientId: string, time = getCurrentTime()) {
  const date = new Date(time);
  const hour = `${date.toISOString().slice(0, 10)}:${date.getUTCHours()}`;
  return createHash('sha256').update(`${clientId}:${hour}`).digest('hex');
}

/** As long as the app's own at most: what guests do is kept under it. */
const isClientId = /^[^/]{1,32}$/;

const withoutKey = ['/v2/common/hello'];
const withoutToken = [...withoutKey, '/v2/auth/refresh'];

/** What every API request must pass: a known path and the key of this hour. */
export const checkApiKey = createMiddleware<Env>(async (c, next) => {
  c.header('Cache-Control', 'no-store');
  const { path } = c.req;
  if (matchedRoutes(c).every(({ method }) => method === 'ALL')) throw notFound('Path');
  if (!withoutKey.includes(path)) {
    const { clientId } = c.var;
    if (!isClientId.test(clientId) || c.req.header('X-VL-API-KEY') !== createApiKey(clientId))
      throw new Refusal(498, 'Wrong request key');
  }
  await next();
});

/** A request with a token is a user's, as long as the token lives. */
export const authenticateUser = createMiddleware<Env>(async (c, next) => {
  const token = c.var.query.get('token');
  if (token && !withoutToken.includes(c.req.path)) c.set('user', await findUserByToken(c, token));
  await next();
});
