import { apiEndpoints, createReadTracker, getApi, handleError } from '@/api';
import { type Counters, countersStoreChunk } from '@/modules/profile/countersStoreChunk';
import type { Thunk } from '@/store';

const reads = createReadTracker();

const requestCounters = () =>
  getApi().get<{ counters: Counters }>({ url: apiEndpoints.userProfileStatisticsEndpoint, needs: ['counters'] });

export const currentUserCountersApi = {
  /** After a failure the counts stay as they are. */
  fetch: (): Thunk<Promise<void>> => (dispatch) =>
    reads.newest(async (isWanted) => {
      const reply = await requestCounters().catch(handleError);
      if (reply && isWanted()) dispatch(countersStoreChunk.actions.setCounters(reply.counters));
    }),
};
