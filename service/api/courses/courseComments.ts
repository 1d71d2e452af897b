import { newIdBy } from '../../http/bounds';
import { forbidden, notFound } from '../../http/refusals';
import { type Asker, paged, router, signedIn } from '../../http/request';
import type { Course, CourseComment } from '../../records';
import { now } from '../../state/clock';
import { state } from '../../state/state';
import { findUser, toUser } from '../objects';
import { findCourse } from './courses';

export const courseComments = router();

const toCourseComment = ({ id, parent, body, dateCreated, author }: CourseComment, asker: Asker) => ({
  id,
  parent_id: parent,
  body,
  date_created: dateCreated,
  user: toUser(findUser(author), asker),
});

const commentsOn = ({ id }: Course): CourseComment[] => state.courseComments.readAll(state.commentsOnCourse(id));

/** Takes the answers away too. */
export function removeCourseComment({ id, course }: CourseComment) {
  for (const other of commentsOn(findCourse(course)))
    if (other.id === id || other.parent === id) state.courseComments.delete(other.id);
}

/** All on one page: threads the newest first, answers the oldest first. */
courseComments.get('/course/comment', (c) => {
  const comments = commentsOn(findCourse(c.var.params.id('course_id')));
  const threads = comments.filter(({ parent }) => !parent).sort((a, b) => b.dateCreated - a.dateCreated || b.id - a.id);
  const answers = comments.filter(({ parent }) => parent).sort((a, b) => a.id - b.id);
  const { items } = paged(c, [...threads, ...answers], comments.length || 1);
  return c.json({ comments: items.map((comment) => toCourseComment(comment, c.var)) });
});

courseComments.post('/course/comment', (c) => {
  const user = signedIn(c);
  const { params } = c.var;
  const body = params.needed('body');
  const { id: course } = findCourse(params.id('course_id'));
  const answers = params.text('parent_id') ? params.id('parent_id') : 0;
  const answered = state.courseComments.get(answers);
  if (answers && answered?.course !== course) throw notFound('Comment');
  // Threads are one level deep: who answers an answer joins its thread.
  const parent = answered ? answered.parent || answered.id : 0;
  const comment = { id: newIdBy(user.id), course, author: user.id, body, dateCreated: now(), parent };
  state.courseComments.set(comment.id, comment);
  return c.json(toCourseComment(comment, c.var));
});

courseComments.delete('/course/comment', (c) => {
  const user = signedIn(c);
  const comment = state.courseComments.get(c.var.params.id('comment_id'));
  if (!comment) throw notFound('Comment');
  if (comment.author !== user.id) throw forbidden();
  removeCourseComment(comment);
  return c.json({});
});
