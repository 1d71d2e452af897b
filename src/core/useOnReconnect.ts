import { useValues } from '@/store';
import { getIsOffline } from './systemStoreChunk';
import { useDidUpdate } from './useDidUpdate';

/** Calls `action` each time the device is back online. */
export function useOnReconnect(action: () => void) {
  const [isOffline] = useValues([getIsOffline]);
  useDidUpdate(() => {
    if (!isOffline) action();
  }, [isOffline]);
}
