import { getStoreValue, store } from '@/store';
import { authStoreChunk, getIsAuthorized } from './authStoreChunk';

export interface GuestOptions {
  /** Called before a guest is asked to sign in, for example to close a sheet. */
  beforeSignIn?: () => void;
  /** Whether to wait until a sheet has closed before the sign-in modal opens. */
  shouldWaitForSheet?: boolean;
}

const sheetCloseDelay = 150;

/** Runs an action and returns its result. A guest is asked to sign in, and the action runs after the sign-in. */
export function runWhenSignedIn<Result>(action: () => Result, { beforeSignIn, shouldWaitForSheet }: GuestOptions = {}) {
  if (getStoreValue(getIsAuthorized)) return action();
  beforeSignIn?.();
  const openSignInModal = () => store.dispatch(authStoreChunk.actions.presentAuthModal(() => void action()));
  if (shouldWaitForSheet) setTimeout(openSignInModal, sheetCloseDelay);
  else openSignInModal();
  return undefined;
}
