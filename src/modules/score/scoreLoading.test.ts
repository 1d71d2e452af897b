import { beforeEach, expect, test, vi } from 'vitest';
import { holdAnswer } from '@/modules/holdAnswer.test.setup';
import { rateScore } from '@/modules/rating/rateScore';
import { documents, prepareFile, putFile, showScreen, signIn, startAnew } from '@/modules/startedApp.test.setup';
import { getStoreValue, store, type Thunk } from '@/store';
import { getLoggedRequests } from '../../../service/testClient';
import { toggleFavoriteAndRateScore } from './favoriteActions';
import { createOfflineScoreModel } from './offlineScore';
import { updateCurrentScore } from './scoreActions';
import { prefetchScore, reloadOpenScore } from './scoreLoading';
import type { ScoreRecord } from './scoreRecord';
import { scoreStoreChunk } from './scoreStoreChunk';
import { openScore } from './scoreThunks';

beforeEach(startAnew);

const getShown = () => getStoreValue(scoreStoreChunk.props.getCurrentScore);
const listed = () => ({ id: 1009, isFavorite: false });
const saved = () => createOfflineScoreModel(listed());
const open = (score: ScoreRecord) => store.dispatch(openScore(score));

const heart = {
  give: (score: ScoreRecord): Thunk<Promise<unknown>> => toggleFavoriteAndRateScore(score, true),
  sentTo: '/v2/collection/favorites',
  shown: { isFavorite: true },
};
const stars = {
  give: (score: ScoreRecord): Thunk<Promise<unknown>> => rateScore({ score, rating: 4 }),
  sentTo: '/v2/rating/score',
  shown: { userRating: 4 },
};

test.each<[string, () => ScoreRecord, (score: ScoreRecord) => unknown, typeof heart | typeof stars]>([
  ['a heart tapped while the score opens', listed, open, heart],
  ['a heart tapped while a saved score opens', saved, open, heart],
  ['a heart tapped while the record reloads', listed, (score) => store.dispatch(updateCurrentScore(score)), heart],
  ['a heart tapped while the record reloads after a sign-in', listed, reloadOpenScore, heart],
  ['stars given while the score opens', listed, open, stars],
  ['stars given while a saved score opens', saved, open, stars],
])('an outdated reply doesn’t undo %s', async (_, create, read, { give, sentTo, shown }) => {
  const score = create();
  await signIn(1);
  await putFile(`${documents}/1009-1.vlpz`, 'notes');
  await prepareFile(1009);
  showScreen(score);
  const { arrived, release } = holdAnswer('/v2/score/info');
  const reading = read(score);
  await arrived;
  await store.dispatch(give(score));
  await vi.waitFor(async () => expect(await getLoggedRequests(sentTo)).toHaveLength(1));

  const seen: unknown[] = [];
  const stop = store.subscribe(() => void seen.push(getShown()?.isFavorite));
  await release();
  await reading;
  await vi.waitFor(() => expect(getShown()).toMatchObject({ title: expect.any(String), ...shown }));
  await vi.waitFor(async () => expect(await getLoggedRequests('/v2/score/info')).toHaveLength(2));
  stop();
  expect(getShown()).toMatchObject(shown);
  if (give === heart.give) expect(seen).not.toContain(false);
});

test('a score that was prefetched for a guest opens with the user’s heart after a sign-in', async () => {
  await prepareFile(1007);
  prefetchScore(1007);
  await signIn(1);
  showScreen({ id: 1007 });
  await store.dispatch(openScore({ id: 1007 }));
  expect(getShown()).toMatchObject({ isFavorite: true });
});
