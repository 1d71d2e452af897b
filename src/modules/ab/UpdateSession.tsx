import { useEffect } from 'react';
import { abStoreChunk, systemStoreChunk } from '@/core';
import { useActions, useValues } from '@/store';
import { updateSession } from './abThunks';

/** Maximum delay of a timer in ms. Timers with a longer delay fire at once. */
const maxTimerDelay = 2 ** 31 - 1;

/** Starts an analytics session if there is none, and renews it regularly while the app is in the foreground. */
export function UpdateSession() {
  const [appState, { expireDuration }, network] = useValues([
    systemStoreChunk.props.getAppState,
    abStoreChunk.props.getSession,
    systemStoreChunk.props.getNetwork,
  ]);
  const { refresh } = useActions({ refresh: updateSession });
  const isConnected = !!network?.isConnected;

  useEffect(() => {
    if (!expireDuration) {
      if (isConnected) void refresh();
      return;
    }
    if (appState !== 'active') return;
    const timer = setInterval(() => void refresh(), Math.min(expireDuration * 1000, maxTimerDelay));
    return () => clearInterval(timer);
  }, [appState, expireDuration, isConnected, refresh]);

  return null;
}
