import { apiEndpoints, getApi, handleError, showApiAlertError } from '@/api';
import { succeeds } from '@/core';
import { translate } from '@/locale';
import { songbookService } from '@/modules/songbook/songbookService';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { changePerson, persistStorageEngine, reloadPersistedState, resetStoreState, type Thunk } from '@/store';
import { checkConnection, NoConnectionError } from '@/system';

export const profileThunks = {
  /** Deletes the account, and all that the device keeps for it. When the service refuses, nothing changes. */
  remove: (): Thunk<Promise<void>> => async (dispatch) => {
    try {
      checkConnection();
      await getApi().delete({ url: apiEndpoints.userMeEndpoint, needs: [] });
      reportEvent(AnalyticsEvents.PROFILE_DELETE_ACCOUNT_SUCCESS);
      // That takes a while, in which somebody else may sign in. The account is gone, also when a file can't be deleted.
      const removal = succeeds(songbookService.removeAllFiles(), 'removeAllFiles');
      persistStorageEngine.clearStorage();
      dispatch(changePerson());
      dispatch(resetStoreState());
      dispatch(reloadPersistedState());
      await removal;
    } catch (error) {
      handleError(error);
      // Who is offline has been told already.
      if (error instanceof NoConnectionError) return;
      showApiAlertError({ message: translate('alertNotifications.tooManyRequests') });
    }
  },
};
