/** Under which names the service answers, and to which pages. */

import type { MiddlewareHandler } from 'hono';
import { cors } from 'hono/cors';
import { forbidden, Refusal } from './refusals';

const loopback = /^(localhost|.+\.localhost|127(\.\d+){3}|\[::1\])$/;

/** Any web site can point a name of its own at this machine, and would then be one origin with the service. */
export const checkHost =
  (allowed: string[]): MiddlewareHandler =>
  (c, next) => {
    if (!URL.canParse(c.req.url)) throw new Refusal(400, 'The Host header is no name');
    const { hostname } = new URL(c.req.url);
    if (loopback.test(hostname) || allowed.includes(hostname)) return next();
    throw forbidden(`This service doesn't answer as ${hostname}. ALLOWED_HOSTS lists its names.`);
  };

/** For an app that is served from elsewhere. */
export function allowOrigins(allowed: string[]): MiddlewareHandler {
  if (!allowed.length) return (_c, next) => next();
  const allowMethods = ['GET', 'HEAD', 'POST', 'PUT', 'DELETE', 'OPTIONS'];
  const answerBrowser = cors({ origin: allowed, allowMethods, maxAge: 7200 });
  return async (c, next) => {
    // The API has OPTIONS requests of its own; only a browser's question names another method.
    if (c.req.header('Access-Control-Request-Method')) return answerBrowser(c, next);
    await next();
    const origin = c.req.header('Origin') ?? '';
    c.header('Vary', 'Origin', { append: true });
    if (!allowed.includes(origin)) return;
    c.header('Access-Control-Allow-Origin', origin);
    c.header('Access-Control-Expose-Headers', '*');
  };
}
