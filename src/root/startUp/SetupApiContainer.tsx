import { type PropsWithChildren, useLayoutEffect } from 'react';
import { apiEndpoints, setupApi } from '@/api';
import { abStoreChunk, getUnifiedId } from '@/core';
import { updateUnifiedId } from '@/modules/ab/abThunks';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { refreshTokenForRequest } from '@/modules/auth/sessionThunks';
import { AppsFlyerService } from '@/modules/links/AppsFlyerService';
import { navigationStoreChunk } from '@/modules/navigation/navigationStoreChunk';
import { getStoreValue, store, useValues } from '@/store';

const { getToken, getTokenExpiresAt, getRefreshToken } = authStoreChunk.props;
const { setToken, setRefreshToken } = authStoreChunk.actions;
const { getIsUnifiedIdLoading, getSession } = abStoreChunk.props;

/** Whether a request is sent without a token, because it's for signing in or loads the service's time and settings. */
const isPublicPath = (path = '') => path.startsWith('/auth/') || path === apiEndpoints.commonHello;

/** Configures the API client. It reads the values for each request, so that none is sent with an old token. */
const configureApi = () =>
  setupApi({
    token: {
      get: (url) => (isPublicPath(url) ? null : getStoreValue(getToken)),
      getExpiresAt: () => getStoreValue(getTokenExpiresAt),
      getRefresh: () => getStoreValue(getRefreshToken),
      set: (token) => void store.dispatch(setToken(token)),
      setRefresh: (token) => void store.dispatch(setRefreshToken(token)),
      requestRefresh: refreshTokenForRequest,
    },
    headerParams: [
      { title: 'x-kv-client-screen', get: () => getStoreValue(navigationStoreChunk.props.getCurrentScreenName) },
      { title: 'x-kv-session-id', get: () => getStoreValue(getSession).id || null },
      { title: 'x-kv-unified-id', get: () => getUnifiedId() ?? null },
    ],
  });

/** Configures the API client and requests the installation's id. Then renders the app, even if the request failed. */
export function SetupApiContainer({ children }: PropsWithChildren) {
  const [isUnifiedIdLoading] = useValues([getIsUnifiedIdLoading]);
  configureApi();
  // The whole app waits for this request, so send it in a layout effect, which runs before the first paint. Deleting an
  // account resets `isUnifiedIdLoading`. Then this effect runs again, and the app remounts for a guest.
  useLayoutEffect(() => {
    if (isUnifiedIdLoading) void store.dispatch(updateUnifiedId());
  }, [isUnifiedIdLoading]);
  useLayoutEffect(() => () => AppsFlyerService.dispose(), []);
  return isUnifiedIdLoading ? null : children;
}
