import { apiEndpoints, legacyApi, trackChange } from '@/api';
import { succeeds } from '@/core';
import { updateActionSheetModalScore } from '@/legacy/settings';
import { createEventParam, getScoreMetaEvent } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import type { VLScore } from '@/records/VLScore';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { createStateOutsideStore, type Thunk } from '@/store';
import { okay, presentAlert } from '@/ui';

const { commentsEndpoint, rateScoreEndpoint } = apiEndpoints;

/** Comment that the user adds to a rating. */
export interface RatingComment {
  text: string;
  /** Key of the comment's draft, which keeps the service from posting it twice. */
  key?: string;
}

const postedComments = createStateOutsideStore('user', () => ({
  last: undefined as (RatingComment & { id: number }) | undefined,
}));

/**
 * Posts a comment and resolves to its id, or to undefined if it's rejected. If the user sends the rating again, the
 * same comment isn't posted twice.
 */
async function postComment(score_id: number, { text, key }: RatingComment) {
  if (postedComments.last?.key === key && postedComments.last?.text === text) return postedComments.last.id;
  const payload = { body: text.trim(), score_id };
  const comment = await legacyApi
    .post<{ id: number }>({ url: commentsEndpoint, payload, needs: ['id'], askForRetry: false, key })
    .catch(() => undefined);
  if (comment) postedComments.last = { text, key, id: comment.id };
  return comment?.id;
}

interface Rating {
  score: ScoreRecord;
  /** 1 to 5 stars. */
  rating: number;
  comment?: RatingComment;
}

/** Sends the comment and then the rating, even if the comment is rejected. Resolves to true if both were accepted. */
export const rateScore =
  ({ score, rating, comment }: Rating): Thunk<Promise<boolean>> =>
  async (dispatch) => {
    const commentText = comment?.text.trim();
    const commentId = comment && commentText ? await postComment(score.id, comment) : undefined;
    const payload = { id: score.id, rating, score_comment_id: commentId };
    const request = legacyApi.post({ url: rateScoreEndpoint, payload, needs: [], askForRetry: false });
    if (!(await succeeds(trackChange(`score ${score.id} stars`, request)))) return false;
    reportEvent(AnalyticsEvents.RATING_SUCCESS, {
      ...getScoreMetaEvent(score),
      ...createEventParam('rating', String(rating), rating),
    });
    const isAccepted = !commentText || !!commentId;
    dispatch(
      updateActionSheetModalScore({
        ...score,
        userRating: rating,
        ...(isAccepted && { userComment: commentText }),
      } as VLScore),
    );
    return isAccepted;
  };

export const showRatingFailure = () =>
  presentAlert({ rawTitle: 'Error', message: 'alertNotifications.tooManyRequests', buttons: [okay] });

const starEvents = [
  AnalyticsEvents.RATING_STAR_1_CLICK,
  AnalyticsEvents.RATING_STAR_2_CLICK,
  AnalyticsEvents.RATING_STAR_3_CLICK,
  AnalyticsEvents.RATING_STAR_4_CLICK,
  AnalyticsEvents.RATING_STAR_5_CLICK,
];
export const getStarEvent = (rating: number) => starEvents[rating - 1];
