import { createReadsByKey } from '@/api';
import { changeMoreSets, changeSets, getSets } from '@/legacy/users';
import { whileLoading } from '@/modules/users/whileLoading';
import { sendMessage } from '@/reporting';
import type { Thunk } from '@/store';
import { requestSets } from './setServices';

const getReads = createReadsByKey<number>();

/** Loads the first page of a user's sets anew. */
export const fetchSets =
  (userId: number): Thunk<Promise<void>> =>
  (dispatch) =>
    getReads(userId).newest(async (isWanted) => {
      try {
        const sets = await dispatch(whileLoading(() => requestSets(userId)));
        if (isWanted()) dispatch(changeSets(sets, userId));
      } catch (error) {
        sendMessage('fetchSets', error);
      }
    });

export const loadMoreSets =
  (userId: number): Thunk<Promise<void>> =>
  (dispatch, getState) =>
    getReads(userId).nextPage(async (isWanted) => {
      const held = getSets(getState(), userId);
      const { currentPage = 0, pageCount = 0 } = held?.info ?? {};
      if (held && currentPage >= pageCount) return;
      try {
        const { info, items } = await requestSets(userId, currentPage + 1);
        if (isWanted()) dispatch(changeMoreSets({ moreInfo: info, moreItems: items }, userId));
      } catch (error) {
        sendMessage('loadMoreSets', error);
      }
    });
