import { createReadsByKey, type IsWanted, readHeldPages } from '@/api';
import { changeMoreSets, changeSets, getSets } from '@/legacy/users';
import { whileLoading } from '@/modules/users/whileLoading';
import { sendMessage } from '@/reporting';
import type { RootState, Thunk } from '@/store';
import { requestSets } from './setServices';

const getReads = createReadsByKey<number>();

/** Loads a user's sets anew, as many pages as there were. Answers false when that failed. */
export const fetchSets =
  (userId: number): Thunk<Promise<boolean>> =>
  (dispatch, getState) => {
    async function read(isWanted: IsWanted) {
      try {
        const { currentPage = 0 } = getSets(getState(), userId)?.info ?? {};
        const pages = await readHeldPages(
          currentPage,
          (page) => requestSets(userId, page),
          ({ info }) => info.pageCount ?? 1,
        );
        const sets = { info: pages.at(-1)!.info, items: pages.flatMap(({ items }) => items) };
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

export const getHasAllSets = (userId: number) => (state: RootState) => {
  const sets = getSets(state, userId);
  const { currentPage = 0, pageCount = 0 } = sets?.info ?? {};
  return !!sets && currentPage >= pageCount;
};

/** Appends the page behind those that are loaded. Answers false when it doesn't come. */
const readNextPage =
  (userId: number, isWanted: IsWanted): Thunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    try {
      const { currentPage = 0 } = getSets(getState(), userId)?.info ?? {};
      const { info, items } = await requestSets(userId, currentPage + 1);
      if (isWanted()) dispatch(changeMoreSets({ moreInfo: info, moreItems: items }, userId));
      return isWanted();
    } catch (error) {
      sendMessage('loadMoreSets', error);
      return false;
    }
  };

export const loadMoreSets =
  (userId: number): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    await getReads(userId).nextPage(
      async (isWanted) => getHasAllSets(userId)(getState()) || dispatch(readNextPage(userId, isWanted)),
    );
  };

/** Answers whether all of them are there now. */
export const loadRemainingSets =
  (userId: number): Thunk<Promise<boolean>> =>
  (dispatch, getState) =>
    getReads(userId).newest(async (isWanted) => {
      while (!getHasAllSets(userId)(getState())) if (!(await dispatch(readNextPage(userId, isWanted)))) return false;
      return true;
    });
