/** A signed-in user's first list: the scores of the hub "For you". */

import type { HeaderParam } from '@/api';
import { abStoreChunk, getExperimentsIds } from '@/core';
import { addPersonalScores, changePersonalScores, getPersonalScores, getRecentlyScores } from '@/legacy/commonScores';
import {
  getIsTourQuizBasedFeedExpActive,
  registerTourQuizBasedFeedExp,
  tourQuizBasedFeedExpId,
} from '@/modules/ab/experimentFlags';
import { HUB_FOR_YOU_ID } from '@/records/hubs';
import { getNewItems } from '@/records/pagedList';
import { catchAndReport } from '@/reporting';
import type { RootState, Thunk } from '@/store';
import { requestHubScores } from './hubServices';
import { getHubEventContext } from './hubThunks';
import { runListRequest } from './listLoading';
import { fetchRecentlyScores } from './recentlyViewed';
import { reportResultViews } from './resultEvents';

const feedList = { ...getHubEventContext(HUB_FOR_YOU_ID), screen: 'BrowseMain' };

/** The feed may follow the tour's quiz only for somebody who has viewed nothing yet. */
const isInitiallyEligibleForTourQuizBasedFeed = (state: RootState) =>
  getIsTourQuizBasedFeedExpActive(state) && !getRecentlyScores(state).length;

/** The service hears of that experiment only from those who take part in it. */
export function overrideHeadersForTourBasedBasedFeedExp(state: RootState): HeaderParam[] {
  const variations = JSON.parse(getExperimentsIds(state)) as Record<number, number>;
  const hasJoined = !!abStoreChunk.props.getTourQuizBasedFeedVariation(state);
  if (getIsTourQuizBasedFeedExpActive(state) && !hasJoined && !isInitiallyEligibleForTourQuizBasedFeed(state))
    delete variations[tourQuizBasedFeedExpId];
  return [{ title: 'x-kv-ab-experiment', get: () => JSON.stringify(variations) }];
}

const requestFeed = (page: number, state: RootState) =>
  catchAndReport('requestHubScores', undefined, () =>
    requestHubScores(HUB_FOR_YOU_ID, page, overrideHeadersForTourBasedBasedFeedExp(state)),
  );

/** Brings the scores viewed last too: whether the user joins the experiment depends on them. */
export const fetchPersonalScores = (): Thunk<Promise<void>> => (dispatch, getState) =>
  dispatch(
    runListRequest('feed', 'newest', async (isWanted) => {
      const recentlyViewed = dispatch(fetchRecentlyScores());
      if (getIsTourQuizBasedFeedExpActive(getState())) {
        await recentlyViewed;
        if (!isWanted()) return;
        if (isInitiallyEligibleForTourQuizBasedFeed(getState())) void dispatch(registerTourQuizBasedFeedExp());
      }
      const found = await requestFeed(1, getState());
      if (!found || !isWanted()) return;
      dispatch(changePersonalScores({ page: 1, items: found.items, pageCount: found.info.pageCount }));
      reportResultViews(found.items, { ...feedList, page: 1 });
    }),
  );

export const loadMorePersonalScores = (): Thunk<Promise<void>> => (dispatch, getState) =>
  dispatch(
    runListRequest('feed', 'nextPage', async (isWanted) => {
      const { page: last = 0, items, pageCount: known = Infinity } = getPersonalScores(getState());
      if (last >= known) return;
      const page = last + 1;
      const found = await requestFeed(page, getState());
      if (!found?.items.length || !isWanted() || last > found.info.pageCount) return;
      const moreItems = getNewItems(found.items, items);
      dispatch(addPersonalScores(page, found.info.pageCount, moreItems));
      reportResultViews(moreItems, { ...feedList, page, offset: items.length });
    }),
  );
