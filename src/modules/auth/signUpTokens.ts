import { createUUID } from '@platform';
import { authStorage } from './authStoreChunk';

const getStorageKey = (email: string) => `tourToken-${email.trim().toLowerCase()}`;

/**
 * Returns a token for a sign-up with only an email address. If the response gets lost, the user can submit the form
 * again: the same token gives them access to the new account, even after a restart.
 */
export function getOrCreateSignUpToken(email: string): string {
  const token = authStorage.get(getStorageKey(email), '') || createUUID();
  authStorage.set(getStorageKey(email), token);
  return token;
}

/** Deletes the token, so that the next person on the device can't open the account with just its email address. */
export const deleteSignUpToken = (email: string) => authStorage.delete(getStorageKey(email));
