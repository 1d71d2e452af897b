import { runInOneTab } from '@platform';
import { apiStoreChunk, handleError, storeServerTime, retryLostRequest } from '@/api';
import { sendEvents } from '@/modules/analytics/eventBuffer';
import { updateRecentlyScores } from '@/modules/explore/viewUpload';
import { reportEvent } from '@/reporting';
import { createModuleState, switchUser, globalStorage, store, type Thunk } from '@/store';
import { extractExpirationDate } from './authConverters';
import { authServices, RefreshTokenExpiredError } from './authServices';
import { authStoreChunk, getHasSessionEnded } from './authStoreChunk';

const { endSession, setAuthMethods, setPartialFieldsCustom } = authStoreChunk.actions;

type RefreshToken = string | null | undefined;

/** Only the service ends a session: after weeks without a network the user's things still open. */
async function requestTokens(refreshToken: RefreshToken) {
  if (!refreshToken) throw new RefreshTokenExpiredError();
  return authServices.refreshToken(refreshToken);
}

/** The user may sign out, another one in, or another tab renew the session meanwhile; then the answer concerns nobody. */
const renewSession =
  (refreshToken: RefreshToken): Thunk<Promise<void>> =>
  (dispatch, getState) => {
    const renewed = authStoreChunk.props.getToken(getState());
    const isOver = () => {
      dispatch(authStoreChunk.reloadStoredValues());
      return authStoreChunk.props.getToken(getState()) !== renewed;
    };
    return runInOneTab('session renewal', async () => {
      // A guest has none.
      if (isOver() || !renewed || getHasSessionEnded(getState())) return;
      // Whoever asks once more may have been overtaken: the service would take a spent token for the session's end.
      if (refreshToken && refreshToken !== authStoreChunk.props.getRefreshToken(getState())) return;
      try {
        const { token, refresh_token } = await requestTokens(refreshToken);
        if (isOver()) return;
        // In one write, so that no other tab meets the new token beside the spent one.
        const tokenExpiresAt = extractExpirationDate(token);
        dispatch(setPartialFieldsCustom({ token, tokenExpiresAt, refreshToken: refresh_token }));
      } catch (error) {
        if (!(error instanceof RefreshTokenExpiredError)) throw error;
        if (isOver()) return;
        reportEvent('Dev: force logout');
        // Whoever was at something finds it again, once they are back, in another tab too.
        dispatch(endSession());
      }
    });
  };

const session = createModuleState('user', () => ({
  /** A refresh token works once: whoever needs a new session meanwhile waits for the same one. */
  renewal: undefined as Promise<void> | undefined,
}));

/** Ends when nobody's session waits for them to come back. */
const whenBack = () =>
  new Promise<void>((resolve) => {
    function check() {
      if (getHasSessionEnded(store.getState())) return;
      unsubscribe();
      resolve();
    }
    const unsubscribe = store.subscribe(check);
    check();
  });

const serverValues = createModuleState('device', () => ({
  /** True from the start of a request until one has succeeded. */
  areMissing: false,
  lastRequest: undefined as Promise<void> | undefined,
}));

const requestServerValues = (): Thunk<Promise<void>> => async (dispatch) => {
  serverValues.areMissing = true;
  try {
    const reply = await authServices.getAuthMethodsAvailable();
    serverValues.areMissing = false;
    storeServerTime(reply);
    const mobile = reply.serviceSettings?.externalServices?.mobile;
    if (!mobile) return;
    dispatch(
      setAuthMethods({
        isAppleAvailable: !!mobile['auth.apple'],
        isGoogleAvailable: !!mobile['auth.google'],
        isFacebookAvailable: !!mobile['auth.facebook'],
        isLegallyConsentAvailable: !!mobile['auth.consent'],
        consentScreenType: reply.consentScreenType ?? null,
      }),
    );
  } catch (error) {
    dispatch(apiStoreChunk.actions.setServerTimestamp(Date.now()));
    handleError(error);
  }
};

export const sessionThunks = {
  /** Fails when the session can't be renewed now; one that can't be saved ends. */
  refreshToken:
    (refreshToken: RefreshToken): Thunk<Promise<void>> =>
    (dispatch) =>
      (session.renewal ??= dispatch(renewSession(refreshToken)).finally(() => (session.renewal = undefined))),

  /** The same for a request: what the user has begun waits for them, also when their session has to begin anew. */
  refreshTokenForRequest:
    (refreshToken: RefreshToken, isPatient: boolean): Thunk<Promise<void>> =>
    async (dispatch) => {
      await retryLostRequest(() => dispatch(sessionThunks.refreshToken(refreshToken)), { retry: isPatient ? 1 : 0 });
      await whenBack();
    },

  /**
   * What the user keeps on the device stays for the next sign-in, all but the tokens. They are gone at once. Their last
   * views and events go out behind them, under their own name; views that don't get through wait for them too.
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

  /** Whoever has signed in or out in another tab has done so here too. */
  followOtherTab: (): Thunk => (dispatch) =>
    dispatch(switchUser(globalStorage.get('currentUserId', null as number | null))),

  /** Loads the service's time and the ways to sign in that it offers. */
  getServerValuesThunk: (): Thunk<Promise<void>> => (dispatch) =>
    (serverValues.lastRequest = dispatch(requestServerValues())),

  /** Before somebody signs up: the law may ask for consents that the app couldn't learn of at its start. */
  loadMissingServerValues: (): Thunk<Promise<void>> => async (dispatch) => {
    await serverValues.lastRequest;
    if (serverValues.areMissing) await dispatch(sessionThunks.getServerValuesThunk());
  },
};
