/*
 * Connects the API client to the session in the store, so tests sign in by dispatching a token.
 */
import { setupApi } from '@/api';
import { legacyReducers } from '@/legacy/legacyReducers';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { injectAppChunks } from '@/root/appChunks';
import { getStoreValue, setLegacyReducers } from '@/store';

/** Sets up the app-wide state and the API client for tests. Expired tokens aren't refreshed. */
export function prepareApp() {
  setLegacyReducers(legacyReducers);
  injectAppChunks();

  const { getRefreshToken, getToken, getTokenExpiresAt } = authStoreChunk.props;
  setupApi({
    token: {
      // The getters read the store at each call, so a token that a test sets later is used without
      // another setup.
      get: () => getStoreValue(getToken),
      getExpiresAt: () => getStoreValue(getTokenExpiresAt),
      getRefresh: () => getStoreValue(getRefreshToken),
      set: () => {},
      setRefresh: () => {},
      requestRefresh: async () => {},
    },
    headerParams: [],
  });
}
