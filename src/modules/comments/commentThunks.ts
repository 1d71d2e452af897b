import {
  createReadTracker,
  createPageLoader,
  changeOptimistically,
  fetchUntilUpToDate,
  showErrorAndRethrow,
  trackChange,
} from '@/api';
import { succeeds } from '@/core';
import { type CommentsState, getCommentsState, loadCommentsAction } from '@/legacy/commentsState';
import { perScreenScores } from '@/modules/score/perScreenScores';
import { createEventParam, getScoreMetaEvent } from '@/modules/score/scoreEvents';
import { loadScoreRecord } from '@/modules/score/scoreLoading';
import { isScoreOpen, scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import {
  addResponseComment,
  type CommentList,
  countThreads,
  defaultComments,
  insertCommentById,
  mergeComments,
  removeCommentById,
} from '@/records/commentList';
import { emptyPagedList } from '@/records/pagedList';
import { AnalyticsEvents, reportEvent, sendMessage } from '@/reporting';
import { getStoreValue, store, type Thunk } from '@/store';
import { checkConnectionSafely } from '@/system';
import { getCommentById, getCommentsScoreId } from './commentSelectors';
import { deleteCommentLike, postCommentLike, requestComments, sendComment, sendRemoveComment } from './commentServices';

const { incrementCurrentCommentsCount, decrementCurrentCommentsCount } = scoreStoreChunk.actions;

const readTracker = createReadTracker();

/** Reports an event with the details of a score, or with only its id if the score isn't open. */
export function reportCommentsEvent(title: string, scoreId: number, extra?: Record<string, unknown>) {
  const currentScore = getStoreValue(scoreStoreChunk.props.getCurrentScore);
  reportEvent(
    title,
    getScoreMetaEvent(currentScore?.id === scoreId ? currentScore : { id: scoreId }, undefined, extra),
  );
}

/** Empties the comment list and assigns it to `scoreId`, or to no score. Ignores the results of running requests. */
export function resetComments(scoreId?: number) {
  readTracker.drop();
  store.dispatch(loadCommentsAction(defaultComments, scoreId));
}

type Comments = Pick<CommentsState, 'comments' | 'info'>;
const noComments: Comments = { comments: defaultComments, info: emptyPagedList.info };

const createCommentsLoader = (scoreId: number) =>
  createPageLoader<Comments>(readTracker, {
    getList() {
      const commentsState = getStoreValue(getCommentsState);
      return commentsState.scoreId === scoreId ? commentsState : noComments;
    },
    setList: ({ comments, info }) => store.dispatch(loadCommentsAction(comments, scoreId, info)),
    request: (page) => fetchUntilUpToDate(`comment like ${scoreId}`, () => requestComments(scoreId, page)),
    count: ({ comments }) => countThreads(comments),
    join: (list, { comments, info }) => ({ comments: mergeComments(list.comments, comments), info }),
  });

/** Loads the first page of comments, or reloads all pages that were already loaded. Resolves to whether that worked. */
export const fetchComments =
  (scoreId: number): Thunk<Promise<boolean>> =>
  async () => {
    const isLoaded = await createCommentsLoader(scoreId)
      .reload()
      .catch((error) => sendMessage('fetchComments', error));
    if (isLoaded) reportEvent(AnalyticsEvents.COMMENTS_FETCH, { scoreId });
    return !!isLoaded;
  };

/** Restores the comments of a screen that returns to the front, and reloads them, because they may have changed. */
export function restoreAndReloadComments({ comments, info }: CommentsState, scoreId: number) {
  store.dispatch(loadCommentsAction(comments, scoreId, info));
  void store.dispatch(fetchComments(scoreId));
}

export const loadMoreComments =
  (scoreId: number): Thunk<Promise<void>> =>
  async () => {
    const isLoaded = await createCommentsLoader(scoreId)
      .readNext()
      .catch((error) => sendMessage('loadMoreComments', error));
    if (isLoaded) reportEvent(AnalyticsEvents.COMMENTS_MORE, { scoreId });
  };

/** Changes the comments on a score, unless the store has those of another score by now. */
function changeList(scoreId: number, updater: (list: CommentList) => CommentList) {
  const { comments, info, scoreId: storedId } = getStoreValue(getCommentsState);
  if (storedId === scoreId) store.dispatch(loadCommentsAction(updater(comments), scoreId, info));
}

/** Changes the number of comments that the score's screen shows. */
function changeCount(scoreId: number, delta: 1 | -1) {
  if (getStoreValue(isScoreOpen(scoreId)))
    store.dispatch(delta > 0 ? incrementCurrentCommentsCount() : decrementCurrentCommentsCount());
  perScreenScores.change(scoreId, (score) => ({
    ...score,
    commentsCount: Math.max((score.commentsCount ?? 0) + delta, 0),
  }));
}

/** Posts a comment, or a reply to `parentId`. `key` identifies its draft. Resolves to whether it was accepted. */
export const replyComment =
  (text: string, parentId?: number, key?: string): Thunk<Promise<boolean>> =>
  async () => {
    const scoreId = getStoreValue(getCommentsScoreId);
    if (!(await checkConnectionSafely()) || !scoreId) return false;
    const comment = await trackChange(`score ${scoreId} comments`, sendComment(text, scoreId, parentId, key))
      .catch(showErrorAndRethrow)
      .catch((error) => sendMessage('sendComment', error));
    if (!comment) return false;

    // If the response to an earlier attempt was lost, the comment may already be listed and counted. In that case,
    // reload the count instead of increasing it.
    if (getStoreValue(getCommentById(Number(comment.id)))) loadScoreRecord(scoreId).catch(() => {});
    else changeCount(scoreId, 1);
    changeList(scoreId, (list) => addResponseComment(comment, parentId, list));
    reportEvent(AnalyticsEvents.COMMENTS_REPLY, { scoreId });
    reportCommentsEvent(
      AnalyticsEvents.SCORE_COMMENT,
      scoreId,
      createEventParam('type', parentId ? 'reply' : 'comment', 0),
    );
    return true;
  };

export const removeComment =
  (id: number): Thunk<Promise<void>> =>
  async () => {
    const scoreId = getStoreValue(getCommentsScoreId);
    if (!(await checkConnectionSafely()) || !scoreId) return;
    const request = trackChange(`score ${scoreId} comments`, sendRemoveComment(id));
    if (!(await succeeds(request, 'sendRemoveComment'))) return;
    changeList(scoreId, (list) => removeCommentById(id, list));
    changeCount(scoreId, -1);
    reportEvent(AnalyticsEvents.COMMENTS_REMOVE, { scoreId });
  };

/** Adds or removes the user's like. Changes nothing if the comment is already in that state. */
function withLike(list: CommentList, id: number, isLiked: boolean) {
  const comment = list.byIds[id];
  if (!comment || !!comment.isLiked === isLiked) return list;
  return insertCommentById({ ...comment, isLiked, likesCount: comment.likesCount + (isLiked ? 1 : -1) }, list);
}

/** Likes or unlikes a comment. Does nothing if a guest has just signed in and their account already likes it. */
export const likeAction =
  (id: number, isLiked: boolean): Thunk<Promise<void>> =>
  async (dispatch, getState) => {
    const scoreId = getCommentsScoreId(getState());
    if (!(await checkConnectionSafely()) || !scoreId || getCommentById(id)(getState())?.isLiked === isLiked) return;
    reportCommentsEvent(isLiked ? AnalyticsEvents.SCORE_COMMENT_LIKE : AnalyticsEvents.SCORE_COMMENT_UNLIKE, scoreId);
    const isAccepted = await changeOptimistically({
      key: `comment like ${scoreId} ${id}`,
      isOn: isLiked,
      show: (shouldLike) => changeList(scoreId, (list) => withLike(list, id, shouldLike)),
      send: (shouldLike) =>
        shouldLike
          ? succeeds(postCommentLike(id), 'postCommentLike')
          : succeeds(deleteCommentLike(id), 'deleteCommentLike'),
      onRetry: () => dispatch(likeAction(id, isLiked)),
      toastPosition: 'top',
    });
    if (isAccepted) reportEvent(isLiked ? AnalyticsEvents.COMMENTS_LIKE : AnalyticsEvents.COMMENTS_UNLIKE, { scoreId });
  };
