import { apiEndpoints, ApiErrorCodes, getApi, isResponse, responseCode } from '@/api';
import {
  addRecentlyEvent,
  getRecentlyEvents,
  type RecentlyViewedEvent,
  resetRecentlyEvents,
} from '@/legacy/commonScores';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { sendMessage } from '@/reporting';
import { createModuleState, store } from '@/store';

const mostTries = 5;
const refusals: unknown[] = [ApiErrorCodes.globalNotFound, ApiErrorCodes.globalBadParams];

const sending = createModuleState('person', () => ({
  failedTries: 0,
  upload: undefined as Promise<void> | undefined,
}));

/** Takes views out of the queue; those recorded meanwhile stay. */
function removeViews(sent: RecentlyViewedEvent[]) {
  const later = getRecentlyEvents(store.getState()).filter((view) => !sent.includes(view));
  store.dispatch(resetRecentlyEvents());
  later.forEach((view) => store.dispatch(addRecentlyEvent(view)));
  sending.failedTries = 0;
}

const isRefusal = async (error: unknown) => isResponse(error) && refusals.includes(await responseCode(error));

/** One view that the service refuses, of a score that is gone for example, has all sent with it refused: halves find it. */
async function sendViews(views: RecentlyViewedEvent[]): Promise<void> {
  try {
    await getApi().post({
      url: apiEndpoints.scoreViewEndpoint,
      params: { v: '1.1' },
      payload: { events: JSON.stringify(views) },
    });
  } catch (error) {
    if (!(await isRefusal(error))) throw error;
    if (views.length > 1) {
      const middle = Math.ceil(views.length / 2);
      await sendViews(views.slice(0, middle));
      return sendViews(views.slice(middle));
    }
    sendMessage('updateRecentlyScores', error);
  }
  removeViews(views);
}

/** What the service refuses, or fails to take five times, is dropped. */
async function uploadViews() {
  const views = getRecentlyEvents(store.getState());
  if (!views.length || !getIsAuthorized(store.getState())) return;
  if (sending.failedTries >= mostTries) return removeViews(views);

  sending.failedTries += 1;
  await sendViews(views).catch((error) => sendMessage('updateRecentlyScores', error));
}

/** Tells the service which scores were viewed. Whoever asks during an upload waits for that one. */
export const updateRecentlyScores = () =>
  (sending.upload ??= uploadViews().finally(() => (sending.upload = undefined)));
