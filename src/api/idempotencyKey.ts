import { createUUID } from '@platform';

export const isWriteMethod = (method: string) => ['POST', 'PUT', 'DELETE'].includes(method.toUpperCase());

/** Returns the `Idempotency-Key` header of a change. Without a key from the caller (`made`), creates a new one. */
export const createIdempotencyKey = (method: string, made: string = createUUID()) =>
  isWriteMethod(method) ? `"${made}"` : undefined;
