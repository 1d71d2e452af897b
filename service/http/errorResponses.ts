import type { Context } from 'hono';
import type { ContentfulStatusCode } from 'hono/utils/http-status';

const codes: Record<number, string> = {
  403: 'global.forbidden',
  404: 'global.not_found',
  422: 'global.bad_params',
  429: 'global.too_many_requests',
};

/** An error response. Can be thrown anywhere while a request is handled. */
export class ErrorResponse extends Error {
  constructor(
    readonly status: number,
    message: string,
    readonly code = codes[status] ?? 'unknown',
  ) {
    super(message);
  }
}

export const badParams = (message: string, code?: string) => new ErrorResponse(422, message, code);
export const forbidden = (message = "You aren't allowed to do this") => new ErrorResponse(403, message);
export const notFound = (name: string) => new ErrorResponse(404, `${name} not found`);

export function sendErrorResponse(c: Context, { status, code, message }: ErrorResponse) {
  return c.json({ code, message, error: { message } }, status as ContentfulStatusCode);
}
