import { createReadsByKey, ofItems, type Pages, pagesOf } from '@/api';
import { succeeds } from '@/core';
import { changeSets, getSetsFn, type ScoreSet } from '@/legacy/users';
import { withLoadingFlag } from '@/modules/users/withLoadingFlag';
import type { PagedList } from '@/records/pagedList';
import { orReport } from '@/reporting';
import type { Thunk } from '@/store';
import { requestSets } from './setServices';

const getReads = createReadsByKey<number>();

const setsOf =
  (userId: number): Thunk<Pages> =>
  (dispatch, getState) =>
    pagesOf<PagedList<ScoreSet>>(getReads(userId), {
      ...ofItems,
      getHeld: () => getSetsFn(userId)(getState()),
      hold: (sets) => dispatch(changeSets(sets, userId)),
      request: (page) => requestSets(userId, page),
    });

/** Loads a user's sets anew, as many as there were. Answers false when that failed. */
export const fetchSets =
  (userId: number): Thunk<Promise<boolean>> =>
  (dispatch) =>
    dispatch(withLoadingFlag(() => succeeds(dispatch(setsOf(userId)).renew(), 'fetchSets')));

export const loadMoreSets =
  (userId: number): Thunk<Promise<unknown>> =>
  (dispatch) =>
    succeeds(dispatch(setsOf(userId)).readNext(), 'loadMoreSets');

/** Answers whether all of them are there now. */
export const loadRemainingSets =
  (userId: number): Thunk<Promise<boolean>> =>
  (dispatch) =>
    orReport('loadMoreSets', false, dispatch(setsOf(userId)).readRest);
