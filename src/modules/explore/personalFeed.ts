/** The personal feed of signed-in users in the Browse tab: the scores of the hub "For you". */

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
import { sendMessage } from '@/reporting';
import type { RootState, Thunk } from '@/store';
import { requestHubScores } from './hubServices';
import { getHubEventContext } from './hubThunks';
import { runListRequest } from './listLoading';
import { fetchRecentlyScores } from './recentlyViewed';
import { reportResultViews } from './resultEvents';

const feedEventContext = { ...getHubEventContext(HUB_FOR_YOU_ID), screen: 'BrowseMain' };

/** Whether the user can join the experiment with the quiz-based feed. It's for users who haven't viewed any scores. */
const isInitiallyEligibleForTourQuizBasedFeed = (state: RootState) =>
  getIsTourQuizBasedFeedExpActive(state) && !getRecentlyScores(state).length;

/** Returns the header that lists the user's experiments. Omits the quiz-based feed unless the user takes part in it. */
export function overrideHeadersForTourBasedBasedFeedExp(state: RootState): HeaderParam[] {
  const variations = JSON.parse(getExperimentsIds(state)) as Record<number, number>;
  const hasJoined = !!abStoreChunk.props.getTourQuizBasedFeedVariation(state);
  if (getIsTourQuizBasedFeedExpActive(state) && !hasJoined && !isInitiallyEligibleForTourQuizBasedFeed(state))
    delete variations[tourQuizBasedFeedExpId];
  return [{ title: 'x-kv-ab-experiment', get: () => JSON.stringify(variations) }];
}

const requestFeed = (page: number, state: RootState) =>
  requestHubScores(HUB_FOR_YOU_ID, page, overrideHeadersForTourBasedBasedFeedExp(state)).catch((error) =>
    sendMessage('requestHubScores', error),
  );

/** Loads the feed and the recently viewed scores, which decide whether the user joins the quiz-based feed. */
export const fetchPersonalScores = (): Thunk<Promise<void>> => (dispatch, getState) =>
  runListRequest('feed', 'runLatest', async (isCurrent) => {
    const recentlyViewedRequest = dispatch(fetchRecentlyScores());
    if (getIsTourQuizBasedFeedExpActive(getState())) {
      await recentlyViewedRequest;
      if (!isCurrent()) return;
      if (isInitiallyEligibleForTourQuizBasedFeed(getState())) void dispatch(registerTourQuizBasedFeedExp());
    }
    const feedPage = await requestFeed(1, getState());
    if (!feedPage || !isCurrent()) return;
    dispatch(changePersonalScores({ page: 1, items: feedPage.items, pageCount: feedPage.info.pageCount }));
    reportResultViews(feedPage.items, { ...feedEventContext, page: 1 });
  });

export const loadMorePersonalScores = (): Thunk<Promise<void>> => (dispatch, getState) =>
  runListRequest('feed', 'nextPage', async (isCurrent) => {
    const { page: lastPage = 0, items: loadedItems, pageCount = Infinity } = getPersonalScores(getState());
    if (lastPage >= pageCount) return;
    const page = lastPage + 1;
    const feedPage = await requestFeed(page, getState());
    if (!feedPage?.items.length || !isCurrent() || lastPage > feedPage.info.pageCount) return;
    const moreItems = getNewItems(feedPage.items, loadedItems);
    dispatch(addPersonalScores(page, feedPage.info.pageCount, moreItems));
    reportResultViews(moreItems, { ...feedEventContext, page, offset: loadedItems.length });
  });
