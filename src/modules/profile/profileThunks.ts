import { apiEndpoints, getApi, handleError } from '@/api';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import {
  globalStorage,
  persistStorageEngine,
  reloadPersistedState,
  resetStoreState,
  setPersistStorageUser,
  type Thunk,
} from '@/store';
import { checkConnection } from '@/system';

export const profileThunks = {
  /** Deletes the account, and all that the device keeps for it. When the service refuses, nothing changes. */
  remove: (): Thunk<Promise<void>> => async (dispatch) => {
    try {
      checkConnection();
      await getApi().delete({ url: apiEndpoints.userMeEndpoint });
      reportEvent(AnalyticsEvents.PROFILE_DELETE_ACCOUNT_SUCCESS);
      persistStorageEngine.clearStorage();
      setPersistStorageUser();
      globalStorage.delete('currentUserId');
      dispatch(resetStoreState());
      dispatch(reloadPersistedState());
    } catch (error) {
      handleError(error);
    }
  },
};
