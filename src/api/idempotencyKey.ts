import { createUUID } from '@platform';

export const isWriteMethod = (method: string) => ['POST', 'PUT', 'DELETE'].includes(method.toUpperCase());

/** Returns the `Idempotency-Key` header of a change. Without a `key` from the caller, creates a new one. */
export const createIdempotencyKey = (method: string, key: string = createUUID()) =>
  isWriteMethod(method) ? `"${key}"` : undefined;
