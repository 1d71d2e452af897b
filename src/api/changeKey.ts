import { createUUID } from '@platform';

export const isChange = (method: string) => ['POST', 'PUT', 'DELETE'].includes(method.toUpperCase());

/**
 * The service does a change once, however often it comes under one key. Its sendings within one call always share one;
 * what makes something brings the key of that along (`made`), and has it again at the next try.
 */
export const getChangeKey = (method: string, made: string = createUUID()) =>
  isChange(method) ? `"${made}"` : undefined;
