import { createReadsByKey, type IsWanted } from '@/api';
import { changeMoreSets, changeSets, getSets } from '@/legacy/users';
import { whileLoading } from '@/modules/users/whileLoading';
import { sendMessage } from '@/reporting';
import type { Thunk } from '@/store';
import { requestSets } from './setServices';

const getReads = createReadsByKey<number>();

/** Loads the first page of a user's sets anew. Answers false when that failed. */
export const fetchSets =
  (userId: number): Thunk<Promise<boolean>> =>
  (dispatch) => {
    async function read(isWanted: IsWanted) {
      try {
        const sets = await requestSets(userId);
        if (isWanted()) dispatch(changeSets(sets, userId));
        return true;
      } catch (error) {
        sendMessage('fetchSets', error);
        return false;
      }
    }
    // The flag outlasts the read: whoever waits for it may ask for the next page at once.
    return dispatch(whileLoading(() => getReads(userId).newest(read)));
  };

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
