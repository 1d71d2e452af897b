import { setupApi } from '@/api';
import { legacyReducers } from '@/legacy/legacyReducers';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { injectAppState } from '@/root/appState';
import { getStoreValue, setLegacyReducers } from '@/store';

/** For tests: the state that the whole app knows and the way to the service, as the start of the app sets them up. */
export function prepareApp() {
  setLegacyReducers(legacyReducers);
  injectAppState();

  const { getRefreshToken, getToken, getTokenExpiresAt } = authStoreChunk.props;
  setupApi({
    token: {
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
