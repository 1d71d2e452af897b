import { createReadTracker, type IsCurrent } from '@/api';
import { changeLoadingStatus } from '@/legacy/commonScores';
import { store } from '@/store';

/** The read tracker of each list. Within a list, only the newest request counts. */
export const readTrackersByList = {
  browse: createReadTracker(),
  library: createReadTracker(),
  feed: createReadTracker(),
};

/** Runs a request for a list. All lists share the loading flag, which stays on until none of them is loading. */
export async function runListRequest(
  listType: keyof typeof readTrackersByList,
  method: 'runLatest' | 'nextPage',
  read: (isCurrent: IsCurrent) => Promise<void>,
) {
  try {
    await readTrackersByList[listType][method]((isCurrent) => {
      store.dispatch(changeLoadingStatus(true));
      return read(isCurrent);
    });
  } finally {
    if (!Object.values(readTrackersByList).some((tracker) => tracker.isRunning()))
      store.dispatch(changeLoadingStatus(false));
  }
}
