/*
 * Checks how comment lists are built from replies, merged across pages and edited. Test comments
 * are made by `createComment` and go through `processResponseComments`, so the other functions get
 * lists of the same shape as in the app. Most checks compare only the order of ids and threads.
 * The list `page` is built once and shared, so the tests depend on functions that return new lists
 * and leave their input alone.
 */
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

/**
 * `changes` is spread last and can replace any default, even `id` with a string.
 */
const createComment = (id: number, threadPath: string, changes: Partial<ApiComment> = {}): ApiComment => ({
  id,
  thread: threadPath,
  body: `Comment ${id}`,
  date_created: 100,
  score_id: 9,
  likes_count: 0,
  ...changes,
});
/**
 * With null for `already_liked`, each comment gets `isLiked: false`, not a missing field.
 */
const parseComments = (...comments: ApiComment[]) => processResponseComments({ comments, already_liked: null });
/**
 * Leaves out `byIds`, which may keep records of comments that are no longer in `ids`, for example
 * after a merge or a removal.
 */
const getOrder = ({ ids, threads }: CommentList) => ({ ids, threads });

/** Two threads: comment 1 with reply 2, which has reply 3, and comment 4. */
const page = parseComments(
  createComment(1, 'a/'),
  createComment(2, 'a.b/'),
  createComment(3, 'a.b.c/'),
  createComment(4, 'd/'),
);

test('a page of comments is grouped into threads', () => {
  // For "a.b.c/", the part before the first dot plus a slash gives "a/", the path of comment 1, so
  // reply 3 joins thread 1 directly and not a thread of comment 2.
  expect(getOrder(page)).toEqual({ ids: [1, 2, 3, 4], threads: { 1: [1, 2, 3], 4: [4] } });
  expect(page.byIds[3]).toMatchObject({ threadId: 1, isReply: true, isLiked: false });
  expect(page.byIds[4]).toMatchObject({ threadId: 4, isReply: false });
});

test('numbers that the service sends as strings are converted', () => {
  // The liked id '5' must match after conversion to a number, and a null `user` must become an
  // empty object.
  const comment = createComment(5, 'a/', { id: '5', score_id: '9', date_created: '100', likes_count: '2', user: null });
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

test('a reply whose thread started on another page gets its own thread, but still counts as a reply', () => {
  // The path "a/" isn't on this page, so the thread falls back to the comment's own id, while
  // `isReply` depends only on the dot in the path.
  const { threads, byIds } = parseComments(createComment(6, 'a.e/'));
  expect(threads).toEqual({ 6: [6] });
  expect(byIds[6]).toMatchObject({ isReply: true, threadId: 6 });
});

// The merges run while this table is built, before any test starts. In the last case, comment 2 is
// dropped although the later page doesn't contain it, because its thread 1 is there.
test.each<[string, CommentList, object]>([
  ['the first page is added to an empty list', mergeComments(defaultComments, page), getOrder(page)],
  [
    'new threads are appended',
    mergeComments(parseComments(createComment(1, 'a/')), parseComments(createComment(4, 'd/'))),
    { ids: [1, 4], threads: { 1: [1], 4: [4] } },
  ],
  [
    'a thread on both pages is taken from the later one',
    mergeComments(
      parseComments(createComment(1, 'a/'), createComment(2, 'a.b/')),
      parseComments(createComment(1, 'a/'), createComment(3, 'a.c/')),
    ),
    { ids: [1, 3], threads: { 1: [1, 3] } },
  ],
])('merging pages: %s', (_, merged, expected) => {
  expect(getOrder(merged)).toEqual(expected);
});

test('a comment on both pages has the data of the later page', () => {
  const merged = mergeComments(
    parseComments(createComment(1, 'a/', { likes_count: 1 })),
    parseComments(createComment(1, 'a/', { likes_count: 5 })),
  );
  expect(merged.byIds[1]?.likesCount).toBe(5);
});

// Each row has the new comment, the id of its parent and the expected order. For parent 99,
// `indexOf` gives -1, and adding 1 gives position 0, the same place as for a new thread.
test.each<[string, ApiComment, number | undefined, object]>([
  [
    'a new thread comes first',
    createComment(7, 'e/'),
    undefined,
    { ids: [7, 1, 2, 3, 4], threads: { 1: [1, 2, 3], 4: [4], 7: [7] } },
  ],
  [
    'a reply comes right after its comment',
    createComment(7, 'a.x/'),
    1,
    { ids: [1, 7, 2, 3, 4], threads: { 1: [1, 7, 2, 3], 4: [4] } },
  ],
  [
    'a reply to another reply comes right after that one',
    createComment(7, 'a.b.x/'),
    2,
    { ids: [1, 2, 7, 3, 4], threads: { 1: [1, 2, 7, 3], 4: [4] } },
  ],
  [
    'a reply to a comment that isn’t in the list starts a new thread',
    createComment(7, 'z.x/'),
    99,
    { ids: [7, 1, 2, 3, 4], threads: { 1: [1, 2, 3], 4: [4], 7: [7] } },
  ],
])('%s', (_, comment, parentId, expected) => {
  const list = addResponseComment(comment, parentId, page);
  expect(getOrder(list)).toEqual(expected);
  // Tests that the key itself is absent, which `toEqual` wouldn't distinguish from an undefined
  // value.
  expect(list.byIds[7]).not.toHaveProperty('isLiked');
  expect(getOrder(page).ids).toEqual([1, 2, 3, 4]);
});

test('removing a comment takes it off the lists but keeps its record', () => {
  const list = removeCommentById(2, page);
  expect(getOrder(list)).toEqual({ ids: [1, 3, 4], threads: { 1: [1, 3], 4: [4] } });
  // `toBe` requires the same object, not an equal copy. For an unknown id, even the whole list
  // must be returned unchanged.
  expect(list.byIds[2]).toBe(page.byIds[2]);
  expect(removeCommentById(99, page)).toBe(page);
});
