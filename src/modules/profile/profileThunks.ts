import { apiEndpoints, getApi, handleError, isResponse, showApiAlertError } from '@/api';
import { succeeds } from '@/core';
import { translate } from '@/locale';
import { authStoreChunk, getUserId } from '@/modules/auth/authStoreChunk';
import { songbookService } from '@/modules/score/saved/songbookService';
import { removeUserCache } from '@/modules/score/scoreFiles';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import {
  getPersistStorageUser,
  getStoreValue,
  persistStorageEngine,
  reloadPersistedState,
  resetStoreState,
  store,
  switchUser,
  type Thunk,
} from '@/store';
import { checkConnection, NoConnectionError } from '@/system';

const { setDeletionDate } = authStoreChunk.actions;

/** Signs out after the account was deleted, and deletes what the device has stored for it. */
async function cleanUpAfterDeletion() {
  reportEvent(AnalyticsEvents.PROFILE_DELETE_ACCOUNT_SUCCESS);
  // Don't wait until the files are deleted. Otherwise, another user could sign in meanwhile, and this code would sign
  // them out. If deleting the files fails, the account is gone anyway.
  const fileRemoval = succeeds(Promise.all([songbookService.removeAllFiles(), removeUserCache()]), 'removeAllFiles');
  const deletedUserId = getPersistStorageUser();
  // Switch first. Otherwise, other tabs would store the user's data again before they notice the sign-out.
  store.dispatch(switchUser());
  persistStorageEngine.clearStorage(deletedUserId);
  store.dispatch(resetStoreState());
  store.dispatch(reloadPersistedState());
  await fileRemoval;
}

export const profileThunks = {
  /** Deletes the account. If the service rejects that, nothing changes. */
  remove: (): Thunk<Promise<void>> => async (dispatch, getState) => {
    try {
      await checkConnection();
      // First check that the session is still valid. If the DELETE request ended it, `endLostDeletion` would treat the
      // account as deleted.
      await getApi().get({
        url: apiEndpoints.userProfileInfoEndpoint,
        params: { user_id: getUserId(getState()) },
        needs: [],
      });
      dispatch(setDeletionDate(Date.now()));
      await getApi().delete({ url: apiEndpoints.userMeEndpoint, needs: [] });
      await cleanUpAfterDeletion();
    } catch (error) {
      if (isResponse(error)) dispatch(setDeletionDate(null));
      handleError(error);
      // `checkConnection` has already shown an alert.
      if (error instanceof NoConnectionError) return;
      showApiAlertError({ message: translate('alertNotifications.tooManyRequests') });
    }
  },
};

const day = 24 * 3600_000;

/**
 * Called when the session has ended. Treats the account as deleted if a request to delete it got no response in the
 * last 24 hours.
 */
export async function endLostDeletion() {
  const deletionDate = getStoreValue(authStoreChunk.props.getDeletionDate);
  // The date can be in the future, if the device's clock was ahead at the deletion.
  if (deletionDate && Math.abs(Date.now() - deletionDate) < day) await cleanUpAfterDeletion();
}
