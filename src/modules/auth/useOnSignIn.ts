import { useDidUpdate } from '@/core';
import { useValues } from '@/store';
import { getIsAuthorized } from './authStoreChunk';

/** Calls `refresh` after a sign-in, for a screen with data that depends on the user, such as favorites. */
export function useOnSignIn(refresh: () => void) {
  const [isAuthorized] = useValues([getIsAuthorized]);
  useDidUpdate(() => {
    if (isAuthorized) refresh();
  }, [isAuthorized]);
}
