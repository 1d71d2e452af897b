import { useState } from 'react';
import { useSubmit } from '@/api';
import { runSheetActionWhenSignedIn, getSheetEventContext } from '@/modules/actionSheet/scoreSheetThunks';
import { getStarEvent, rateScore, showRatingFailure } from '@/modules/rating/rateScore';
import { useRatingComment } from '@/modules/rating/useRatingComment';
import { createEventParam, getScoreMetaEvent } from '@/modules/score/scoreEvents';
import type { VLScore } from '@/records/VLScore';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions } from '@/store';

/** Whether a rating is only sent with a comment. Other ratings are sent as soon as the user taps a star. */
const needsComment = (rating: number) => rating < 3;

export function useRatingForm(score: VLScore) {
  const { comment, setComment, clearDraft } = useRatingComment(score.id);
  const [isCommentVisible, setIsCommentVisible] = useState(false);
  const [isCommentPosted, setIsCommentPosted] = useState(false);

  const [changingRating, setChangingRating] = useState<number>();
  const [lowRating, setLowRating] = useState<number>();
  const { rate } = useActions({ rate: rateScore });

  async function onRate(rating: number) {
    reportEvent(AnalyticsEvents.RATING_STAR_CLICK, getScoreMetaEvent(score));
    await runSheetActionWhenSignedIn(() => handleRating(rating));
  }

  async function handleRating(rating: number) {
    setIsCommentVisible(true);
    if (needsComment(rating)) return setLowRating(rating);
    setLowRating(undefined);
    setChangingRating(rating);
    setIsCommentPosted(false);
    reportEvent(getStarEvent(rating), getSheetEventContext());
    reportEvent(AnalyticsEvents.RATING_COMMENT_SHOW, getSheetEventContext());
    if (await rate({ score, rating })) return;
    setChangingRating((current) => (current === rating ? undefined : current));
    void showRatingFailure();
  }

  async function submitRating() {
    const rating = lowRating ?? changingRating ?? score.userRating;
    if (!rating) return;
    const isAccepted = await rate({ score, rating, comment });
    if (!isAccepted) return void showRatingFailure();
    reportEvent(AnalyticsEvents.RATING_PUBLISH_SUCCESS, getSheetEventContext());
    setIsCommentPosted(true);
    setLowRating(undefined);
    clearDraft({ staysVisible: false });
    reportEvent(AnalyticsEvents.SCORE_COMMENT, {
      ...getScoreMetaEvent(score),
      ...createEventParam('type', 'comment', 0),
    });
  }

  const [onSubmit, isSending] = useSubmit(submitRating);

  function onSkip() {
    setIsCommentVisible(false);
    reportEvent(AnalyticsEvents.RATING_PUBLISH_CANCELED, getSheetEventContext());
  }

  const formProps = {
    userRating: changingRating,
    commentText: comment.text,
    isCommentPosted,
    isCommentVisible,
    isSending,
    onChangeComment: setComment,
    onSubmit,
    onSkip,
  };
  return { shownRating: changingRating ?? score.userRating, changingRating, isCommentVisible, onRate, formProps };
}
