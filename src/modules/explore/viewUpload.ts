import { apiEndpoints, ApiErrorCodes, getApi, isResponse, responseCode } from '@/api';
import { ActionTypes } from '@/legacy/actionTypes';
import { getRecentlyEvents } from '@/legacy/commonScores';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { sendMessage } from '@/reporting';
import { store } from '@/store';

const mostTries = 5;
const refusals: unknown[] = [ApiErrorCodes.globalNotFound, ApiErrorCodes.globalBadParams];

let failedTries = 0;
let isUploading = false;

/** Takes views out of the queue; those recorded meanwhile stay. */
function removeViews(count: number) {
  const later = getRecentlyEvents(store.getState()).slice(count);
  store.dispatch({ type: ActionTypes.RESET_RECENTLY_EVENTS });
  later.forEach((recentlyEvent) => store.dispatch({ type: ActionTypes.CHANGE_RECENTLY_EVENTS, recentlyEvent }));
  failedTries = 0;
}

/** Tells the service which scores were viewed. What it refuses, or fails to take five times, is dropped. */
export async function updateRecentlyScores() {
  const views = getRecentlyEvents(store.getState());
  if (isUploading || !views.length || !getIsAuthorized(store.getState())) return;
  if (failedTries >= mostTries) return removeViews(views.length);

  failedTries += 1;
  isUploading = true;
  try {
    await getApi().post({
      url: apiEndpoints.scoreViewEndpoint,
      params: { v: '1.1' },
      payload: { events: JSON.stringify(views) },
    });
    removeViews(views.length);
  } catch (error) {
    if (isResponse(error) && refusals.includes(await responseCode(error))) removeViews(views.length);
    sendMessage('updateRecentlyScores', error);
  } finally {
    isUploading = false;
  }
}
