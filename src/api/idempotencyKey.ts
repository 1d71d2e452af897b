import { createUUID } from '@platform';

export const isWriteMethod = (method: string) => ['POST', 'PUT', 'DELETE'].includes(method.toUpperCase());

/** Returns the idempotency key of a change. `made` is the id of what the change creates, if it creates something. */
export const createIdempotencyKey = (method: string, made: string = createUUID()) =>
  isWriteMethod(method) ? `"${made}"` : undefined;
