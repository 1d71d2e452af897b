import type { Thunk } from '@/store';
import { authStoreChunk, getIsAuthorized } from './authStoreChunk';

/** Runs the action now, or for a guest once they have signed in. */
export const asSignedIn =
  (action: () => void): Thunk =>
  (dispatch, getState) => {
    if (getIsAuthorized(getState())) action();
    else dispatch(authStoreChunk.actions.presentAuthModal(action));
  };
