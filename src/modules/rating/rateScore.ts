import { apiEndpoints, baseResponse, readReply } from '@/api';
import { updateActionSheetModalScore } from '@/legacy/settings';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { createEventValue, getScoreMetaEvent } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import type { VLScore } from '@/records/VLScore';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { createModuleState } from '@/store';
import type { Thunk } from '@/store';
import { presentAlert } from '@/ui';

interface Rating {
  score: ScoreRecord;
  /** 1 to 5 stars. */
  rating: number;
  comment?: string;
}

/** Whoever asks for a rating tells by itself that it has failed, and lets the user try again. */
const options = { askForRetry: false };

const comments = createModuleState('person', () => ({
  /** The last comment. It isn't posted a second time when its stars were refused, or are changed after all. */
  posted: undefined as { key: string; id: number } | undefined,
}));

async function postComment(userId: number | null, scoreId: number, body: string) {
  const key = [userId, scoreId, body].join();
  if (comments.posted?.key === key) return comments.posted.id;
  const response = await baseResponse(
    apiEndpoints.commentsEndpoint,
    { body, score_id: scoreId },
    'post',
    undefined,
    options,
  );
  const id = await readReply<{ id: number }>(response, ['id']).then(
    (reply) => reply.id,
    () => undefined,
  );
  comments.posted = id ? { key, id } : undefined;
  return id;
}

/** Sends the user's stars, and before them what they wrote. The stars go out even when the comment is refused; true when both were taken. */
export const rateScore =
  ({ score, rating, comment }: Rating): Thunk<Promise<boolean>> =>
  async (dispatch, getState) => {
    let score_comment_id: number | undefined;
    try {
      score_comment_id = comment ? await postComment(getUserId(getState()), score.id, comment) : undefined;
      const fields = { id: score.id, rating, score_comment_id };
      const response = await baseResponse(apiEndpoints.rateScoreEndpoint, fields, 'post', undefined, options);
      if (response?.status !== 200) return false;
    } catch (error) {
      sendMessage('rateScore', error);
      return false;
    }
    reportEvent(AnalyticsEvents.RATING_SUCCESS, {
      ...getScoreMetaEvent(score),
      ...createEventValue('rating', String(rating), rating),
    });
    const isWhole = !comment || !!score_comment_id;
    dispatch(
      updateActionSheetModalScore({
        ...score,
        userRating: rating,
        ...(isWhole && { userComment: comment }),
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
