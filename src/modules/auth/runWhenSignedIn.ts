import { getStoreValue, store } from '@/store';
import { authStoreChunk, getIsAuthorized } from './authStoreChunk';

interface GuestOptions {
  /** Called before a guest is asked to sign in, for example to close a sheet. */
  onGuest?: () => void;
  /** Whether to wait until a sheet has closed before the sign-in modal opens. */
  afterSheet?: boolean;
}

const sheetLeaves = 150;

/** Runs an action and returns its result. A guest is asked to sign in, and the action runs after the sign-in. */
export function runWhenSignedIn<Result>(action: () => Result, { onGuest, afterSheet }: GuestOptions = {}) {
  if (getStoreValue(getIsAuthorized)) return action();
  onGuest?.();
  const askForSignIn = () => store.dispatch(authStoreChunk.actions.presentAuthModal(() => void action()));
  if (afterSheet) setTimeout(askForSignIn, sheetLeaves);
  else askForSignIn();
  return undefined;
}
