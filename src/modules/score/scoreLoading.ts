/** Loads scores from the service, and updates the screens that show them. */

import { createStaleReplyCheck } from '@/api';
import { wait } from '@/core';
import type { VLScore } from '@/records/VLScore';
import { createStateOutsideStore, getStoreValue, store } from '@/store';
import { downloadScore } from './scoreFiles';
import { isDeviceFile, type ScoreRecord } from './scoreRecord';
import { performGetScoreInfoRequest } from './scoreServices';
import { perScreenScores, scoreStoreChunk } from './scoreStoreChunk';

const { getCurrentScore } = scoreStoreChunk.props;

const requestInfo = (id: number) => performGetScoreInfoRequest(id, 'ONLINE');

/** Returns the values that the user can change, from the record on screen or, if missing there, from the reply. */
const getReadersOwn = (shown: ScoreRecord, told: VLScore) => ({
  isFavorite: shown.isFavorite ?? told.isFavorite,
  userRating: shown.userRating ?? told.userRating,
  commentsCount: shown.commentsCount ?? told.commentsCount,
});

/** Shows a loaded record on all screens of its score, and returns it. If `isOlder`, keeps the user's newer changes. */
function showRecord(told: VLScore, isOlder: boolean) {
  const renew = (shown: ScoreRecord): ScoreRecord => ({
    ...told,
    ...(isOlder && getReadersOwn(shown, told)),
    isOffline: !!shown.isOffline,
  });
  perScreenScores.change(told.id, renew);
  const open = getStoreValue(getCurrentScore);
  if (open?.id !== told.id) return told;
  const renewed = renew(open);
  store.dispatch(scoreStoreChunk.actions.setCurrentScore(renewed));
  return renewed;
}

/** Returns a function that detects whether the user has changed the score, or has signed in, since this call. */
const watchReader = (id: number) => createStaleReplyCheck(`score ${id}`);

/**
 * Loads a score's record and shows it. If the user changes the score meanwhile, such as its heart, their change stays
 * visible, and the record is loaded again in the background.
 */
export async function loadScoreRecord(id: number, asked = requestInfo(id)) {
  const findChanges = watchReader(id);
  const { score } = await asked;
  const changes = findChanges();
  void changes?.then(() => loadScoreRecord(id)).catch(() => {});
  return showRecord(score, !!changes);
}

/** Reloads the open score's record after a sign-in, to show the user's own heart and stars. Playback continues. */
export function reloadOpenScore() {
  const open = getStoreValue(getCurrentScore);
  if (open && !isDeviceFile(open)) loadScoreRecord(open.id).catch(() => {});
}

/** Time in ms to wait for the service before opening the file that is on the device. */
const patience = 3000;

/** Starts to load a score's record, and its file as soon as the record is there. */
function fetchScore(id: number) {
  const info = requestInfo(id);
  return { info, file: info.then(downloadScore), late: wait(patience).then(() => 'late' as const) };
}

const ahead = createStateOutsideStore('user', () => ({
  fetched: undefined as
    | { id: number; findChanges: ReturnType<typeof watchReader>; score: ReturnType<typeof fetchScore> }
    | undefined,
}));

/** Starts to load a score that is about to open. */
export function prefetchScore(id: number) {
  const score = fetchScore(id);
  // The score screen shows the error when it opens.
  score.file.catch(() => {});
  ahead.fetched = { id, findChanges: watchReader(id), score };
}

/** Returns and forgets the prefetched score. Returns undefined if the user has changed it or has signed in since. */
function takeFetched(id: number) {
  const { fetched } = ahead;
  ahead.fetched = undefined;
  return fetched?.id === id && !fetched.findChanges() ? fetched.score : undefined;
}

/** Loads a score and shows its record. `fetched` resolves once its file has loaded, too; `late` after `patience` ms. */
export function fetchAndShowScore(id: number) {
  const { info, file, late } = takeFetched(id) ?? fetchScore(id);
  return { fetched: Promise.all([loadScoreRecord(id, info), file]), late };
}
