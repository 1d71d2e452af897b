import { useDidUpdate } from '@/core';
import { useValues } from '@/store';
import { getIsAuthorized } from './authStoreChunk';

/** For a page that shows what depends on its reader, such as a heart: a guest who signs in on it sees their own. */
export function useOnSignIn(refresh: () => void) {
  const [isAuthorized] = useValues([getIsAuthorized]);
  useDidUpdate(() => {
    if (isAuthorized) refresh();
  }, [isAuthorized]);
}
