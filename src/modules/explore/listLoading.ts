import { createReadTracker, type IsWanted } from '@/api';
import { changeLoadingStatus } from '@/legacy/commonScores';
import type { Thunk } from '@/store';

/** The request tracker of each list. Within a list, only the newest request counts. */
export const requestTrackersByList = {
  browse: createReadTracker(),
  library: createReadTracker(),
  feed: createReadTracker(),
};

/** Runs a request for a list. All lists share the loading flag, which stays on until none of them is loading. */
export const runListRequest =
  (
    list: keyof typeof requestTrackersByList,
    kind: 'newest' | 'nextPage',
    read: (isWanted: IsWanted) => Promise<void>,
  ): Thunk<Promise<void>> =>
  async (dispatch) => {
    try {
      await requestTrackersByList[list][kind]((isWanted) => {
        dispatch(changeLoadingStatus(true));
        return read(isWanted);
      });
    } finally {
      if (!Object.values(requestTrackersByList).some((reads) => reads.isRunning()))
        dispatch(changeLoadingStatus(false));
    }
  };
