import type { ApiComment } from '@/records/commentList';
import type { ApiUser } from '@/records/userInfo';
import type { ApiScore } from '@/records/VLScore';
import type { toCommentReply, toScoreReply, toUserReply } from './objects';

type ScoreReply = ReturnType<typeof toScoreReply>;
type CommentReply = ReturnType<typeof toCommentReply>;
type UserReply = ReturnType<typeof toUserReply>;

/** Fields that the app adds itself, or that only other services send. */
type OtherField = 'addedToFavoritesAt' | 'mobile_app_web';

/** Nothing here runs: the type check fails if a reply lacks a field that the app reads, or if a field's type is wrong. */
export const replies = [
  (reply: ScoreReply): ApiScore => reply,
  (reply: CommentReply): ApiComment => reply,
  (reply: UserReply): ApiUser => reply,

  // The app accepts replies without most of these fields, so the lines above don't notice if one is missing.
  (field: Exclude<keyof ApiScore, OtherField>): keyof ScoreReply => field,
  (field: keyof ApiComment): keyof CommentReply => field,
  (field: keyof ApiUser): keyof UserReply => field,
];
