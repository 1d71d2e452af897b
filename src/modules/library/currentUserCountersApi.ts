import { apiEndpoints, createReadTracker, getApi, handleError } from '@/api';
import { type Counters, countersStoreChunk } from '@/modules/profile/countersStoreChunk';
import type { Thunk } from '@/store';

const readTracker = createReadTracker();

const requestCounters = () =>
  getApi().get<{ counters: Counters }>({ url: apiEndpoints.userProfileStatisticsEndpoint, needs: ['counters'] });

export const currentUserCountersApi = {
  /** Loads how many scores, favorites, followers and so on the user has. If that fails, the old numbers stay. */
  fetch: (): Thunk<Promise<void>> => (dispatch) =>
    readTracker.runLatest(async (isCurrent) => {
      const reply = await requestCounters().catch(handleError);
      if (reply && isCurrent()) dispatch(countersStoreChunk.actions.setCounters(reply.counters));
    }),
};
