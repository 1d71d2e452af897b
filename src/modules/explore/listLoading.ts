import { createReadTracker, type IsWanted } from '@/api';
import { changeLoadingStatus } from '@/legacy/commonScores';
import type { Thunk } from '@/store';

/** In each of these lists the newest request wins. They share one loading flag. */
export const listRequests = { browse: createReadTracker(), library: createReadTracker(), feed: createReadTracker() };

/** The flag falls only when no wanted request is left in any of the lists. */
export const runListRequest =
  (
    list: keyof typeof listRequests,
    kind: 'newest' | 'nextPage',
    read: (isWanted: IsWanted) => Promise<void>,
  ): Thunk<Promise<void>> =>
  async (dispatch) => {
    try {
      await listRequests[list][kind]((isWanted) => {
        dispatch(changeLoadingStatus(true));
        return read(isWanted);
      });
    } finally {
      if (!Object.values(listRequests).some((reads) => reads.isRunning())) dispatch(changeLoadingStatus(false));
    }
  };
