import { apiEndpoints, ApiErrorCodes, getApi, isFromService, isResponse, responseCode } from '@/api';
import { deleteUnsentScoreViews, getRecentlyEvents } from '@/legacy/commonScores';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { sendMessage } from '@/reporting';
import { createStateOutsideStore, getStoreValue, store } from '@/store';

const maxAttempts = 5;
const rejectionCodes: unknown[] = [ApiErrorCodes.globalNotFound, ApiErrorCodes.globalBadParams];

const uploadState = createStateOutsideStore('user', () => ({
  failedAttempts: 0,
  pendingUpload: undefined as Promise<void> | undefined,
}));

/** Uploads the queued views. Drops them if the service rejects them, or after five of its errors in a row. */
async function uploadViews() {
  const views = getStoreValue(getRecentlyEvents);
  if (!views.length || !getStoreValue(getIsAuthorized)) return;
  function removeViews() {
    store.dispatch(deleteUnsentScoreViews(views));
    uploadState.failedAttempts = 0;
  }
  if (uploadState.failedAttempts >= maxAttempts) return removeViews();
  try {
    await getApi().post({
      url: apiEndpoints.scoreViewEndpoint,
      params: { v: '1.1' },
      payload: { events: JSON.stringify(views) },
    });
    removeViews();
  } catch (error) {
    sendMessage('updateRecentlyScores', error);
    if (!isResponse(error)) return;
    if (rejectionCodes.includes(await responseCode(error))) removeViews();
    // Views can wait as long as the device is offline or the service isn't running.
    else if (await isFromService(error)) uploadState.failedAttempts += 1;
  }
}

/** Uploads the user's views of scores. If an upload is already running, waits for that one. */
export const updateRecentlyScores = () =>
  (uploadState.pendingUpload ??= uploadViews().finally(() => (uploadState.pendingUpload = undefined)));
