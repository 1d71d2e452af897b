import { memo, type PropsWithChildren, useEffect, useState } from 'react';
import { decodeJWS, wait } from '@/core';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { authThunks } from '@/modules/auth/authThunks';
import { reportEvent } from '@/reporting';
import { getStoreValue, store } from '@/store';

const minute = 60_000;
const shortestLife = 15 * minute;
/** A renewal that takes longer goes on while the app opens: whatever needs the session waits for that one. */
const patience = 3000;

/** Renews a session that is about to end; what nothing can renew ends. */
async function checkToken(token: string, refreshToken: string | null) {
  const timeLeft = Number(decodeJWS(token).exp) * 1000 - Date.now();
  if (!(timeLeft < shortestLife)) return;

  if (refreshToken) reportEvent('Dev: refresh token on start', { left_to_live: Math.round(timeLeft / minute) });
  else reportEvent('Dev: refresh token not found on start');
  await store.dispatch(authThunks.refreshToken(refreshToken));
}

/** Holds the app back until the signed-in user's session is good for a while. */
export const SetupAuthTokenContainer = memo(function SetupAuthTokenContainer({ children }: PropsWithChildren) {
  const [isReady, setIsReady] = useState(() => !getStoreValue(authStoreChunk.props.getToken));

  useEffect(() => {
    const token = getStoreValue(authStoreChunk.props.getToken);
    const goOn = () => setIsReady(true);
    if (!token) return goOn();
    const checked = checkToken(token, getStoreValue(authStoreChunk.props.getRefreshToken));
    Promise.race([checked, wait(patience)]).then(goOn, goOn);
  }, []);

  return isReady ? children : null;
});
