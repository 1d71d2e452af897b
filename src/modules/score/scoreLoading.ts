/** Loads scores from the service, and updates the screens that show them. */

import { createStaleReplyCheck } from '@/api';
import { wait } from '@/core';
import { writeProfileInfo } from '@/legacy/users';
import type { VLScore } from '@/records/VLScore';
import { createStateOutsideStore, getStoreValue, store } from '@/store';
import { perScreenScores } from './perScreenScores';
import { downloadScore } from './scoreFiles';
import { isDeviceFile, type ScoreRecord } from './scoreRecord';
import { performGetScoreInfoRequest } from './scoreServices';
import { scoreStoreChunk } from './scoreStoreChunk';

const { getCurrentScore } = scoreStoreChunk.props;

const requestInfo = (id: number) => performGetScoreInfoRequest(id, 'ONLINE');

/** Returns the values that the user can change, from the record on screen or, if missing there, from the reply. */
const getUserValues = (shownScore: ScoreRecord, loadedScore: VLScore) => ({
  isFavorite: shownScore.isFavorite ?? loadedScore.isFavorite,
  userRating: shownScore.userRating ?? loadedScore.userRating,
  commentsCount: shownScore.commentsCount ?? loadedScore.commentsCount,
});

/** Shows a loaded record on all screens of its score, and returns it. If `isOlder`, keeps the user's newer changes. */
function showRecord(loadedScore: VLScore, isOlder: boolean) {
  const getUpdatedScore = (shownScore: ScoreRecord): ScoreRecord => ({
    ...loadedScore,
    ...(isOlder && getUserValues(shownScore, loadedScore)),
    isOffline: !!shownScore.isOffline,
  });
  perScreenScores.change(loadedScore.id, getUpdatedScore);
  const currentScore = getStoreValue(getCurrentScore);
  if (currentScore?.id !== loadedScore.id) return loadedScore;
  const updatedScore = getUpdatedScore(currentScore);
  store.dispatch(scoreStoreChunk.actions.setCurrentScore(updatedScore));
  return updatedScore;
}

/** Returns a function that detects whether the user has changed the score, or has signed in, since this call. */
const watchUserChanges = (id: number) => createStaleReplyCheck(`score ${id}`);

/**
 * Loads a score's record, shows it, and stores its author's profile. If the user changes the score meanwhile, such as
 * its heart, their change stays visible, and the record is loaded again in the background.
 */
export async function loadScoreRecord(id: number, request = requestInfo(id)) {
  const findChanges = watchUserChanges(id);
  const findFollowChanges = createStaleReplyCheck('follow');
  const { score } = await request;
  if (score.profile && !findFollowChanges()) store.dispatch(writeProfileInfo(score.profile));
  const changesPromise = findChanges();
  void changesPromise?.then(() => loadScoreRecord(id)).catch(() => {});
  return showRecord(score, !!changesPromise);
}

/** Reloads a score's record, for example to show the user's own heart after a sign-in. Playback continues. */
export function reloadScoreRecord(score: ScoreRecord) {
  if (!isDeviceFile(score)) loadScoreRecord(score.id).catch(() => {});
}

/** Time in ms to wait for the service before opening the file that is on the device. */
const serviceTimeout = 3000;

/** Starts to load a score's record, and its file as soon as the record is there. */
function fetchScore(id: number) {
  const infoRequest = requestInfo(id);
  return {
    infoRequest,
    fileRequest: infoRequest.then(downloadScore),
    timeout: wait(serviceTimeout).then(() => 'late' as const),
  };
}

const state = createStateOutsideStore('user', () => ({
  prefetched: undefined as
    | { id: number; findChanges: ReturnType<typeof watchUserChanges>; requests: ReturnType<typeof fetchScore> }
    | undefined,
}));

/** Starts to load a score that is about to open. */
export function prefetchScore(id: number) {
  const requests = fetchScore(id);
  // The score screen shows the error when it opens.
  requests.fileRequest.catch(() => {});
  state.prefetched = { id, findChanges: watchUserChanges(id), requests };
}

/** Returns and forgets the prefetched score. Returns undefined if the user has changed it or has signed in since. */
function consumePrefetchedScore(id: number) {
  const { prefetched } = state;
  state.prefetched = undefined;
  return prefetched?.id === id && !prefetched.findChanges() ? prefetched.requests : undefined;
}

/** Loads a score and shows its record. `fetched` also waits for its file, `timeout` for `serviceTimeout` ms. */
export function fetchAndShowScore(id: number) {
  const { infoRequest, fileRequest, timeout } = consumePrefetchedScore(id) ?? fetchScore(id);
  return { fetched: Promise.all([loadScoreRecord(id, infoRequest), fileRequest]), timeout };
}
