/** Checks the host name and the origin of requests. */

import type { MiddlewareHandler } from 'hono';
import { cors } from 'hono/cors';
import { forbidden, ErrorResponse } from './errorResponses';

const loopbackPattern = /^(localhost|.+\.localhost|127(\.\d+){3}|\[::1\])$/;

/**
 * Returns the origin of a request, as the client sees it. A proxy can connect over HTTP, but its clients use HTTPS:
 * browsers only run the app over HTTP on this computer.
 */
export function getClientOrigin({ origin, hostname }: URL) {
  return loopbackPattern.test(hostname) ? origin : origin.replace('http:', 'https:');
}

/** Rejects unknown host names. Otherwise, a website could point its own name at this machine and read all responses. */
export const checkHost =
  (allowedHosts: string[]): MiddlewareHandler =>
  (c, next) => {
    if (!URL.canParse(c.req.url)) throw new ErrorResponse(400, "The Host header isn't a valid name");
    const { hostname } = new URL(c.req.url);
    if (loopbackPattern.test(hostname) || allowedHosts.includes(hostname)) return next();
    throw forbidden(`This service can't be opened as ${hostname}. To allow this name, add it to ALLOWED_HOSTS.`);
  };

/** Sends CORS headers, for an app that is served from another origin. */
export function allowOrigins(allowedOrigins: string[]): MiddlewareHandler {
  if (!allowedOrigins.length) return (_c, next) => next();
  const handlePreflight = cors({
    origin: allowedOrigins,
    allowMethods: ['GET', 'HEAD', 'POST', 'PUT', 'DELETE', 'OPTIONS'],
    maxAge: 7200,
  });
  return async (c, next) => {
    // The API has its own OPTIONS endpoints. Only a browser's preflight request has this header.
    if (c.req.header('Access-Control-Request-Method')) return handlePreflight(c, next);
    await next();
    const origin = c.req.header('Origin') ?? '';
    c.header('Vary', 'Origin', { append: true });
    if (!allowedOrigins.includes(origin)) return;
    c.header('Access-Control-Allow-Origin', origin);
    c.header('Access-Control-Expose-Headers', '*');
  };
}
