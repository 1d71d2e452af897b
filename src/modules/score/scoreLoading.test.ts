/*
 * Checks that a score record requested before a user's change, or before a sign-in, doesn't
 * overwrite newer values on screen. The main test holds back the service's reply, makes the change
 * meanwhile, and then releases the reply that is now outdated. It runs for hearts and stars, and
 * for several ways of loading a record. The last test covers a score that was prefetched before
 * the sign-in.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { rateScore } from '@/modules/rating/rateScore';
import {
  documentsFolder,
  setNextFileResponse,
  putFile,
  mockOpenScore,
  signIn,
  resetApp,
} from '@/modules/startedApp.test.setup';
import { getStoreValue, store, type Thunk } from '@/store';
import { getLoggedRequests } from '../../../service/testClient';
import { toggleFavoriteAndRateScore } from './favoriteActions';
import { createOfflineScoreModel } from './saved/offlineScore';
import { updateCurrentScore } from './scoreActions';
import { prefetchScore, reloadScoreRecord } from './scoreLoading';
import type { ScoreRecord } from './scoreRecord';
import { scoreStoreChunk } from './scoreStoreChunk';
import { openScore } from './scoreThunks';

beforeEach(resetApp);

const getCurrentScore = () => getStoreValue(scoreStoreChunk.props.getCurrentScore);
const createListedScore = () => ({ id: 1009, isFavorite: false });
const createSavedScore = () => createOfflineScoreModel(createListedScore());
const open = (score: ScoreRecord) => store.dispatch(openScore(score));

const heart = {
  createThunk: (score: ScoreRecord): Thunk<Promise<unknown>> => toggleFavoriteAndRateScore(score, true),
  path: '/v2/collection/favorites',
  expectedValues: { isFavorite: true },
};
const stars = {
  createThunk: (score: ScoreRecord): Thunk<Promise<unknown>> => rateScore({ score, rating: 4 }),
  path: '/v2/rating/score',
  expectedValues: { userRating: 4 },
};

test.each<[string, () => ScoreRecord, (score: ScoreRecord) => unknown, typeof heart | typeof stars]>([
  ['a heart tapped while the score opens', createListedScore, open, heart],
  ['a heart tapped while a saved score opens', createSavedScore, open, heart],
  [
    'a heart tapped while the record reloads',
    createListedScore,
    (score) => store.dispatch(updateCurrentScore(score)),
    heart,
  ],
  ['a heart tapped while the record reloads after a sign-in', createListedScore, reloadScoreRecord, heart],
  ['stars given while the score opens', createListedScore, open, stars],
  ['stars given while a saved score opens', createSavedScore, open, stars],
])('an outdated reply doesn’t undo %s', async (_, createScore, loadScore, { createThunk, path, expectedValues }) => {
  const score = createScore();
  await signIn(1);
  await putFile(`${documentsFolder}/1009-1.vlpz`, 'notes');
  await setNextFileResponse(1009);
  mockOpenScore(score);
  const { arrived, release } = holdResponse('/v2/score/info');
  const loading = loadScore(score);
  // The change has to come after the request has reached the service. Otherwise, the held reply
  // wouldn't be older than the change.
  await arrived;
  await store.dispatch(createThunk(score));
  await vi.waitFor(async () => expect(await getLoggedRequests(path)).toHaveLength(1));

  const favoriteStates: unknown[] = [];
  // Records the heart at every store update, since a brief flip back to false would be gone by the
  // final check.
  const unsubscribe = store.subscribe(() => void favoriteStates.push(getCurrentScore()?.isFavorite));
  await release();
  await loading;
  // A listed score has no title, so a title shows that the held reply was merged into the record
  // on screen.
  await vi.waitFor(() => expect(getCurrentScore()).toMatchObject({ title: expect.any(String), ...expectedValues }));
  // The second request is the background reload that `loadScoreRecord` starts when it detects a
  // change during loading.
  await vi.waitFor(async () => expect(await getLoggedRequests('/v2/score/info')).toHaveLength(2));
  unsubscribe();
  expect(getCurrentScore()).toMatchObject(expectedValues);
  // In the stars cases, the heart is false from the start, so false is a correct value there.
  if (createThunk === heart.createThunk) expect(favoriteStates).not.toContain(false);
});

test('a score that was prefetched for a guest opens with the user’s heart after a sign-in', async () => {
  await setNextFileResponse(1007);
  // Starts the requests as a guest. The sign-in makes `consumePrefetchedScore` drop them, so
  // opening the score requests its record again, now for the user.
  prefetchScore(1007);
  await signIn(1);
  mockOpenScore({ id: 1007 });
  await store.dispatch(openScore({ id: 1007 }));
  expect(getCurrentScore()).toMatchObject({ isFavorite: true });
});
