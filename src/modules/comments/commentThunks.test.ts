import { beforeEach, expect, onTestFinished, test, vi } from 'vitest';
import { holdResponse } from '@/modules/holdResponse.test.setup';
import { scoreStoreChunk } from '@/modules/score/scoreStoreChunk';
import { getReportedTitles, signIn, resetApp } from '@/modules/startedApp.test.setup';
import { getCommentRows } from '@/records/commentList';
import { getStoreValue, store } from '@/store';
import { setToastHandler, type Toast } from '@/ui/toasts/showAlertNotification';
import { callTestControl } from '../../../service/testClient';
import { getComments, getCommentsScoreId } from './commentSelectors';
import {
  fetchComments,
  likeAction,
  loadMoreComments,
  removeComment,
  replyComment,
  resetComments,
} from './commentThunks';

const { dispatch } = store;
const getList = () => getStoreValue(getComments);
const countThreads = () => getCommentRows(getList(), []).filter(({ id }) => !getList().byIds[id]!.isReply).length;
const getCommentsCount = () => getStoreValue(scoreStoreChunk.props.getCurrentScore)?.commentsCount;
const [annasCommentId, popularCommentId] = [10142, 10148];

beforeEach(async () => {
  await resetApp();
  await signIn(1);
  dispatch(scoreStoreChunk.actions.setCurrentScore({ id: 1001, commentsCount: 50 }));
  resetComments(1001);
  await dispatch(fetchComments(1001));
});

test('a page of comments that fails to load is requested again, and a new comment causes no duplicates on later pages', async () => {
  await dispatch(replyComment('New'));
  await callTestControl('next', { path: '/v2/score/comment', status: 500 });
  const counts = [];
  for (let index = 0; index < 4; index++) {
    await dispatch(loadMoreComments(1001));
    counts.push(countThreads());
  }
  expect(counts).toEqual([21, 40, 46, 46]);
});

test('comments only change the list and the count of their own score', async () => {
  const lateLoad = dispatch(fetchComments(1001));
  resetComments(1009);
  await lateLoad;
  expect(getList().ids).toEqual([]);

  await dispatch(replyComment('First!'));
  expect(Object.values(getList().byIds)).toMatchObject([{ scoreId: 1009, text: 'First!' }]);
  expect(getCommentsCount()).toBe(50);
});

test('a late page doesn’t replace the comments of a score that was opened meanwhile', async () => {
  resetComments(1009);
  const { arrived, release } = holdResponse('/score/comment');
  void dispatch(fetchComments(1009));
  const pageLoad = dispatch(loadMoreComments(1009));
  await arrived;
  resetComments(1001);
  await dispatch(fetchComments(1001));
  await release();
  await pageLoad;
  expect(getStoreValue(getCommentsScoreId)).toBe(1001);
});

test('a reply is listed below its parent, and the count changes with each new or deleted comment', async () => {
  await dispatch(replyComment('Yes', popularCommentId));
  const { ids, byIds } = getList();
  expect(byIds[ids[ids.indexOf(popularCommentId) + 1]!]).toMatchObject({
    text: 'Yes',
    isReply: true,
    threadId: popularCommentId,
  });
  expect(getCommentsCount()).toBe(51);

  await dispatch(removeComment(annasCommentId));
  expect(getList().ids).not.toContain(annasCommentId);
  expect(getCommentsCount()).toBe(50);
});

test('resending a comment that is already listed updates its text instead of adding another comment', async () => {
  const { ids } = getList();
  await dispatch(replyComment('Yes', popularCommentId, 'a draft'));
  await dispatch(fetchComments(1001));
  await dispatch(replyComment('No', popularCommentId, 'a draft'));
  const addedIds = getList().ids.filter((id) => !ids.includes(id));
  expect(addedIds.map((id) => getList().byIds[id]!.text)).toEqual(['No']);
  expect(getCommentsCount()).toBe(51);
});

test('a like shows at once, and a quick second tap removes it from the app and the service', async () => {
  const { arrived, release } = holdResponse('/v2/content/like');
  const pendingLikes = [dispatch(likeAction(popularCommentId, true))];
  await arrived;
  expect(getList().byIds[popularCommentId]).toMatchObject({ isLiked: true, likesCount: 25 });
  pendingLikes.push(dispatch(likeAction(popularCommentId, false)));
  await release();
  await Promise.all(pendingLikes);
  expect(getList().byIds[popularCommentId]).toMatchObject({ isLiked: false, likesCount: 24 });
  await dispatch(fetchComments(1001));
  expect(getList().byIds[popularCommentId]).toMatchObject({ isLiked: false, likesCount: 24 });
});

test.each([
  ['a rejected comment', () => dispatch(replyComment('No')), { status: 403 }, 'Comment: reply'],
  [
    'a comment whose response has no id',
    () => dispatch(replyComment('No')),
    { status: 200, body: '{}' },
    'Comment: reply',
  ],
  ['a rejected like', () => dispatch(likeAction(popularCommentId, true)), { status: 403 }, 'Like Comment: press'],
  [
    'a like with an empty response',
    () => dispatch(likeAction(popularCommentId, true)),
    { status: 200, body: ' ' },
    'Like Comment: press',
  ],
  ['a rejected deletion', () => dispatch(removeComment(annasCommentId)), { status: 403 }, 'Comment: remove'],
])('%s leaves the comments and their count unchanged', async (_, sendChange, response, eventTitle) => {
  const previousComments = getList();
  await callTestControl('next', { path: '/v2/*', ...response });
  await sendChange();
  expect(getList()).toEqual(previousComments);
  expect(getCommentsCount()).toBe(50);
  expect(getReportedTitles()).not.toContain(eventTitle);
});

test.each([
  ['a full conversation', { status: 422, message: 'This conversation is full' }, 'This conversation is full'],
  ['a server error', { status: 500, message: 'Overturned' }, 'Something went wrong'],
])('a comment that fails because of %s shows the right message', async (_, response, message) => {
  const showToast = vi.fn<(toast: Toast) => void>();
  onTestFinished(setToastHandler(showToast));
  await callTestControl('next', { path: '/v2/score/comment', ...response });
  await dispatch(replyComment('No'));
  expect(showToast.mock.lastCall?.[0].title).toBe(message);
});
