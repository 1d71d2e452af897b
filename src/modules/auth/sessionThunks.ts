import { runWithTabLock } from '@platform';
import { apiStoreChunk, handleError, storeServerTime } from '@/api';
import { sendEvents } from '@/modules/analytics/eventBuffer';
import { updateRecentlyScores } from '@/modules/analytics/viewUpload';
import { reportEvent } from '@/reporting';
import {
  createStateOutsideStore,
  getStoreValue,
  globalStorage,
  store,
  switchUser,
  type Thunk,
  waitForState,
} from '@/store';
import { extractExpirationDate } from './authConverters';
import { authServices, RefreshTokenExpiredError } from './authServices';
import { authStoreChunk, getHasSessionEnded } from './authStoreChunk';

const { endSession, setAuthMethods, setPartialFieldsCustom } = authStoreChunk.actions;

type RefreshToken = string | null | undefined;

/** Requests new tokens, however old the refresh token is. Only the service decides whether it's still valid. */
async function requestTokens(refreshToken: RefreshToken) {
  if (!refreshToken) throw new RefreshTokenExpiredError();
  return authServices.refreshToken(refreshToken);
}

/** Maximum time in ms to wait for another tab's token refresh. The service accepts a second one. */
const maxLockWait = 30_000;

/** Refreshes the tokens. Ignores the reply if the user has signed out or another tab was faster. */
function refreshSession(refreshToken: RefreshToken) {
  const initialToken = getStoreValue(authStoreChunk.props.getToken);
  const hasTokenChanged = () => {
    store.dispatch(authStoreChunk.reloadStoredValues());
    return getStoreValue(authStoreChunk.props.getToken) !== initialToken;
  };
  async function refreshTokens() {
    // Guests have no session.
    if (hasTokenChanged() || !initialToken || getStoreValue(getHasSessionEnded)) return;
    try {
      const { token, refresh_token } = await requestTokens(refreshToken);
      if (hasTokenChanged()) return;
      // Store both tokens at once, so that no other tab reads the new access token with the old refresh token.
      const tokenExpiresAt = extractExpirationDate(token);
      store.dispatch(setPartialFieldsCustom({ token, tokenExpiresAt, refreshToken: refresh_token }));
    } catch (error) {
      if (!(error instanceof RefreshTokenExpiredError)) throw error;
      if (hasTokenChanged()) return;
      reportEvent('Dev: force logout');
      // Don't sign the user out: their screens and data stay, even in other tabs. They are asked to sign in again.
      store.dispatch(endSession());
    }
  }
  return runWithTabLock('session renewal', refreshTokens, maxLockWait);
}

const session = createStateOutsideStore('user', () => ({
  /** The running token refresh. All callers share it: the old refresh token is invalid once the new tokens are used. */
  pendingRefresh: undefined as Promise<void> | undefined,
}));

const serverValues = createStateOutsideStore('device', () => ({ lastRequest: Promise.resolve(true) }));

/** Resolves to whether the request succeeds. */
async function requestServerValues() {
  try {
    const reply = await authServices.getAuthMethodsAvailable();
    storeServerTime(reply);
    const mobileServices = reply.serviceSettings?.externalServices?.mobile;
    if (!mobileServices) return true;
    store.dispatch(
      setAuthMethods({
        isAppleAvailable: !!mobileServices['auth.apple'],
        isGoogleAvailable: !!mobileServices['auth.google'],
        isFacebookAvailable: !!mobileServices['auth.facebook'],
        isLegallyConsentAvailable: !!mobileServices['auth.consent'],
        consentScreenType: reply.consentScreenType ?? null,
      }),
    );
    return true;
  } catch (error) {
    store.dispatch(apiStoreChunk.actions.setServerTimestamp(Date.now()));
    handleError(error);
    return false;
  }
}

export const sessionThunks = {
  /** Refreshes the tokens. If the refresh token isn't valid any more, ends the session. Rejects on any other error. */
  refreshToken:
    (refreshToken: RefreshToken): Thunk<Promise<void>> =>
    () =>
      (session.pendingRefresh ??= refreshSession(refreshToken).finally(() => (session.pendingRefresh = undefined))),

  /**
   * Signs the user out. Deletes their tokens from the device, but keeps their data for the next sign-in. Their last
   * events and score views are still sent in their name. Views that can't be sent now wait for their next sign-in.
   */
  logout: (): Thunk<Promise<void>> => async (dispatch, getState) => {
    try {
      if (!getHasSessionEnded(getState())) {
        void updateRecentlyScores();
        void sendEvents();
      }
      dispatch(switchUser());
    } catch (error) {
      handleError(error);
    }
  },

  /** Loads the service's time and the sign-in methods that it offers. */
  getServerValuesThunk: (): Thunk<Promise<boolean>> => () => (serverValues.lastRequest = requestServerValues()),
};

/** Refreshes the tokens for a request. If the session has ended, waits until the user signs in again or signs out. */
export async function refreshTokenForRequest(refreshToken: RefreshToken) {
  await store.dispatch(sessionThunks.refreshToken(refreshToken));
  await waitForState((state) => !getHasSessionEnded(state));
}

/** Signs in or out if the user has done so in another tab. */
export const followOtherTab = () =>
  store.dispatch(switchUser(globalStorage.get('currentUserId', null as number | null)));

/** Loads the service's settings if they couldn't be loaded before. A sign-up needs them to ask for legal consents. */
export async function loadMissingServerValues() {
  if (!(await serverValues.lastRequest)) await store.dispatch(sessionThunks.getServerValuesThunk());
}
