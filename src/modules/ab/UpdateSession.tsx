import { useEffect } from 'react';
import { abStoreChunk, systemStoreChunk } from '@/core';
import { useActions, useValues } from '@/store';
import { updateSession } from './abThunks';

/** A timer that is set for longer ends at once. */
const longestTimer = 2 ** 31 - 1;

/** Gets a session while there is none, and renews it while the app is in front. */
export function UpdateSession() {
  const [appState, { expireDuration }, network] = useValues([
    systemStoreChunk.props.getAppState,
    abStoreChunk.props.getSession,
    systemStoreChunk.props.getNetwork,
  ]);
  const { renew } = useActions({ renew: updateSession });
  const isConnected = !!network?.isConnected;

  useEffect(() => {
    if (!expireDuration) {
      if (isConnected) void renew();
      return;
    }
    if (appState !== 'active') return;
    const timer = setInterval(() => void renew(), Math.min(expireDuration * 1000, longestTimer));
    return () => clearInterval(timer);
  }, [appState, expireDuration, isConnected, renew]);

  return null;
}
