import { apiEndpoints, baseResponse, readReply, trackChange } from '@/api';
import { updateActionSheetModalScore } from '@/legacy/settings';
import { createEventValue, getScoreMetaEvent } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import type { VLScore } from '@/records/VLScore';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import type { Thunk } from '@/store';
import { presentAlert } from '@/ui';

/** Whoever asks for a rating tells by itself that it has failed, and lets the user try again. */
const options = { askForRetry: false };

async function postComment(score_id: number, body: string) {
  const response = await baseResponse(apiEndpoints.commentsEndpoint, { body, score_id }, 'post', undefined, options);
  return readReply<{ id: number }>(response, ['id']).then(
    ({ id }) => id,
    () => undefined,
  );
}

/** What the user writes with their stars. It is posted once, also when they are refused, or changed after all. */
export function writeComment(text: string) {
  const body = text.trim();
  let posted: { scoreId: number; id?: number } | undefined;
  return {
    text,
    /** Blanks are no comment. */
    body,
    async post(scoreId: number) {
      if (!posted?.id || posted.scoreId !== scoreId) posted = { scoreId, id: await postComment(scoreId, body) };
      return posted.id;
    },
  };
}

interface Rating {
  score: ScoreRecord;
  /** 1 to 5 stars. */
  rating: number;
  comment?: ReturnType<typeof writeComment>;
}

/** Sends the user's stars, and before them what they wrote. The stars go out even when the comment is refused; true when both were taken. */
export const rateScore =
  ({ score, rating, comment }: Rating): Thunk<Promise<boolean>> =>
  async (dispatch) => {
    let score_comment_id: number | undefined;
    try {
      score_comment_id = comment?.body ? await comment.post(score.id) : undefined;
      const fields = { id: score.id, rating, score_comment_id };
      const sending = baseResponse(apiEndpoints.rateScoreEndpoint, fields, 'post', undefined, options);
      const response = await trackChange(`score ${score.id} stars`, sending);
      if (response?.status !== 200) return false;
    } catch (error) {
      sendMessage('rateScore', error);
      return false;
    }
    reportEvent(AnalyticsEvents.RATING_SUCCESS, {
      ...getScoreMetaEvent(score),
      ...createEventValue('rating', String(rating), rating),
    });
    const isWhole = !comment?.body || !!score_comment_id;
    dispatch(
      updateActionSheetModalScore({
        ...score,
        userRating: rating,
        ...(isWhole && { userComment: comment?.body }),
      } as VLScore),
    );
    return isWhole;
  };

export const showRatingFailed = () =>
  presentAlert({
    rawTitle: 'Error',
    message: 'alertNotifications.tooManyRequests',
    buttons: [{ id: 'ok', text: 'actions.okay' }],
  });

const starEvents = [
  AnalyticsEvents.RATING_STAR_1_CLICK,
  AnalyticsEvents.RATING_STAR_2_CLICK,
  AnalyticsEvents.RATING_STAR_3_CLICK,
  AnalyticsEvents.RATING_STAR_4_CLICK,
  AnalyticsEvents.RATING_STAR_5_CLICK,
];
export const getStarEvent = (rating: number) => starEvents[rating - 1];
