import { expect, test } from 'vitest';
import {
  addResponseComment,
  type ApiComment,
  type CommentList,
  defaultComments,
  mergeComments,
  processResponseComments,
  removeCommentById,
} from './commentList';

const write = (id: number, thread: string, changes: Partial<ApiComment> = {}): ApiComment => ({
  id,
  thread,
  body: `Comment ${id}`,
  date_created: 100,
  score_id: 9,
  likes_count: 0,
  ...changes,
});
const read = (...comments: ApiComment[]) => processResponseComments({ comments });
const getOrder = ({ ids, threads }: CommentList) => ({ ids, threads });

/** Two threads: 1 with the answers 2 and 3 (which answers 2), and 4. */
const page = read(write(1, 'a/'), write(2, 'a.b/'), write(3, 'a.b.c/'), write(4, 'd/'));

test('a page becomes threads', () => {
  expect(getOrder(page)).toEqual({ ids: [1, 2, 3, 4], threads: { 1: [1, 2, 3], 4: [4] } });
  expect(page.byIds[3]).toMatchObject({ threadId: 1, isReply: true, isLiked: false });
  expect(page.byIds[4]).toMatchObject({ threadId: 4, isReply: false });
});

test('records come out in their types, however the service writes them', () => {
  const comment = write(5, 'a/', { id: '5', score_id: '9', date_created: '100', likes_count: '2', user: null });
  expect(processResponseComments({ comments: [comment], already_liked: ['5'] }).byIds[5]).toEqual({
    id: 5,
    dateCreatedAt: 100,
    scoreId: 9,
    text: 'Comment 5',
    likesCount: 2,
    user: {},
    isLiked: true,
    isReply: false,
    threadId: 5,
  });
});

test('an answer whose thread began on another page opens one of its own and stays an answer', () => {
  const { threads, byIds } = read(write(6, 'a.e/'));
  expect(threads).toEqual({ 6: [6] });
  expect(byIds[6]).toMatchObject({ isReply: true, threadId: 6 });
});

test.each<[string, CommentList, object]>([
  ['onto nothing', mergeComments(defaultComments, page), getOrder(page)],
  [
    'new threads',
    mergeComments(read(write(1, 'a/')), read(write(4, 'd/'))),
    { ids: [1, 4], threads: { 1: [1], 4: [4] } },
  ],
  [
    'a thread on both pages is that of the later one',
    mergeComments(read(write(1, 'a/'), write(2, 'a.b/')), read(write(1, 'a/'), write(3, 'a.c/'))),
    { ids: [1, 3], threads: { 1: [1, 3] } },
  ],
])('pages merge: %s', (_, merged, expected) => {
  expect(getOrder(merged)).toEqual(expected);
});

test('of a comment on both pages the later record holds', () => {
  const merged = mergeComments(read(write(1, 'a/', { likes_count: 1 })), read(write(1, 'a/', { likes_count: 5 })));
  expect(merged.byIds[1]?.likesCount).toBe(5);
});

test.each<[string, ApiComment, number | undefined, object]>([
  [
    'a new thread stands first',
    write(7, 'e/'),
    undefined,
    { ids: [7, 1, 2, 3, 4], threads: { 1: [1, 2, 3], 4: [4], 7: [7] } },
  ],
  [
    'an answer follows what it answers',
    write(7, 'a.x/'),
    1,
    { ids: [1, 7, 2, 3, 4], threads: { 1: [1, 7, 2, 3], 4: [4] } },
  ],
  [
    'so does an answer to an answer',
    write(7, 'a.b.x/'),
    2,
    { ids: [1, 2, 7, 3, 4], threads: { 1: [1, 2, 7, 3], 4: [4] } },
  ],
  [
    'an answer to a comment that has gone',
    write(7, 'z.x/'),
    99,
    { ids: [7, 1, 2, 3, 4], threads: { 1: [1, 2, 3], 4: [4], 7: [7] } },
  ],
])('%s', (_, comment, answeredId, expected) => {
  const list = addResponseComment(comment, answeredId, page);
  expect(getOrder(list)).toEqual(expected);
  expect(list.byIds[7]).not.toHaveProperty('isLiked');
  expect(getOrder(page).ids).toEqual([1, 2, 3, 4]);
});

test('a removed comment leaves the lists, not the records', () => {
  const list = removeCommentById(2, page);
  expect(getOrder(list)).toEqual({ ids: [1, 3, 4], threads: { 1: [1, 3], 4: [4] } });
  expect(list.byIds[2]).toBe(page.byIds[2]);
  expect(removeCommentById(99, page)).toBe(page);
});
