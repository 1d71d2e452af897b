import { useEffect } from 'react';
import { onStorageChangeInOtherTab } from '@platform';
import { crashReporter } from '@/modules/analytics/crashReporter';
import { getIsAuthorized, getUserId } from '@/modules/auth/authStoreChunk';
import { sessionThunks } from '@/modules/auth/sessionThunks';
import { reloadStoredValues, store, useValues } from '@/store';

function followOtherTab(storageKey: string) {
  store.dispatch(sessionThunks.followOtherTab());
  store.dispatch(reloadStoredValues(storageKey));
}

/** Whoever signs in or out in another tab does so here too, and the crash reporter knows who is there. */
export function AuthChangeContainer() {
  const [isAuthorized, id] = useValues([getIsAuthorized, getUserId]);
  const userId = (isAuthorized && id) || undefined;
  useEffect(() => {
    // This tab may have waited in the background since it was opened.
    store.dispatch(sessionThunks.followOtherTab());
    return onStorageChangeInOtherTab(followOtherTab);
  }, []);
  useEffect(() => crashReporter.setUserId(userId), [userId]);
  return null;
}
