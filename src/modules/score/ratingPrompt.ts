import { runAfterModalsClose } from '@platform';
import { type ActionSheetContext, ActionSheetContexts } from '@/legacy/settings';
import { getIsAuthorized, getUserId } from '@/modules/auth/authStoreChunk';
import { runWhenSignedIn } from '@/modules/auth/runWhenSignedIn';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { createStateOutsideStore, getStoreValue, type RootState, type Thunk } from '@/store';
import { appEventsEmitter } from '@/system';
import { isDeviceFile, type ScoreRecord } from './scoreRecord';
import { isScoreInFront, scoreStoreChunk } from './scoreStoreChunk';

const prompt = createStateOutsideStore('user', () => ({
  /** Whether the app has already asked for a rating in this session. It only does so once. */
  rateScoreOffered: false,
}));

/** Whether the app may ask for a rating. Returns false if the user has opened another screen above the score. */
export function canShowRateModal(getState: () => RootState, score: ScoreRecord) {
  const state = getState();
  const { authorId, userRating } = score;
  if (isDeviceFile(score) || userRating || prompt.rateScoreOffered || !isScoreInFront(score.id)(state)) return false;
  return getIsAuthorized(state) && authorId !== getUserId(state);
}

/** Opens the rating sheet. */
export const doShowRateScore = (score: ScoreRecord, context: ActionSheetContext) =>
  appEventsEmitter.emit('presentScoreRate', score, context);

/** Asks for a rating after a user action, if `canShowRateModal` allows it. Waits until no other sheet is open. */
export const showRateScore =
  (score: ScoreRecord, context: ActionSheetContext): Thunk =>
  (_dispatch, getState) => {
    runAfterModalsClose(() => {
      try {
        if (!canShowRateModal(getState, score)) return;
        prompt.rateScoreOffered = true;
        doShowRateScore(score, context);
      } catch (error) {
        sendMessage('showRateScore', error);
      }
    });
  };

/** Opens the rating sheet for the open score when the user wants to rate it. Guests sign in first. */
export const tryShowExperimentalRateScoreModal = (): Thunk => () => {
  const openRatingSheet = () => {
    const score = getStoreValue(scoreStoreChunk.props.getCurrentScore);
    if (score) doShowRateScore(score, ActionSheetContexts.SCORE_DETAILS);
  };
  const context = ActionSheetContexts.SCORE_DETAILS;
  const beforeSignIn = () => reportEvent(AnalyticsEvents.RATING_AUTORIZATION_SHOW, { context });
  runWhenSignedIn(openRatingSheet, { beforeSignIn, shouldWaitForSheet: true });
};
