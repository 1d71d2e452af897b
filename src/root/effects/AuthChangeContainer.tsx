import { useEffect } from 'react';
import { crashReporter } from '@/modules/analytics/crashReporter';
import { getIsAuthorized, getUserId } from '@/modules/auth/authStoreChunk';
import { globalStorage, reloadPersistedState, store, useValues } from '@/store';

/** The user that the device and the crash reporter were last told of. */
let toldUserId: number | null = null;

function tell(userId: number | null) {
  if (userId === toldUserId) return;
  toldUserId = userId;
  if (userId === null) globalStorage.delete('currentUserId');
  else globalStorage.set('currentUserId', userId);
  crashReporter.setUserId(userId ?? undefined);
}

/** After a change of user every chunk reads the values that it keeps for the new one. */
export function AuthChangeContainer() {
  const [isAuthorized, userId] = useValues([getIsAuthorized, getUserId]);
  useEffect(() => {
    tell(isAuthorized ? userId : null);
    store.dispatch(reloadPersistedState());
  }, [isAuthorized, userId]);
  return null;
}
