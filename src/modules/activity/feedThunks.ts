import { apiEndpoints, createReadTracker, getApi, handleError } from '@/api';
import {
  changeActivityNotificationHideLoader,
  changeHasMoreActivityPages,
  clearActivity,
  type FeedEntry,
  getActivity,
  getEnabledVerbs,
  getHasMoreActivityPages,
  saveActivity,
} from '@/legacy/activity';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { createStateOutsideStore, getStoreValue, store, type Thunk } from '@/store';
import { markActivityAsRead } from './activityCountThunks';
import { type ApiFeedEntry, processFeedData } from './processFeedData';

async function requestUserActivity(page: number, verbs: number[]) {
  const reply = await getApi().get<{ feed?: ApiFeedEntry[]; has_more_page?: boolean }>({
    url: apiEndpoints.userFeedDashboardEndpoint,
    params: { page, v: '1.2', ...Object.fromEntries(verbs.map((verb, index) => [`verb_ids[${index}]`, verb])) },
    needs: ['feed'],
  });
  return { entries: processFeedData(reply.feed), hasMore: !!reply.has_more_page };
}

const readTracker = createReadTracker();
const feedState = createStateOutsideStore('user', () => ({
  lastPage: 0,
}));

/** Returns a key for comparing entries, because they have no id. */
const getEntryKey = ({ verb, date, userId, targetUserId, data }: FeedEntry) =>
  [verb, date, userId, targetUserId, data.id, data.scoreId ?? data.score?.id].join();

/** Removes entries that are already in the list. They arrive twice if new activity has moved them to the next page. */
function getNewEntries(entries: FeedEntry[], existingEntries: FeedEntry[] | null) {
  const existingKeys = new Set(existingEntries?.map(getEntryKey));
  return entries.filter((entry) => !existingKeys.has(getEntryKey(entry)));
}

/** Loads a page of the feed and appends it. If that fails, resolves to false, and loads the same page next time. */
const fetchUserActivity =
  (page: number): Thunk<Promise<boolean>> =>
  (dispatch, getState) =>
    readTracker.runLatest(async (isCurrent) => {
      if (!getIsAuthorized(getState())) return true;
      dispatch(changeActivityNotificationHideLoader(false));
      const verbs = getEnabledVerbs(getState());
      reportEvent(AnalyticsEvents.ACTIVITY_SETTINGS, { settings: verbs.join(', ') });

      const feedPage = await requestUserActivity(page, verbs).catch(handleError);
      if (!isCurrent()) return true;
      dispatch(saveActivity(getNewEntries(feedPage?.entries ?? [], getActivity(getState()))));
      if (feedPage) {
        feedState.lastPage = page;
        dispatch(changeHasMoreActivityPages(feedPage.hasMore));
      }
      dispatch(changeActivityNotificationHideLoader(true));
      if (feedPage && page === 1) markActivityAsRead();
      return !!feedPage;
    });

function loadPage(page: number) {
  reportEvent(AnalyticsEvents.NOTIFICATIONS_REQUEST);
  return store.dispatch(fetchUserActivity(page));
}

/** Empties the feed, and drops a page that is still loading. */
export function clearFeedPages() {
  readTracker.drop();
  store.dispatch(clearActivity());
  store.dispatch(changeHasMoreActivityPages(false));
  store.dispatch(changeActivityNotificationHideLoader(true));
}

export function reloadActivity() {
  clearFeedPages();
  return loadPage(1);
}

export async function loadMoreActivity() {
  if (!getStoreValue(getHasMoreActivityPages) || readTracker.isRunning()) return;
  reportEvent(AnalyticsEvents.ACTIVITY_LOAD_MORE);
  await loadPage(feedState.lastPage + 1);
}
