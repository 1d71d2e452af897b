import { apiEndpoints, getApi, handleError, isResponse, showApiAlertError } from '@/api';
import { succeeds } from '@/core';
import { translate } from '@/locale';
import { authStoreChunk, getUserId } from '@/modules/auth/authStoreChunk';
import { removeUserCache } from '@/modules/score/scoreFiles';
import { songbookService } from '@/modules/songbook/songbookService';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { switchUser, persistStorageEngine, reloadPersistedState, resetStoreState, type Thunk } from '@/store';
import { checkConnection, NoConnectionError } from '@/system';

const { setDeletionDate } = authStoreChunk.actions;

/** The account is gone, and so is all that the device keeps for it. */
const endDeletion = (): Thunk<Promise<void>> => async (dispatch) => {
  reportEvent(AnalyticsEvents.PROFILE_DELETE_ACCOUNT_SUCCESS);
  // That takes a while, in which somebody else may sign in. The account is gone, also when a file can't be deleted.
  const removal = succeeds(Promise.all([songbookService.removeAllFiles(), removeUserCache()]), 'removeAllFiles');
  persistStorageEngine.clearStorage();
  dispatch(switchUser());
  dispatch(resetStoreState());
  dispatch(reloadPersistedState());
  await removal;
};

const day = 24 * 3600_000;

export const profileThunks = {
  /** Deletes the account. When the service refuses, nothing changes. */
  remove: (): Thunk<Promise<void>> => async (dispatch, getState) => {
    try {
      checkConnection();
      // A session that had ended before would look like that of a deleted account.
      await getApi().get({
        url: apiEndpoints.userProfileInfoEndpoint,
        params: { user_id: getUserId(getState()) },
        needs: [],
      });
      dispatch(setDeletionDate(Date.now()));
      await getApi().delete({ url: apiEndpoints.userMeEndpoint, needs: [] });
      await dispatch(endDeletion());
    } catch (error) {
      if (isResponse(error)) dispatch(setDeletionDate(null));
      handleError(error);
      // Who is offline has been told already.
      if (error instanceof NoConnectionError) return;
      showApiAlertError({ message: translate('alertNotifications.tooManyRequests') });
    }
  },

  /** A session that ends so soon after a deletion without an answer was that of a deleted account. */
  endLostDeletion: (): Thunk<Promise<void>> => async (dispatch, getState) => {
    const date = authStoreChunk.props.getDeletionDate(getState());
    // The clock may have run ahead at the time.
    if (date && Math.abs(Date.now() - date) < day) await dispatch(endDeletion());
  },
};
