import { getStoreValue, globalStorage, store } from '@/store';
import { authStoreChunk, getIsAuthorized } from './authStoreChunk';

/** Opens the sign-in for a guest, and stores that it was shown, so that the Scores tab doesn't open it again. */
export function inviteToSignIn() {
  globalStorage.set('authShowedAfterMigration', true);
  if (!getStoreValue(getIsAuthorized)) store.dispatch(authStoreChunk.actions.setIsVisible(true));
}
