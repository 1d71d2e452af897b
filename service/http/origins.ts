/** Checks the host name and the origin of requests. */

import type { MiddlewareHandler } from 'hono';
import { cors } from 'hono/cors';
import { forbidden, Refusal } from './refusals';

const loopback = /^(localhost|.+\.localhost|127(\.\d+){3}|\[::1\])$/;

/** Rejects unknown host names. Otherwise, a website could point its own name at this machine and read all responses. */
export const checkHost =
  (allowed: string[]): MiddlewareHandler =>
  (c, next) => {
    if (!URL.canParse(c.req.url)) throw new Refusal(400, "The Host header isn't a valid name");
    const { hostname } = new URL(c.req.url);
    if (loopback.test(hostname) || allowed.includes(hostname)) return next();
    throw forbidden(`This service can't be opened as ${hostname}. To allow this name, add it to ALLOWED_HOSTS.`);
  };

/** Sends CORS headers, for an app that is served from another origin. */
export function allowOrigins(allowed: string[]): MiddlewareHandler {
  if (!allowed.length) return (_c, next) => next();
  const allowMethods = ['GET', 'HEAD', 'POST', 'PUT', 'DELETE', 'OPTIONS'];
  const answerBrowser = cors({ origin: allowed, allowMethods, maxAge: 7200 });
  return async (c, next) => {
    // The API has its own OPTIONS endpoints. Only a browser's preflight request has this header.
    if (c.req.header('Access-Control-Request-Method')) return answerBrowser(c, next);
    await next();
    const origin = c.req.header('Origin') ?? '';
    c.header('Vary', 'Origin', { append: true });
    if (!allowed.includes(origin)) return;
    c.header('Access-Control-Allow-Origin', origin);
    c.header('Access-Control-Expose-Headers', '*');
  };
}
