import { apiEndpoints, ApiErrorCodes, getApi, isFromService, isResponse, responseCode } from '@/api';
import { getRecentlyEvents, type RecentlyViewedEvent } from '@/legacy/commonScores';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { sendMessage } from '@/reporting';
import {
  changeStoredValues,
  createStateOutsideStore,
  getPersistStorageUser,
  getStoreValue,
  reloadStoredValues,
  store,
  createSameUserCheck,
} from '@/store';

const maxAttempts = 5;
const rejectionCodes: unknown[] = [ApiErrorCodes.globalNotFound, ApiErrorCodes.globalBadParams];

const uploadState = createStateOutsideStore('user', () => ({
  failedAttempts: 0,
  pendingUpload: undefined as Promise<void> | undefined,
}));

interface Sender {
  /** The user who has viewed the scores, and who may sign out during the upload. */
  userId: string | number;
  isSameUser: () => boolean;
}

/** Removes views from their user's queue. Views that were recorded meanwhile stay. */
function removeViews({ userId, isSameUser }: Sender, sentViews: RecentlyViewedEvent[]) {
  const serializedViews = new Set(sentViews.map((view) => JSON.stringify(view)));
  changeStoredValues(userId, 'commonScores', { recentlyEvents: [] as RecentlyViewedEvent[] }, (storedState) => ({
    ...storedState,
    recentlyEvents: storedState.recentlyEvents.filter((view) => !serializedViews.has(JSON.stringify(view))),
  }));
  store.dispatch(reloadStoredValues('commonScores'));
  if (isSameUser()) uploadState.failedAttempts = 0;
}

const isRejection = async (error: unknown) => isResponse(error) && rejectionCodes.includes(await responseCode(error));

/**
 * Sends views. If the service rejects them, sends each half separately, because a single bad view, such as that of a
 * deleted score, makes it reject all of them.
 */
async function sendViews(sender: Sender, views: RecentlyViewedEvent[]): Promise<void> {
  // Don't send views in the name of the next user. They stay in the queue until their own user returns.
  if (!sender.isSameUser()) return;
  try {
    await getApi().post({
      url: apiEndpoints.scoreViewEndpoint,
      owner: 'leaver',
      // If the response was lost, sending the same views again with this key doesn't count them twice.
      key: `views since ${views[0]!.date_updated}`,
      params: { v: '1.1' },
      payload: { events: JSON.stringify(views) },
    });
  } catch (error) {
    if (!(await isRejection(error))) throw error;
    if (views.length > 1) {
      const middle = Math.ceil(views.length / 2);
      await sendViews(sender, views.slice(0, middle));
      return sendViews(sender, views.slice(middle));
    }
    sendMessage('updateRecentlyScores', error);
  }
  removeViews(sender, views);
}

/** Uploads the queued views. Drops those that the service rejects, and all of them after five of its errors in a row. */
async function uploadViews() {
  const views = getStoreValue(getRecentlyEvents);
  const userId = getPersistStorageUser();
  if (!views.length || !userId || !getStoreValue(getIsAuthorized)) return;
  const sender = { userId, isSameUser: createSameUserCheck() };
  if (uploadState.failedAttempts >= maxAttempts) return removeViews(sender, views);

  await sendViews(sender, views).catch(async (error) => {
    // Views can wait as long as the device is offline or the service isn't running.
    if (isResponse(error) && (await isFromService(error)) && sender.isSameUser()) uploadState.failedAttempts += 1;
    sendMessage('updateRecentlyScores', error);
  });
}

/** Uploads the user's views of scores. If an upload is already running, waits for that one. */
export function updateRecentlyScores() {
  if (uploadState.pendingUpload) return uploadState.pendingUpload;
  const pendingUpload = uploadViews().finally(() => {
    // The next user may have started their own upload.
    if (uploadState.pendingUpload === pendingUpload) uploadState.pendingUpload = undefined;
  });
  uploadState.pendingUpload = pendingUpload;
  return pendingUpload;
}
