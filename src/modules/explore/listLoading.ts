import { createReads, type IsWanted } from '@/api';
import { changeLoadingStatus } from '@/legacy/commonScores';
import type { Thunk } from '@/store';

/** In each of these lists the newest request wins. They share one loading flag. */
export const listReads = { browse: createReads(), library: createReads(), feed: createReads() };

/** The flag falls only when no wanted request is left in any of the lists. */
export const loadList =
  (
    list: keyof typeof listReads,
    kind: 'newest' | 'nextPage',
    read: (isWanted: IsWanted) => Promise<void>,
  ): Thunk<Promise<void>> =>
  async (dispatch) => {
    try {
      await listReads[list][kind]((isWanted) => {
        dispatch(changeLoadingStatus(true));
        return read(isWanted);
      });
    } finally {
      if (!Object.values(listReads).some((reads) => reads.isRunning())) dispatch(changeLoadingStatus(false));
    }
  };
