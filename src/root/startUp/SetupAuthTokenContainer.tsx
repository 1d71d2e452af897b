import { memo, type PropsWithChildren, useEffect, useState } from 'react';
import { decodeJWS, wait } from '@/core';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { reportEvent } from '@/reporting';
import { getStoreValue, store } from '@/store';

const minute = 60_000;
const minLifetime = 15 * minute;
/** Time in ms after which the app opens even if the token is still being refreshed. Requests wait for the new token. */
const refreshTimeout = 3000;

/** Refreshes a token that expires soon. Without a refresh token, this ends the session. */
async function refreshExpiringToken(token: string, refreshToken: string | null) {
  const timeLeft = Number(decodeJWS(token).exp) * 1000 - Date.now();
  if (!(timeLeft < minLifetime)) return;

  if (refreshToken) reportEvent('Dev: refresh token on start', { left_to_live: Math.round(timeLeft / minute) });
  else reportEvent('Dev: refresh token not found on start');
  await store.dispatch(authThunks.refreshToken(refreshToken));
}

/** Renders the app after checking the user's token and, if it expires soon, refreshing it. */
export const SetupAuthTokenContainer = memo(function SetupAuthTokenContainer({ children }: PropsWithChildren) {
  const [isReady, setIsReady] = useState(() => !getStoreValue(authStoreChunk.props.getToken));

  useEffect(() => {
    const token = getStoreValue(authStoreChunk.props.getToken);
    const markReady = () => setIsReady(true);
    if (!token) return markReady();
    const refreshPromise = refreshExpiringToken(token, getStoreValue(authStoreChunk.props.getRefreshToken));
    Promise.race([refreshPromise, wait(refreshTimeout)]).then(markReady, markReady);
  }, []);

  return isReady ? children : null;
});
