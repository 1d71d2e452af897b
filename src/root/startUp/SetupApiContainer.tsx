import { type PropsWithChildren, useLayoutEffect } from 'react';
import { apiEndpoints, setupApi } from '@/api';
import { abStoreChunk, getUnifiedId } from '@/core';
import { updateUnifiedId } from '@/modules/ab/abThunks';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { AppsFlyerService } from '@/modules/links/AppsFlyerService';
import { navigationStoreChunk } from '@/modules/navigation/navigationStoreChunk';
import { getStoreValue, store, useValues } from '@/store';

const { getToken, getTokenExpiresAt, getRefreshToken } = authStoreChunk.props;
const { setToken, setRefreshToken } = authStoreChunk.actions;
const { getIsUnifiedIdLoading, getSession } = abStoreChunk.props;

/** Nobody signs in as somebody else, or needs a session to ask for the time. */
const needsNoToken = (path = '') => path.startsWith('/auth/') || path === apiEndpoints.commonHello;

/** Everything is read when a request is sent, so that none goes out with yesterday's token. */
const configureApi = () =>
  setupApi({
    token: {
      get: (url) => (needsNoToken(url) ? null : getStoreValue(getToken)),
      getExpiresAt: () => getStoreValue(getTokenExpiresAt),
      getRefresh: () => getStoreValue(getRefreshToken),
      set: (token) => void store.dispatch(setToken(token)),
      setRefresh: (token) => void store.dispatch(setRefreshToken(token)),
      requestRefresh: (...asked) => store.dispatch(authThunks.refreshTokenForRequest(...asked)),
    },
    headerParams: [
      { title: 'x-kv-client-screen', get: () => getStoreValue(navigationStoreChunk.props.getCurrentScreenName) },
      { title: 'x-kv-session-id', get: () => getStoreValue(getSession).id || null },
      { title: 'x-kv-unified-id', get: () => getUnifiedId() ?? null },
    ],
  });

/** Sets up the way to the service, and holds the app back until the device has tried to get its id there. */
export function SetupApiContainer({ children }: PropsWithChildren) {
  const [isUnifiedIdLoading] = useValues([getIsUnifiedIdLoading]);
  configureApi();
  // Not after the first paint: the whole app waits for the answer. Deleting the account resets all state, the flag too;
  // then the app below starts anew, as a guest's.
  useLayoutEffect(() => {
    if (isUnifiedIdLoading) void store.dispatch(updateUnifiedId());
  }, [isUnifiedIdLoading]);
  useLayoutEffect(() => () => AppsFlyerService.dispose(), []);
  return isUnifiedIdLoading ? null : children;
}
