import { apiEndpoints, getApi, getServerTimestamp, handleError } from '@/api';
import {
  changeActivityNotificationCount,
  changeActivityNotificationViewedTime,
  getActivityNotificationViewedTime,
} from '@/legacy/activity';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, type Thunk } from '@/store';

const requestActivityNotificationCount = (since: number) =>
  getApi().get<{ notification_count?: number | string }>({
    url: apiEndpoints.userFeedNotificationCountEndpoint,
    params: { date_last_see: since },
    needs: [],
  });

/** The service compares it with its own times. */
const getNow = () => Math.floor(getStoreValue(getServerTimestamp) / 1000);

/** Counts what has come since the feed was last read, on a new device from now on. */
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

/** The user has the newest entries before them. */
export const markActivityAsRead = (): Thunk => (dispatch) => {
  dispatch(changeActivityNotificationCount(0));
  dispatch(changeActivityNotificationViewedTime(getNow()));
};
