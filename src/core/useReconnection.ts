import { useValues } from '@/store';
import { getIsOffline } from './systemStoreChunk';
import { useDidUpdate } from './useDidUpdate';

/** Calls `action` whenever the network is back. */
export function useReconnection(action: () => void) {
  const [isOffline] = useValues([getIsOffline]);
  useDidUpdate(() => {
    if (!isOffline) action();
  }, [isOffline]);
}
