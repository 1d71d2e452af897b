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

/** Follows other tabs when they change the user or stored values. Tells the crash reporter who the user is. */
export function AuthChangeContainer() {
  const [isAuthorized, id] = useValues([getIsAuthorized, getUserId]);
  const userId = (isAuthorized && id) || undefined;
  useEffect(() => {
    // The user may have changed in another tab while this one was in the background.
    store.dispatch(sessionThunks.followOtherTab());
    return onStorageChangeInOtherTab(followOtherTab);
  }, []);
  useEffect(() => crashReporter.setUserId(userId), [userId]);
  return null;
}
