import { createHash } from 'node:crypto';
import { createMiddleware } from 'hono/factory';
import { matchedRoutes } from 'hono/route';
import { getCurrentTime } from '../clock';
import { notFound, ErrorResponse } from './errorResponses';
import type { Env } from './request';
import { findUserByToken } from './tokens';

/** Returns the API key that a client must send. It changes every hour. */
export function computeApiKey(clientId: string, time = getCurrentTime()) {
  const date = new Date(time);
  const dateAndHour = `${date.toISOString().slice(0, 10)}:${date.getUTCHours()}`;
  return createHash('sha256').update(`${clientId}:${dateAndHour}`).digest('hex');
}

/** Matches valid client ids. Guests' data is stored under these ids, so they can't be longer than those of the app. */
const clientIdPattern = /^[^/]{1,32}$/;

const pathsWithoutKey = ['/v2/common/hello'];
const pathsWithoutToken = [...pathsWithoutKey, '/v2/auth/refresh'];

/** Rejects API requests with an unknown path or without the current API key. */
export const checkApiKey = createMiddleware<Env>(async (c, next) => {
  c.header('Cache-Control', 'no-store');
  const { path } = c.req;
  if (matchedRoutes(c).every(({ method }) => method === 'ALL')) throw notFound('Path');
  if (!pathsWithoutKey.includes(path)) {
    const { clientId } = c.var;
    if (!clientIdPattern.test(clientId) || c.req.header('X-VL-API-KEY') !== computeApiKey(clientId))
      throw new ErrorResponse(498, 'Wrong request key');
  }
  await next();
});

/** Finds the user of a request with a token. Rejects the request if the token isn't valid. */
export const authenticateUser = createMiddleware<Env>(async (c, next) => {
  const token = c.var.query.get('token');
  if (token && !pathsWithoutToken.includes(c.req.path)) c.set('user', await findUserByToken(c, token));
  await next();
});
