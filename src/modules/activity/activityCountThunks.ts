import { apiEndpoints, getApi, getServerTimestamp, handleError } from '@/api';
import {
  changeActivityNotificationCount,
  changeActivityNotificationViewedTime,
  getActivityNotificationViewedTime,
  getEnabledVerbs,
} from '@/legacy/activity';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, store, type Thunk } from '@/store';

const requestActivityNotificationCount = (since: number) =>
  getApi().get<{ notification_count?: number | string }>({
    url: apiEndpoints.userFeedNotificationCountEndpoint,
    params: { date_last_see: since, verb_ids: getStoreValue(getEnabledVerbs).join() },
    needs: [],
  });

/** Returns the time in seconds by the service's clock, because the service compares it with its own timestamps. */
const getNow = () => Math.floor(getStoreValue(getServerTimestamp) / 1000);

/** Loads the number of feed entries since the user last read the feed. On a new device, starts counting now. */
export const fetchActivityNotificationCount = (): Thunk<Promise<void>> => async (dispatch) => {
  if (!getStoreValue(getIsAuthorized)) return;
  if (getStoreValue(getActivityNotificationViewedTime) === null)
    dispatch(changeActivityNotificationViewedTime(getNow()));
  try {
    const reply = await requestActivityNotificationCount(getStoreValue(getActivityNotificationViewedTime)!);
    const count = Number(reply.notification_count);
    if (count) reportEvent(AnalyticsEvents.ACTIVITY_NOTIFICATIONS, { count });
    if (!Number.isNaN(count)) dispatch(changeActivityNotificationCount(count));
  } catch (error) {
    handleError(error);
  }
};

export function markActivityAsRead() {
  store.dispatch(changeActivityNotificationCount(0));
  store.dispatch(changeActivityNotificationViewedTime(getNow()));
}
