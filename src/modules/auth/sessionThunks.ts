import { inOneTab } from '@platform';
import { apiStoreChunk, handleError, keepServerTime } from '@/api';
import { wait } from '@/core';
import { sendEvents } from '@/modules/analytics/eventBuffer';
import { updateRecentlyScores } from '@/modules/explore/viewUpload';
import { reportEvent } from '@/reporting';
import { createModuleState, changePerson, globalStorage, type Thunk } from '@/store';
import { extractExpirationDate } from './authConverters';
import { authServices, RefreshTokenExpiredError } from './authServices';
import { authStoreChunk } from './authStoreChunk';

const { setAuthMethods, setForcedLogOut, setPartialFieldsCustom } = authStoreChunk.actions;

/** In ms: nobody waits longer for a sign-out. */
const longestWait = 2000;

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
      dispatch(authStoreChunk.reread());
      return authStoreChunk.props.getToken(getState()) !== renewed;
    };
    return inOneTab('session renewal', async () => {
      if (isOver()) return;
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
        await dispatch(sessionThunks.logout(true));
      }
    });
  };

const session = createModuleState('person', () => ({
  /** A refresh token works once: whoever needs a new session meanwhile waits for the same one. */
  renewal: undefined as Promise<void> | undefined,
}));

const serverValues = createModuleState('device', () => ({
  areMissing: false,
}));

export const sessionThunks = {
  /** Fails when the session can't be renewed now; one that can't be saved ends. */
  refreshToken:
    (refreshToken: RefreshToken): Thunk<Promise<void>> =>
    (dispatch) =>
      (session.renewal ??= dispatch(renewSession(refreshToken)).finally(() => (session.renewal = undefined))),

  /**
   * What the user keeps on the device stays for the next sign-in, all but the tokens. Their views and events go out
   * under their own name first; what doesn't get through in time waits for them too.
   */
  logout:
    (isForced = false): Thunk<Promise<void>> =>
    async (dispatch) => {
      try {
        if (!isForced) await Promise.race([Promise.all([updateRecentlyScores(), sendEvents()]), wait(longestWait)]);
        dispatch(setPartialFieldsCustom({ token: null, tokenExpiresAt: null, refreshToken: null }));
        dispatch(changePerson());
        if (isForced) dispatch(setForcedLogOut(true));
      } catch (error) {
        handleError(error);
      }
    },

  /** Whoever has signed in or out in another tab has done so here too. */
  followOtherTab: (): Thunk => (dispatch) =>
    dispatch(changePerson(globalStorage.get('currentUserId', null as number | null))),

  /** The service's time, and the ways to sign in that it offers. */
  getServerValuesThunk: (): Thunk<Promise<void>> => async (dispatch) => {
    try {
      const reply = await authServices.getAuthMethodsAvailable();
      serverValues.areMissing = false;
      keepServerTime(reply);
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
      serverValues.areMissing = true;
      dispatch(apiStoreChunk.actions.setServerTimestamp(Date.now()));
      handleError(error);
    }
  },

  /** Before somebody signs up: the law may ask for consents that the app couldn't learn of at its start. */
  loadMissingServerValues: (): Thunk => (dispatch) => {
    if (serverValues.areMissing) void dispatch(sessionThunks.getServerValuesThunk());
  },
};
