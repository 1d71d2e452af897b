import { useEffect } from 'react';
import { onStoredElsewhere } from '@platform';
import { crashReporter } from '@/modules/analytics/crashReporter';
import { getIsAuthorized, getUserId } from '@/modules/auth/authStoreChunk';
import { sessionThunks } from '@/modules/auth/sessionThunks';
import { getStoreValue, globalStorage, reloadPersistedState, rereadStoredValues, store, useValues } from '@/store';

/** The user that the device and the crash reporter were last told of. */
let toldUserId: number | null = null;

function tell({ isKnownToDevice }: { isKnownToDevice: boolean }) {
  const userId = getStoreValue(getIsAuthorized) ? getStoreValue(getUserId) : null;
  if (userId === toldUserId) return;
  toldUserId = userId;
  if (!isKnownToDevice) globalStorage.set('currentUserId', userId ?? undefined);
  crashReporter.setUserId(userId ?? undefined);
}

/** A tab that follows writes no user back: by then the other one may be a step further. */
function followOtherTab(storageKey: string) {
  store.dispatch(sessionThunks.followOtherTab());
  store.dispatch(rereadStoredValues(storageKey));
  tell({ isKnownToDevice: true });
}

/** After a change of user, here or in another tab, every chunk reads the values that it keeps for the new one. */
export function AuthChangeContainer() {
  const [isAuthorized, userId] = useValues([getIsAuthorized, getUserId]);
  useEffect(() => {
    // This tab may have waited in the background since it was opened.
    store.dispatch(sessionThunks.followOtherTab());
    return onStoredElsewhere(followOtherTab);
  }, []);
  useEffect(() => {
    tell({ isKnownToDevice: false });
    store.dispatch(reloadPersistedState());
  }, [isAuthorized, userId]);
  return null;
}
