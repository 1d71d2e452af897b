import { createReadTrackersByKey, pageMergeMethods, createPageLoader } from '@/api';
import { succeeds } from '@/core';
import { changeSets, getSetsFn, type ScoreSet } from '@/legacy/users';
import type { PagedList } from '@/records/pagedList';
import { getStoreValue, store, type Thunk } from '@/store';
import { requestSets } from './setServices';
import { withLoadingFlag } from './withLoadingFlag';

const getReadTracker = createReadTrackersByKey<number>();

const createSetLoader = (userId: number) =>
  createPageLoader<PagedList<ScoreSet>>(getReadTracker(userId), {
    ...pageMergeMethods,
    getList: () => getStoreValue(getSetsFn(userId)),
    setList: (sets) => store.dispatch(changeSets(sets, userId)),
    request: (page) => requestSets(userId, page),
  });

/** Loads a user's sets, or reloads all pages that have been loaded. Resolves to false on failure. */
export const fetchSets =
  (userId: number): Thunk<Promise<boolean>> =>
  () =>
    withLoadingFlag(() => succeeds(createSetLoader(userId).reload(), 'fetchSets'));

export const loadMoreSets =
  (userId: number): Thunk<Promise<unknown>> =>
  () =>
    succeeds(createSetLoader(userId).readNext(), 'loadMoreSets');

/** Resolves to whether all of the user's sets have loaded. */
export const loadRemainingSets = (userId: number) => succeeds(createSetLoader(userId).readRest(), 'loadMoreSets');
