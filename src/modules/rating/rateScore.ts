import { apiEndpoints, baseResponse, readReply, trackChange } from '@/api';
import { updateActionSheetModalScore } from '@/legacy/settings';
import { createEventParam, getScoreMetaEvent } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import type { VLScore } from '@/records/VLScore';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { createStateOutsideStore, type Thunk } from '@/store';
import { okay, presentAlert } from '@/ui';

/** Turns off the default "Retry" toast, since the callers show failures themselves and let the user try again. */
const options = { askForRetry: false };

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
  const fields = { body: text.trim(), score_id };
  const response = await baseResponse(apiEndpoints.commentsEndpoint, fields, 'post', undefined, { ...options, key });
  const comment = await readReply<{ id: number }>(response, ['id']).catch(() => undefined);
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
    let commentId: number | undefined;
    try {
      commentId = comment && commentText ? await postComment(score.id, comment) : undefined;
      const fields = { id: score.id, rating, score_comment_id: commentId };
      const request = baseResponse(apiEndpoints.rateScoreEndpoint, fields, 'post', undefined, options);
      const response = await trackChange(`score ${score.id} stars`, request);
      if (response?.status !== 200) return false;
    } catch (error) {
      sendMessage('rateScore', error);
      return false;
    }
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
