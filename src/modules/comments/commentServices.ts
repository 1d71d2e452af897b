import {
  apiEndpoints,
  baseResponse,
  baseResponseWithoutBody,
  getApi,
  noRetryToastOptions,
  createPageInfo,
  readReply,
} from '@/api';
import { type ApiComment, type CommentsReply, countThreads, processResponseComments } from '@/records/commentList';

const { commentsEndpoint, contentLikeEndpoint, previewCommentEndpoint } = apiEndpoints;

/** Number of threads that the service returns per page. */
const perPage = 20;

export async function requestComments(scoreId: number, page: number) {
  const params = { score_id: scoreId, page: page > 1 ? page : undefined };
  const reply = await getApi().get<CommentsReply>({ url: commentsEndpoint, params, needs: ['comments'] });
  const comments = processResponseComments(reply);
  // The service doesn't mark the last page, so assume that another one follows a full page.
  const pageCount = countThreads(comments) < perPage ? page : page + 1;
  return { comments, info: createPageInfo(page, { pageCount, perPage }) };
}

/** Not used by any screen yet. */
export const fetchPreviewComment = (scoreId: number) =>
  getApi().get<Partial<ApiComment>>({ url: previewCommentEndpoint, params: { score_id: scoreId }, needs: [] });

export const sendComment = async (body: string, score_id: number, parent_id?: number, key?: string) =>
  readReply<ApiComment>(
    await baseResponse(commentsEndpoint, { body, score_id, parent_id }, 'post', undefined, { key }),
    ['id', 'thread'],
  );

export const sendRemoveComment = async (comment_id: number) =>
  readReply<object>(await baseResponseWithoutBody(commentsEndpoint, { comment_id }, 'delete'), []);

const like = (id: number) => ({ object_id: id, object: 'score_comment' });

export const postCommentLike = async (id: number) =>
  readReply<object>(await baseResponse(contentLikeEndpoint, like(id), 'post', undefined, noRetryToastOptions), []);

export const deleteCommentLike = async (id: number) =>
  readReply<object>(await baseResponseWithoutBody(contentLikeEndpoint, like(id), 'delete', noRetryToastOptions), []);
