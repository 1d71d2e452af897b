import { useEffect } from 'react';
import { onStorageChangeInOtherTab } from '@platform';
import { crashReporter } from '@/modules/analytics/crashReporter';
import { getIsAuthorized, getUserId } from '@/modules/auth/authStoreChunk';
import { followOtherTab } from '@/modules/auth/sessionThunks';
import { reloadStoredValues, store, useValues } from '@/store';

function handleStorageChange(storageKey: string) {
  followOtherTab();
  store.dispatch(reloadStoredValues(storageKey));
}

/** Switches the user and reloads stored values after changes in other tabs. Tells the crash reporter the user's id. */
export function AuthChangeContainer() {
  const [isAuthorized, id] = useValues([getIsAuthorized, getUserId]);
  const userId = (isAuthorized && id) || undefined;
  useEffect(() => {
    // The user may have changed in another tab while this one was in the background.
    followOtherTab();
    return onStorageChangeInOtherTab(handleStorageChange);
  }, []);
  useEffect(() => crashReporter.setUserId(userId), [userId]);
  return null;
}
