import { apiEndpoints, getApi, createPageInfo, legacyApi } from '@/api';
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

export const sendComment = (body: string, score_id: number, parent_id?: number, key?: string) =>
  legacyApi.post<ApiComment>({
    url: commentsEndpoint,
    payload: { body, score_id, parent_id },
    key,
    needs: ['id', 'thread'],
  });

export const sendRemoveComment = (comment_id: number) =>
  legacyApi.delete({ url: commentsEndpoint, params: { comment_id }, needs: [] });

const getLikeParams = (id: number) => ({ object_id: id, object: 'score_comment' });

export const postCommentLike = (id: number) =>
  legacyApi.post({ url: contentLikeEndpoint, payload: getLikeParams(id), needs: [], askForRetry: false });

export const deleteCommentLike = (id: number) =>
  legacyApi.delete({ url: contentLikeEndpoint, params: getLikeParams(id), needs: [], askForRetry: false });
