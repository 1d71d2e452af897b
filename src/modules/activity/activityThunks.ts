/*
 * Asks the API how many notifications there are since the stored time, and puts the number in the
 * store. Guests cause no request.
 */
import { apiEndpoints, getApi, handleError } from '@/api';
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

/** Counts what has happened since it was last asked; the first time nothing has. */
export const fetchActivityNotificationCount = (): Thunk<Promise<void>> => async (dispatch) => {
  if (!getStoreValue(getIsAuthorized)) return;
  // In whole seconds, so 5999 ms become 5. Read before the request, so the next period starts when
  // this one was asked for, not when the reply came.
  const now = Math.floor(Date.now() / 1000);
  try {
    const reply = await requestActivityNotificationCount(getStoreValue(getActivityNotificationViewedTime) ?? now);
    const count = Number(reply.notification_count);
    if (count) reportEvent(AnalyticsEvents.ACTIVITY_NOTIFICATIONS, { count });
    // A reply without a count gives NaN and leaves the stored count alone. A 0 is stored, but not
    // reported above.
    if (!Number.isNaN(count)) dispatch(changeActivityNotificationCount(count));
  } catch (error) {
    handleError(error);
  }
  dispatch(changeActivityNotificationViewedTime(now));
};
