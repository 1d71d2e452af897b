import { apiEndpoints, baseResponse, baseResponseWithoutBody, getApi, readReply } from '@/api';
import type { ApiComment, CommentsReply } from '@/records/commentList';

const { commentsEndpoint, contentLikeEndpoint, previewCommentEndpoint } = apiEndpoints;

/** The first page has no number. */
export const requestComments = (scoreId: number, page?: number) =>
  getApi().get<CommentsReply>({ url: commentsEndpoint, params: { score_id: scoreId, page }, needs: ['comments'] });

/** No screen uses it today. */
export const fetchPreviewComment = (scoreId: number) =>
  getApi().get<Partial<ApiComment>>({ url: previewCommentEndpoint, params: { score_id: scoreId }, needs: [] });

export const sendComment = async (body: string, score_id: number, parent_id?: number) =>
  readReply<ApiComment>(await baseResponse(commentsEndpoint, { body, score_id, parent_id }, 'post'), ['id', 'thread']);

export const sendRemoveComment = async (comment_id: number) =>
  readReply<object>(await baseResponseWithoutBody(commentsEndpoint, { comment_id }, 'delete'), []);

const like = (id: number) => ({ object_id: id, object: 'score_comment' });

export const postCommentLike = async (id: number) =>
  readReply<object>(await baseResponse(contentLikeEndpoint, like(id), 'post'), []);

export const deleteCommentLike = async (id: number) =>
  readReply<object>(await baseResponseWithoutBody(contentLikeEndpoint, like(id), 'delete'), []);
