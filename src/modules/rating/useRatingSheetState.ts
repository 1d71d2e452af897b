/*
 * Holds the state of an open rating sheet and takes it from choosing stars to the optional review
 * of the app. Sending passes the stars and comment to `rateScore`. On success, the sheet either
 * closes or stays open to offer the review. Choosing a star again returns it to the unsent state.
 * The draft of the comment lives in `useRatingComment`, so it outlasts the sheet.
 */
import { useEffect, useState } from 'react';
import { useSubmit } from '@/api';
import { type ActionSheetContext, ActionSheetContexts } from '@/legacy/settings';
import { translate } from '@/locale';
import { requestReviewApp, RequestReviewAppSources } from '@/modules/reviewApp/requestReviewApp';
import { needToAskAppReview } from '@/modules/reviewApp/reviewAppStoreChunk';
import { updateCurrentScore } from '@/modules/score/scoreActions';
import { createEventParam, getScoreMetaEvent } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, useActions } from '@/store';
import { showAlertNotification } from '@/ui';
import { getStarEvent, rateScore, showRatingFailure } from './rateScore';
import { useRatingComment } from './useRatingComment';

const toastDuration = 5000;

export const prepareEventParams = (score: ScoreRecord, context: ActionSheetContext) => ({
  ...getScoreMetaEvent(score),
  ...createEventParam('context', context, 0),
});

/** Whether to ask for a review of the app after this rating. Depends on the current time, so it can change. */
const isReviewDue = (rating: number) => rating > 3 && getStoreValue(needToAskAppReview);

interface Props {
  score: ScoreRecord;
  context: ActionSheetContext;
  onHide: () => void;
}

/** Manages the rating sheet while it's open: stars, comment and submission. */
export function useRatingSheetState({ score, context, onHide }: Props) {
  /** The user's rating as stored by the service. */
  const [savedRating, setSavedRating] = useState(score.userRating || undefined);
  const [rating, setRating] = useState(savedRating);
  const { comment, setComment, clearDraft } = useRatingComment(score.id);
  // A comment of only spaces counts as none, in line with `rateScore`, which doesn't post it.
  const hasComment = !!comment.text.trim();
  const [isSubmitted, setIsSubmitted] = useState(false);
  const { rate, reloadScore } = useActions({ rate: rateScore, reloadScore: updateCurrentScore });
  // Worked out anew on each render. It turns false once a review has been requested, because the
  // request moves the next due date into the future.
  const isReviewOffered = isSubmitted && !!rating && isReviewDue(rating);

  useEffect(() => {
    reportEvent(AnalyticsEvents.RATING_STAR_SHOW, { context });
    reportEvent(AnalyticsEvents.SCORE_RATE_SCORE_SHOW, prepareEventParams(score, context));
  }, [score, context]);

  useEffect(() => {
    if (!isReviewOffered) return;
    reportEvent('Rate: show button', { source: RequestReviewAppSources.RATE_SCORE });
    reportEvent(AnalyticsEvents.SCORE_RATE_APP_BUTTON_SHOW, prepareEventParams(score, context));
  }, [isReviewOffered, score, context]);

  // Clearing `isSubmitted` also withdraws the review offer, which belonged to the previous stars.
  function selectStar(star: number) {
    reportEvent(AnalyticsEvents.RATING_STAR_CLICK, getScoreMetaEvent(score));
    setIsSubmitted(false);
    setRating(star);
  }

  function handleSuccess(stars: number) {
    // Read once, so that closing the sheet and showing the toast follow the same answer even
    // though the clock moves on. 3 stars always close the sheet, while 5 keep it open if a review
    // is due.
    const shouldHide = !isReviewDue(stars);
    if (shouldHide) onHide();
    else setIsSubmitted(true);
    if (shouldHide || context !== ActionSheetContexts.FAVORITE) {
      showAlertNotification({ title: translate('score_modals.rate_score_result'), expiresIn: toastDuration });
    }
    reportEvent(getStarEvent(stars));
    // `hasComment` still has its value from the render that started the sending, although the
    // draft has been cleared by now.
    if (hasComment) {
      reportEvent(AnalyticsEvents.SCORE_COMMENT, {
        ...getScoreMetaEvent(score),
        ...createEventParam('type', 'comment', 0),
      });
    }
    void reloadScore(score);
  }

  const [send, isSending] = useSubmit(async () => {
    if (!rating) return;
    // Nothing new to send, so the sheet just closes. With a comment, unchanged stars are sent
    // again, because the comment's id travels with the rating.
    if (rating === savedRating && !hasComment) return onHide();
    // Also false if only the comment was rejected. The saved rating and the draft then stay as
    // they are, so the user can send both again.
    if (!(await rate({ score, rating, comment }))) return void showRatingFailure();
    setSavedRating(rating);
    // The sent comment keeps its text and key. If the user then changes only the stars,
    // `postComment` finds it and reuses its id.
    clearDraft({ staysVisible: true });
    handleSuccess(rating);
  });

  // Without a failure callback, declining the review leaves the sheet open.
  const reviewApp = () =>
    requestReviewApp(RequestReviewAppSources.RATE_SCORE, () => {
      reportEvent(AnalyticsEvents.SCORE_RATE_APP_CLICK, prepareEventParams(score, context));
      onHide();
    });

  return {
    rating,
    comment: comment.text,
    isSending,
    isSubmitted,
    isReviewOffered,
    setComment,
    selectStar,
    send,
    reviewApp,
  };
}
