import type { Thunk } from '@/store';
import { authStoreChunk, getIsAuthorized } from './authStoreChunk';

interface GuestOptions {
  /** Comes before the sign-in: a sheet closes, an event is reported. */
  onGuest?: () => void;
  /** The sign-in comes when the sheet that asked for it has gone. */
  afterSheet?: boolean;
}

const sheetLeaves = 150;

/** Runs the action now, and answers what comes of it; or for a guest once they have signed in. */
export const runWhenSignedIn =
  <Result>(action: () => Result, { onGuest, afterSheet }: GuestOptions = {}): Thunk<Result | undefined> =>
  (dispatch, getState) => {
    if (getIsAuthorized(getState())) return action();
    onGuest?.();
    const askForSignIn = () => dispatch(authStoreChunk.actions.presentAuthModal(() => void action()));
    if (afterSheet) setTimeout(askForSignIn, sheetLeaves);
    else askForSignIn();
    return undefined;
  };
