/** What the service tells of a score, and how that gets on screen. */

import { createChangeCheck } from '@/api';
import { wait } from '@/core';
import type { VLScore } from '@/records/VLScore';
import { createModuleState, type Thunk } from '@/store';
import { downloadScore } from './scoreFiles';
import { isDeviceFile, type ScoreRecord } from './scoreRecord';
import { performGetScoreInfoRequest } from './scoreServices';
import { perScreenScores, scoreStoreChunk } from './scoreStoreChunk';

const { getCurrentScore } = scoreStoreChunk.props;

const requestInfo = (id: number) => performGetScoreInfoRequest(id, 'ONLINE');

/** What its reader changes of a score, as far as it's known here. */
const getReadersOwn = (shown: ScoreRecord, told: VLScore) => ({
  isFavorite: shown.isFavorite ?? told.isFavorite,
  userRating: shown.userRating ?? told.userRating,
  commentsCount: shown.commentsCount ?? told.commentsCount,
});

/** On every screen that has the score, also below another one. Answers the record as it's shown. */
const showRecord =
  (told: VLScore, isOlder: boolean): Thunk<ScoreRecord> =>
  (dispatch, getState) => {
    const renew = (shown: ScoreRecord): ScoreRecord => ({
      ...told,
      ...(isOlder && getReadersOwn(shown, told)),
      isOffline: !!shown.isOffline,
    });
    perScreenScores.change(told.id, renew);
    const open = getCurrentScore(getState());
    if (open?.id !== told.id) return told;
    const renewed = renew(open);
    dispatch(scoreStoreChunk.actions.setCurrentScore(renewed));
    return renewed;
  };

/** Tells later whether the reader has changed the score since, or somebody has signed in. */
const watchReader = (id: number) => createChangeCheck(`score ${id}`);

/**
 * Shows the record that the service has been asked for. What the reader changes meanwhile wins: it stays in sight, and the
 * record is asked for anew, for which nobody waits.
 */
export const loadScoreRecord =
  (id: number, asked = requestInfo(id)): Thunk<Promise<ScoreRecord>> =>
  async (dispatch) => {
    const findChanges = watchReader(id);
    const { score } = await asked;
    const changes = findChanges();
    void changes?.then(() => dispatch(loadScoreRecord(id))).catch(() => {});
    return dispatch(showRecord(score, !!changes));
  };

/** For who has signed in on the score's own page: the heart and the stars are theirs from now on. What sounds goes on. */
export const reloadOpenScore = (): Thunk => (dispatch, getState) => {
  const open = getCurrentScore(getState());
  if (open && !isDeviceFile(open)) dispatch(loadScoreRecord(open.id)).catch(() => {});
};

/** In ms. Who has waited so long for the service sees the file that is on the device. */
const patience = 3000;

/** The file comes right behind the record. */
function fetchScore(id: number) {
  const info = requestInfo(id);
  return { info, file: info.then(downloadScore), late: wait(patience).then(() => 'late' as const) };
}

const ahead = createModuleState('user', () => ({
  fetched: undefined as
    | { id: number; findChanges: ReturnType<typeof watchReader>; score: ReturnType<typeof fetchScore> }
    | undefined,
}));

/** For a score that is known to open next. */
export function prefetchScore(id: number) {
  const score = fetchScore(id);
  // Its screen tells of a failure.
  score.file.catch(() => {});
  ahead.fetched = { id, findChanges: watchReader(id), score };
}

/** What was fetched ahead counts once, as later the service may know more; and not for who has signed in since. */
function takeFetched(id: number) {
  const { fetched } = ahead;
  ahead.fetched = undefined;
  return fetched?.id === id && !fetched.findChanges() ? fetched.score : undefined;
}

/** Shows the record as soon as it has come. `fetched` ends when the file is on the device too, `late` when that takes long. */
export const fetchOpenScore =
  (id: number): Thunk<{ fetched: Promise<unknown>; late: Promise<'late'> }> =>
  (dispatch) => {
    const { info, file, late } = takeFetched(id) ?? fetchScore(id);
    return { fetched: Promise.all([dispatch(loadScoreRecord(id, info)), file]), late };
  };
