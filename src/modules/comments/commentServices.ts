import { apiEndpoints, baseResponse, baseResponseWithoutBody, getApi, type Needs, readReply } from '@/api';
import type { ApiComment, CommentsReply } from '@/records/commentList';
import { orReport } from '@/reporting';

const { commentsEndpoint, contentLikeEndpoint, previewCommentEndpoint } = apiEndpoints;

/** The first page has no number. */
export const requestComments = (scoreId: number, page?: number) =>
  getApi().get<CommentsReply>({ url: commentsEndpoint, params: { score_id: scoreId, page }, needs: ['comments'] });

export const fetchPreviewComment = (scoreId: number) =>
  getApi().get<Partial<ApiComment>>({ url: previewCommentEndpoint, params: { score_id: scoreId }, needs: [] });

/** The reply to a write that the service took; else null. */
const write = <Reply>(methodName: string, request: ReturnType<typeof baseResponse>, needs: Needs<Reply>) =>
  orReport(methodName, null, async () => readReply<Reply>(await request, needs));

export const sendComment = (body: string, scoreId: number, parentId?: number) =>
  write<ApiComment>(
    'sendComment',
    baseResponse(commentsEndpoint, { body, score_id: scoreId, parent_id: parentId }, 'post'),
    ['id', 'thread'],
  );

export const sendRemoveComment = (id: number) =>
  write<object>('sendRemoveComment', baseResponseWithoutBody(commentsEndpoint, { comment_id: id }, 'delete'), []);

const like = (id: number) => ({ object_id: id, object: 'score_comment' });

export const postCommentLike = (id: number) =>
  write<object>('postCommentLike', baseResponse(contentLikeEndpoint, like(id), 'post'), []);

export const deleteCommentLike = (id: number) =>
  write<object>('deleteCommentLike', baseResponseWithoutBody(contentLikeEndpoint, like(id), 'delete'), []);
