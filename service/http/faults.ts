import { RESPONSE_ALREADY_SENT } from '@hono/node-server/utils/response';
import { createMiddleware } from 'hono/factory';
import type { ContentfulStatusCode } from 'hono/utils/http-status';
import { wait } from '../clock';
import { sendErrorResponse, ErrorResponse } from './errorResponses';
import { consumeMatchingFault } from './pendingFaults';
import type { Call, Env } from './request';
import { logEntryByRequest } from './requestLog';

/** Closes the connection without a response. In tests without a socket, `fetch` fails instead. */
function closeConnection({ env }: Call) {
  if (!env?.outgoing) return Response.error();
  env.outgoing.destroy();
  return RESPONSE_ALREADY_SENT;
}

/** Returns a copy of the response that is sent slowly or cut off. Its `Content-Length` is that of the full response. */
async function sendSlowly({ env }: Call, response: Response, { rate = Infinity, end = Infinity }) {
  const bytes = new Uint8Array(await response.arrayBuffer());
  const chunkSize = rate < Infinity ? Math.ceil(rate / 10) : 65_536;
  let offset = 0;
  const body = new ReadableStream<Uint8Array>({
    async pull(controller) {
      if (offset >= bytes.length) return controller.close();
      if (offset >= end) {
        await wait(20); // let the sent bytes leave first
        return env?.outgoing ? void env.outgoing.destroy() : controller.error(new TypeError('Connection lost'));
      }
      if (offset && rate < Infinity) await wait(100);
      const chunk = bytes.subarray(offset, Math.min(end, offset + chunkSize));
      offset += chunk.length;
      controller.enqueue(chunk);
    },
  });
  const headers = new Headers(response.headers);
  headers.set('Content-Length', String(bytes.length));
  return new Response(body, { status: response.status, headers });
}

/** Applies the fault that a test has prepared for a request. */
export const injectFaults = createMiddleware<Env>(async (c, next) => {
  const fault = c.req.path.startsWith('/__test/') ? undefined : consumeMatchingFault(c);
  if (!fault) return next();
  logEntryByRequest.get(c)!.fault = { ...fault };
  const { status, code, message = 'Prepared by a test', body, delay_ms, drop, rate } = fault;

  if (drop !== 'before') {
    if (body !== undefined) {
      const contentType = body.startsWith('<') ? 'text/html' : 'application/octet-stream';
      c.res = c.body(body, (status ?? 200) as ContentfulStatusCode, { 'Content-Type': contentType });
    } else if (status) c.res = sendErrorResponse(c, new ErrorResponse(status, message, code));
    else await next();
  }
  if (delay_ms) await wait(delay_ms);
  if (drop === 'before' || drop === 'after') {
    c.res = undefined;
    c.res = closeConnection(c);
  } else if (drop !== undefined || rate) {
    const response = c.res;
    c.res = undefined;
    c.res = await sendSlowly(c, response, { rate, end: drop });
  }
});
