import { createUUID } from '@platform';
import { authStorage } from './authStoreChunk';

const nameOf = (email: string) => `tourToken-${email.trim().toLowerCase()}`;

/**
 * The tour makes an account from an address alone, and the answer may never come. With this token whoever comes back to
 * the form with that address gets in, at any later start too.
 */
export function getOrCreateSignUpToken(email: string): string {
  const token = authStorage.get(nameOf(email), '') || createUUID();
  authStorage.set(nameOf(email), token);
  return token;
}

/** Whoever is in stays in. They alone: after a sign-out the address opens nothing to the next person on the device. */
export const deleteSignUpToken = (email: string) => authStorage.delete(nameOf(email));
