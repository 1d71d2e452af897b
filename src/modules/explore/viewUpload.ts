import { apiEndpoints, ApiErrorCodes, getApi, isResponse, responseCode } from '@/api';
import { getRecentlyEvents, type RecentlyViewedEvent } from '@/legacy/commonScores';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { sendMessage } from '@/reporting';
import {
  changeStoredValues,
  createModuleState,
  getPersistStorageUser,
  reloadStoredValues,
  store,
  createSameUserCheck,
} from '@/store';

const mostTries = 5;
const refusals: unknown[] = [ApiErrorCodes.globalNotFound, ApiErrorCodes.globalBadParams];

const sending = createModuleState('user', () => ({
  failedTries: 0,
  upload: undefined as Promise<void> | undefined,
}));

interface Upload {
  /** Whose views they are. They may sign out before the service has them. */
  userId: string | number;
  isUserHere: () => boolean;
}

/** Takes views out of their user's queue; those recorded meanwhile stay. */
function removeViews({ userId, isUserHere }: Upload, sent: RecentlyViewedEvent[]) {
  const done = new Set(sent.map((view) => JSON.stringify(view)));
  changeStoredValues(userId, 'commonScores', { recentlyEvents: [] as RecentlyViewedEvent[] }, (stored) => ({
    ...stored,
    recentlyEvents: stored.recentlyEvents.filter((view) => !done.has(JSON.stringify(view))),
  }));
  store.dispatch(reloadStoredValues('commonScores'));
  if (isUserHere()) sending.failedTries = 0;
}

const isRefusal = async (error: unknown) => isResponse(error) && refusals.includes(await responseCode(error));

/** One view that the service refuses, of a score that is gone for example, has all sent with it refused: halves find it. */
async function sendViews(upload: Upload, views: RecentlyViewedEvent[]): Promise<void> {
  // It would go out for whoever is here now. These views wait for their user's return.
  if (!upload.isUserHere()) return;
  try {
    await getApi().post({
      url: apiEndpoints.scoreViewEndpoint,
      owner: 'leaver',
      // The same views may be sent at the next start again.
      key: `views since ${views[0]!.date_updated}`,
      params: { v: '1.1' },
      payload: { events: JSON.stringify(views) },
    });
  } catch (error) {
    if (!(await isRefusal(error))) throw error;
    if (views.length > 1) {
      const middle = Math.ceil(views.length / 2);
      await sendViews(upload, views.slice(0, middle));
      return sendViews(upload, views.slice(middle));
    }
    sendMessage('updateRecentlyScores', error);
  }
  removeViews(upload, views);
}

/** What the service refuses, or fails to take five times, is dropped. */
async function uploadViews() {
  const views = getRecentlyEvents(store.getState());
  const userId = getPersistStorageUser();
  if (!views.length || !userId || !getIsAuthorized(store.getState())) return;
  const upload = { userId, isUserHere: createSameUserCheck() };
  if (sending.failedTries >= mostTries) return removeViews(upload, views);

  sending.failedTries += 1;
  await sendViews(upload, views).catch((error) => sendMessage('updateRecentlyScores', error));
}

/** Tells the service which scores were viewed. Whoever asks during an upload waits for that one. */
export function updateRecentlyScores() {
  if (sending.upload) return sending.upload;
  const upload = uploadViews().finally(() => {
    // Another user may be here by now.
    if (sending.upload === upload) sending.upload = undefined;
  });
  sending.upload = upload;
  return upload;
}
