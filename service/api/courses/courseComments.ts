/*
 * Lists, posts and deletes comments on courses. A thread's first comment has no parent and its
 * replies store that comment's id, so `threadId` is the same for the whole thread and serves for
 * sorting, for finding the viewer's threads and for the quota. Posting settles the course and the
 * parent first, then obtains an id, checks the quota, writes the row and reads it back for the
 * reply.
 */
import { sql } from 'kysely';
import { getUnixTime } from '../../clock';
import { countRows, db, queryFirstRow, executeUpdate } from '../../database/database';
import type { Row } from '../../database/schema';
import { forbidden, notFound } from '../../http/errorResponses';
import { done, createIdempotentId } from '../../http/idempotency';
import { type Viewer, getCurrentUserId, paginate, createRouter, requireUser } from '../../http/request';
import { toUserReply } from '../objects';
import { queryFirstPage, checkTextQuota, readCommentText } from '../textLimits';
import { findCourse } from './courses';

export const courseCommentRoutes = createRouter();

const toCourseCommentReply = ({ id, parent, body, dateCreated, author }: Row<'courseComments'>, viewer: Viewer) => ({
  id,
  parent_id: parent ?? 0,
  body,
  date_created: dateCreated,
  user: toUserReply(author, viewer),
});

function findComment(id: number): Row<'courseComments'> {
  const comment = queryFirstRow(db.selectFrom('courseComments').selectAll().where('id', '=', id));
  if (!comment) throw notFound('Comment');
  return comment;
}

const selectComments = (courseId: number) => db.selectFrom('courseComments').selectAll().where('course', '=', courseId);
/**
 * A first comment with id 7 gives 7, and a reply with id 9 and parent 7 gives 7 too.
 */
const threadId = sql<number>`coalesce(parent, id)`;

/** Returns a single page: first the threads, newest first, then the replies, oldest first. */
courseCommentRoutes.get('/course/comment', (c) => {
  const { id } = findCourse(c.var.params.id('course_id'));
  const courseComments = selectComments(id).orderBy(threadId, 'desc').orderBy('id');
  // Threads that the viewer has started or replied to. `clearSelect` drops the selected columns,
  // because a subquery for `in` may only return one.
  const viewerThreadIds = selectComments(id)
    .where('author', '=', getCurrentUserId(c.var))
    .clearSelect()
    .select(threadId.as('thread'));
  const comments = queryFirstPage(courseComments, courseComments.where(threadId, 'in', viewerThreadIds));
  // The query groups replies by thread, newest thread first, so they're sorted again by id to run
  // oldest first across all threads.
  const replies = comments.filter(({ parent }) => parent).sort((a, b) => a.id - b.id);
  // The page is as large as the list, so that nothing is cut off. `|| 1` avoids a page size of 0
  // for a course without comments.
  const { items } = paginate(c, [...comments.filter(({ parent }) => !parent), ...replies], comments.length || 1);
  return c.json({
    comments: items.map((comment) => toCourseCommentReply(comment, c.var)),
    total_count: countRows(courseComments),
  });
});

courseCommentRoutes.post('/course/comment', (c) => {
  const { id: authorId } = requireUser(c);
  const { params } = c.var;
  const body = readCommentText(params);
  const { id: courseId } = findCourse(params.id('course_id'));
  // A missing value or a 0 starts a new thread.
  const parentId = Number(params.text('parent_id') ?? 0);
  const parentComment = parentId ? findComment(parentId) : undefined;
  // A parent from another course would attach the reply to a thread that this course's list
  // doesn't contain.
  if (parentComment && parentComment.course !== courseId) throw notFound('Comment');
  // Threads are only one level deep, so a reply to a reply is stored as a reply to the thread's first comment.
  const firstCommentId = parentComment ? (parentComment.parent ?? parentComment.id) : null;
  const courseComments = selectComments(courseId);
  // The id is needed before the insert, because for a new thread it's also the thread's id in the
  // quota check.
  const id = createIdempotentId(c, courseComments);
  checkTextQuota(
    { id, author: authorId, body },
    courseComments,
    courseComments.where(threadId, '=', firstCommentId ?? id),
  );
  // If the id already exists, only the text is replaced; the parent, author and date stay as they
  // were first stored.
  executeUpdate(
    db
      .insertInto('courseComments')
      .values({ id, course: courseId, author: authorId, body, dateCreated: getUnixTime(), parent: firstCommentId })
      .onConflict((conflict) => conflict.column('id').doUpdateSet({ body })),
  );
  return c.json(toCourseCommentReply(findComment(id), c.var));
});

/** Also deletes the replies. */
courseCommentRoutes.delete('/course/comment', (c) => {
  const user = requireUser(c);
  const { id, author } = findComment(c.var.params.id('comment_id'));
  if (author !== user.id) throw forbidden();
  executeUpdate(db.deleteFrom('courseComments').where('id', '=', id));
  return done(c);
});
