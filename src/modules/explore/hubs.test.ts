/*
 * Runs the thunks for hubs, the personal feed and recently viewed scores on the app's store
 * against a test service. The checks compare the store with what the service logged and which
 * events were reported. Many of them expect exact numbers of requests or events, so an extra call
 * in a thunk can fail a test even if the lists look right. Tests about timing hold back a
 * response, change the state meanwhile, and then release it.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { abStoreChunk, type Experiment } from '@/core';
import { removeScoreFromLists, getCommonScoresState, getHubInfo, getHubScores } from '@/legacy/commonScores';
import { getHistory, updateSearchHistory } from '@/legacy/search';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { sessionThunks } from '@/modules/auth/sessionThunks';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { getReportedParams, signIn, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import {
  callTestControl,
  getLoggedRequests,
  getLoggedRequestFields,
  send,
  createAccessToken,
} from '../../../service/testClient';
import { loadExploreScores, loadMoreExploreScores } from './exploreThunks';
import { fetchHubInfo, fetchHubScores, processHubList, updateHubSubscription } from './hubThunks';
import { overrideHeadersForTourBasedBasedFeedExp } from './personalFeed';
import { fetchRecentlyScores, updateRecentlyEvents } from './recentlyViewed';

const { dispatch } = store;
const getState = () => store.getState();
const getScoresState = () => getStoreValue(getCommonScoresState);
/**
 * The logged pages are query strings, so tests compare them with '1' rather than 1.
 */
const getRequestedPages = async () => (await getLoggedRequestFields('GET /hub/scores')).map(({ page }) => page);

beforeEach(resetApp);

test('preferred hubs are listed first, then followed ones, and invisible ones not at all', () => {
  // Hub 4 is followed but invisible, so it must be filtered out despite its rank.
  const hubs = [1, 2, 3, 4].map((id) => ({ id, title: '', alias: '', visible: id < 4, imageBase: 'a/b/icon-piano' }));
  // Hub 3 is both preferred and followed, and the better rank counts: hub 3 gets 0, hub 2 gets 1
  // and hub 1 gets 2.
  expect(processHubList({ hubs, preferred: [3], subscribed: [2, 3, 4] })).toMatchObject([
    { id: 3, featured: true, icon: 'icon-piano' },
    { id: 2, featured: false },
    { id: 1 },
  ]);
  // Without ids all hubs rank equally, and the stable sort keeps the order of the reply.
  expect(processHubList({ hubs, preferred: null, subscribed: null }).map(({ id }) => id)).toEqual([1, 2, 3]);
});

test('a hub requests each page only once, unless the request fails', async () => {
  await dispatch(fetchHubScores(1, false));
  // Only the next request to this path fails, so page 2 can be loaded on the second attempt.
  await callTestControl('next', { path: '/v2/hub/scores', status: 500 });
  expect(await dispatch(fetchHubScores(1, true))).toBe(false);
  await Promise.all([dispatch(fetchHubScores(1, true)), dispatch(fetchHubScores(1, true))]);
  // The first '2' is the failed request. The second one serves both simultaneous calls.
  expect(await getRequestedPages()).toEqual(['1', '2', '2']);
  // One view per loaded score means that neither the failed call nor the doubled one reported
  // extra views.
  expect(getReportedParams('Search Browse Results View')).toHaveLength(getHubScores(getState(), 1).items.length);
});

test('opening a hub again only reports the scores of its first page as viewed again', async () => {
  // Loads page 1, then page 2, and then reloads the hub as if it were opened again.
  for (const isNextPage of [false, true, false]) await dispatch(fetchHubScores(1, isNextPage));
  const pages = getReportedParams('Search Browse Results View').map((view) => view['search_result_page_num']);
  // With 20 scores per page, this makes 60 events. The reload adds 20 for page 1 and none for page
  // 2, although the list holds both pages.
  expect(pages).toEqual([1, 2, 1].flatMap((page) => Array(20).fill(page)));
});

test('a hub’s next page doesn’t skip a score after the user has deleted one of their own', async () => {
  await signIn(1);
  await dispatch(fetchHubScores(1, false));
  const ownScore = getHubScores(getState(), 1).items.find(({ authorId }) => authorId === 1)!;
  // The score has to go from both the service and the store. The service then moves its later
  // scores up by one, while the loaded list is one short.
  await send('DELETE /collection/uploaded', { id: ownScore.id }, await createAccessToken(1));
  dispatch(removeScoreFromLists(ownScore.id));
  // The first call loads the score that has moved up to the first page, the second call loads the second page.
  await dispatch(fetchHubScores(1, true));
  await dispatch(fetchHubScores(1, true));
  const responses = await Promise.all([1, 2].map((page) => send('GET /hub/scores', { hub_id: 1, page })));
  const getIds = (scores: { id: number }[]) => scores.map(({ id }) => id);
  // Comparing ids in order detects a skipped score as well as a duplicate.
  expect(getIds(getHubScores(getState(), 1).items)).toEqual(responses.flatMap(({ body }) => getIds(body.items)));
});

test('the new-for-you hub loads a single page of search results, and doesn’t request its info', async () => {
  await dispatch(fetchHubInfo(9999));
  await dispatch(fetchHubScores(9999, false));
  await dispatch(fetchHubScores(9999, true));
  // The array must match in length too, so this also proves that neither the info call nor the
  // call for a next page sent a request.
  expect(await getLoggedRequests('/v2/*')).toMatchObject([{ query: { hub_alias: 'new-for-you', page: '1' } }]);
  expect(getHubScores(getState(), 9999).items).toHaveLength(20);
});

test('a guest can follow a hub after signing in, and the hub stays followed if unfollowing it fails', async () => {
  await dispatch(fetchHubInfo(1));
  const previousInfo = getHubInfo(getState(), 1);
  await dispatch(updateHubSubscription(1, true));
  await signIn(5);
  // The guest's call only left an action for after the sign-in. Run it here by hand, in place of
  // the sign-in dialog.
  getStoreValue(authStoreChunk.props.getModalAction)!();
  // The action's promise isn't awaited, so poll until the store has changed. The other fields must
  // stay as they were.
  await vi.waitFor(() => expect(getHubInfo(getState(), 1)).toEqual({ ...previousInfo, subscribed: true }));

  await callTestControl('next', { path: '/v2/subscription/hub', status: 403 });
  await dispatch(updateHubSubscription(1, false));
  // The store only changes after a successful request, so there is nothing to roll back.
  expect(getHubInfo(getState(), 1)?.subscribed).toBe(true);
});

test('the feed requests its next page only once, even if the list asks for it twice', async () => {
  await signIn(1);
  await dispatch(loadExploreScores());
  const { length } = getScoresState().personalScores.items;
  await Promise.all([dispatch(loadMoreExploreScores()), dispatch(loadMoreExploreScores())]);
  expect(await getRequestedPages()).toEqual(['1', '2']);
  // Twice the length also shows that the second page was added once, after the first, and not in
  // place of it.
  expect(getScoresState().personalScores.items).toHaveLength(2 * length);
});

test('a score that was just viewed is the first of the recently viewed scores', async () => {
  await signIn(1);
  dispatch(updateRecentlyEvents({ id: 1008 }));
  await dispatch(fetchRecentlyScores());
  // The viewed score was passed in with only an id. Its title shows that this entry came from the
  // service, after the view had been uploaded.
  expect(getScoresState().recentlyScores[0]).toMatchObject({ id: 1008, title: '夜の歌' });
});

test('a score viewed while the recently viewed scores are loading stays at the top of the list', async () => {
  await signIn(1);
  const { release } = holdResponse('score/view?v=1.2');
  const listLoad = dispatch(fetchRecentlyScores());
  // Wait until the service has received the list request. A view added earlier could still be
  // uploaded before it, and wouldn't be pending when the response arrives.
  await vi.waitUntil(async () => (await getLoggedRequests('/v2/score/view')).length === 1);
  dispatch(updateRecentlyEvents({ id: 1008 }));
  await Promise.all([release(), listLoad]);
  expect(getScoresState().recentlyScores).toHaveLength(7);
  expect(getScoresState().recentlyScores[0]?.id).toBe(1008);
});

test('a sign-out clears the user’s lists, and a late response doesn’t fill them again', async () => {
  await signIn(1);
  await Promise.all([dispatch(loadExploreScores()), dispatch(fetchHubInfo(2))]);
  await dispatch(fetchRecentlyScores());
  expect(getHubInfo(getState(), 2)?.subscribed).toBe(true);
  const { release } = holdResponse('score/view?v=1.2');
  void dispatch(fetchRecentlyScores());
  // The feed load sent the first of these requests, the explicit load the second, and the third is
  // the held one.
  await vi.waitUntil(async () => (await getLoggedRequests('/v2/score/view')).length === 3);
  // Add a pending view and a search term, so that the sign-out has something to clear in these
  // lists as well.
  dispatch(updateRecentlyEvents({ id: 1001 }));
  dispatch(updateSearchHistory('polonaise'));

  await dispatch(sessionThunks.logout());
  // Release the response only after the sign-out, when its request must no longer count.
  await release();
  expect(getScoresState()).toMatchObject({
    personalScores: { items: [] },
    recentlyScores: [],
    recentlyEvents: [],
  });
  expect(getHubInfo(getState(), 2)).toBeNull();
  expect(getHistory(getState())).toEqual([]);
});

// User 5 has no viewed scores and joins, while user 1 has some and loses the entry for 4924 from
// the header.
test.each([
  { userId: 5, header: '{"1":1,"4924":2}', joinCount: 1 },
  { userId: 1, header: '{"1":1}', joinCount: 0 },
])('only users without viewed scores join the feed experiment: user $userId', async ({ userId, header, joinCount }) => {
  await signIn(userId);
  // The index gives the variations: experiment 1 gets 1, and 4924 gets 2.
  const experiments = [1, 4924].map((id, index) => ({ id, variation: index + 1 }) as Experiment);
  dispatch(abStoreChunk.actions.setExperiments(experiments));
  await dispatch(loadExploreScores());
  // From here on user 5 has a viewed score too. The header keeps 4924 only because this user has
  // already joined.
  dispatch(updateRecentlyEvents({ id: 1001 }));
  expect(overrideHeadersForTourBasedBasedFeedExp(getState())[0]?.get()).toBe(header);
  expect(getReportedParams('Experiment User Participate')).toHaveLength(joinCount);
});
