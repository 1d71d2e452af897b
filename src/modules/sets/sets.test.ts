/*
 * Runs the set thunks and requests against a test service, and checks the results in the real
 * store, the service's request log and the reported events. Each test starts with a reset app and
 * a signed-in user, whose id is also the key of the stored lists. Failures are set up just before
 * the request that they should hit, so the order of the steps matters.
 */
import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { changeSortInBrowse } from '@/legacy/filters';
import { getIsLoading, getSetsFn, getSetWithScoresFn } from '@/legacy/users';
import { authStoreChunk } from '@/modules/auth/authStoreChunk';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { getReportedTitles, mockOpenScore, signIn, resetApp } from '@/modules/startedApp.test.setup';
import { getStoreValue, store } from '@/store';
import { callTestControl, getLoggedRequests } from '../../../service/testClient';
import {
  fetchSetWithScores,
  loadMoreScoresForSet,
  loadRemainingScores,
  reloadSetWithScores,
  reloadOpenSetIfChanged,
} from './openSetThunks';
import { createNewSetAsync, deleteSetAsync, updateScoreInSets, updateSetAsync } from './setChanges';
import { addIntoSet } from './setEntries';
import { fetchScoreSetIds } from './setServices';
import { fetchSets, loadMoreSets } from './setsThunks';

const annaId = 1;
const score = { id: 1009, title: 'A score' };
const { dispatch } = store;

const getSets = () => getStoreValue(getSetsFn(annaId)).items;
const getOpenSet = () => getStoreValue(getSetWithScoresFn(annaId));
const getOpenIds = () => getOpenSet().items.map(({ id }) => id);
/**
 * Fails one request with status 500. `rule` is spread last, so it can replace the status or, with
 * `where`, pick out a request by its parameters.
 */
const failNextRequest = (path: string, rule: object = {}) =>
  callTestControl('next', { path: `/v2${path}`, status: 500, ...rule });
const countRequests = async (path: string) => (await getLoggedRequests(`/v2${path}`)).length;

beforeEach(async () => {
  await resetApp();
  await signIn(annaId);
});

test('sets load page by page, each page once, and stay if a reload fails', async () => {
  await dispatch(fetchSets(annaId));
  expect(getSets()).toHaveLength(20);
  // Both calls create their own loader but share the user's read tracker, so page 2 is requested
  // once. The next call finds the list complete, which leaves two requests in total.
  await Promise.all([dispatch(loadMoreSets(annaId)), dispatch(loadMoreSets(annaId))]);
  await dispatch(loadMoreSets(annaId));
  expect(getSets()).toHaveLength(25);
  expect(await countRequests('/collection/sets')).toBe(2);

  // A reload covers all loaded pages, so 25 sets remain instead of the first 20.
  await dispatch(fetchSets(annaId));
  expect(getSets()).toHaveLength(25);
  await failNextRequest('/collection/sets');
  await dispatch(fetchSets(annaId));
  expect(getSets()).toHaveLength(25);
  expect(getStoreValue(getIsLoading)).toBe(false);
});

test('all scores of a set can be loaded, even if one of the pages fails at first', async () => {
  await dispatch(fetchSetWithScores(1, annaId));
  await failNextRequest('/collection/set', { where: { page: '3' } });
  expect(await loadRemainingScores(annaId)).toBe(false);
  // Pages 1 and 2 stay in the store when page 3 fails, so the next call only has the last 5 scores
  // to add.
  expect(getOpenIds()).toHaveLength(40);
  expect(await loadRemainingScores(annaId)).toBe(true);
  expect(new Set(getOpenIds()).size).toBe(45);
});

test('a page of the previous set isn’t added to the next one', async () => {
  await dispatch(fetchSetWithScores(1, annaId));
  // The page must be dispatched first, while set 1 is open. Opening set 3 clears the store at
  // once, and without an open set there would be no page to load.
  await Promise.all([dispatch(loadMoreScoresForSet(annaId)), dispatch(fetchSetWithScores(3, annaId))]);
  expect(getOpenSet()).toMatchObject({ set: { id: 3 }, items: [] });
  expect(getStoreValue(getIsLoading)).toBe(false);
});

test('a page that waits for a slow reload doesn’t bring back the previous set', async () => {
  await dispatch(fetchSetWithScores(2, annaId));
  const { arrived, release } = holdResponse('/collection/set');
  reloadOpenSetIfChanged([2], annaId);
  const pageLoad = dispatch(loadMoreScoresForSet(annaId));
  // Makes sure that the held request is the reload of set 2, not the opening of set 1 below.
  await arrived;
  await dispatch(fetchSetWithScores(1, annaId));
  await release();
  await pageLoad;
  expect(getOpenSet().set?.id).toBe(1);
});

test('the previous set isn’t shown in place of one that fails to load', async () => {
  await dispatch(fetchSetWithScores(1, annaId));
  await failNextRequest('/collection/set');
  // Not awaited yet, because the previous set must be gone before the reply comes.
  const opening = dispatch(fetchSetWithScores(2, annaId));
  expect(getOpenSet()).toMatchObject({ set: undefined, items: [], emptyReason: 'loading' });
  expect(await opening).toBe(false);
  // Without an open set there is no loader, so this changes nothing and the failure stays visible.
  await dispatch(loadMoreScoresForSet(annaId));
  expect(getOpenSet()).toMatchObject({ set: undefined, items: [], emptyReason: 'failed' });
});

test('a refresh sorts the loaded scores of a set in the order selected in Browse, without requesting the set again', async () => {
  await dispatch(fetchSetWithScores(1, annaId));
  const getCounts = () => getOpenSet().items.map(({ ratingCount }) => ratingCount!);
  const previousCounts = getCounts();
  dispatch(changeSortInBrowse('rating'));
  await dispatch(reloadSetWithScores(annaId));
  // Guards against scores that were already in order, which would make the next check meaningless.
  expect(getCounts()).not.toEqual(previousCounts);
  expect(getCounts()).toEqual(previousCounts.toSorted((a, b) => a - b));
  // The one request is from opening the set; sorting sends its request to the search endpoint.
  expect(await countRequests('/collection/set')).toBe(1);
});

test('adding a score to sets and removing it from others returns the changes that succeeded', async () => {
  // Puts the score into set 2, so that there is something to remove below.
  await updateScoreInSets(score, { deleted: [], added: [2] });
  // The changes are sent in parallel, so the failing one is chosen by its set id, not by its turn.
  await failNextRequest('/score/sets', { where: { set_id: '4' } });
  expect(await updateScoreInSets(score, { deleted: [2], added: [3, 4] })).toEqual({ deleted: [2], added: [3] });
  const setIds = await fetchScoreSetIds(score.id);
  expect([2, 3, 4].filter((id) => setIds.includes(id))).toEqual([3]);
});

test('a set can be made private, and public again', async () => {
  // The empty list of score ids leaves the order of the scores as it is.
  expect(await updateSetAsync(3, 'Rock', 'Loud', true, [])).toMatchObject({ title: 'Rock', is_private: 1 });
  expect(await updateSetAsync(3, 'Rock', '', false, [])).toMatchObject({ is_private: 0 });
});

test.each([403, 500])('saving and deleting a set fail if the service returns %i', async (status) => {
  await failNextRequest('/collection/set', { status });
  expect(await updateSetAsync(3, 'Rock', '', false, [])).toBeUndefined();
  // A failure applies to one request, so it is set up again for the deletion. The last deletion
  // has none and succeeds.
  await failNextRequest('/collection/set', { status });
  expect(await deleteSetAsync(3)).toBe(false);
  expect(getReportedTitles()).not.toContain('Set: delete success');
  expect(await deleteSetAsync(3)).toBe(true);
  expect(getReportedTitles()).toContain('Set: delete success');
});

test('creating a set for a score returns whether the score was added, or the error message', async () => {
  expect(await createNewSetAsync('Rock', '', true, score)).toMatchObject({ is_private: 1, isScoreAdded: true });
  expect(getReportedTitles()).toEqual(['Set: new create success', 'Set: score add', 'Score Add To Set']);
  await failNextRequest('/score/sets');
  // The set exists by the time that adding the score fails, so the result is still the set and not
  // an error message.
  expect(await createNewSetAsync('Jazz', '', false, score)).toMatchObject({ title: 'Jazz', isScoreAdded: false });
  expect(getReportedTitles().at(-1)).toBe('Set: score add failure');
  expect(await createNewSetAsync('', '', false)).toBe('Give the set a title');
  expect(getReportedTitles().at(-1)).toBe('Set: new create fail');
});

test('a guest who adds a score to a set signs in first, and then selects one of their own sets', async () => {
  // Signs out the user whom `beforeEach` signed in.
  await resetApp();
  const navigation = mockOpenScore(null);
  const { getIsVisible, getModalAction } = authStoreChunk.props;
  // The fake clock must be in place before `addIntoSet` starts its timer. The sign-in appears
  // after exactly 150 ms: not at 149, but 1 ms later.
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  dispatch(addIntoSet(score));
  vi.advanceTimersByTime(149);
  expect(getStoreValue(getIsVisible)).toBe(false);
  vi.advanceTimersByTime(1);
  expect(getStoreValue(getIsVisible)).toBe(true);
  vi.useRealTimers();

  await signIn(annaId);
  // Runs the action kept for after the sign-in. It reads the user id only now, so it gets 1
  // although nobody was signed in when it was created.
  getStoreValue(getModalAction)!();
  expect(navigation.dispatch.mock.lastCall).toMatchObject([
    { payload: { name: 'AddSet', params: { score, userId: 1 } } },
  ]);
  // The sets are requested without being awaited, so the first page of 20 arrives some time after
  // the navigation.
  await expect.poll(getSets).toHaveLength(20);
});
