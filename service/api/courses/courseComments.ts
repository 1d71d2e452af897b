import { forbidden, notFound } from '../../http/refusals';
import { type Asker, paged, router, signedIn } from '../../http/request';
import type { Course, CourseComment } from '../../records';
import { now } from '../../state/clock';
import { newId, state } from '../../state/state';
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

/** Takes the answers away too. */
export function removeCourseComment(course: Course, { id }: CourseComment) {
  course.comments = course.comments.filter((other) => other.id !== id && other.parent !== id);
}

/** All on one page: threads the newest first, answers the oldest first. */
courseComments.get('/course/comment', (c) => {
  const { comments } = findCourse(c.var.params.id('course_id'));
  const threads = comments.filter(({ parent }) => !parent).sort((a, b) => b.dateCreated - a.dateCreated || b.id - a.id);
  const answers = comments.filter(({ parent }) => parent);
  const { items } = paged(c, [...threads, ...answers], comments.length || 1);
  return c.json({ comments: items.map((comment) => toCourseComment(comment, c.var)) });
});

courseComments.post('/course/comment', (c) => {
  const user = signedIn(c);
  const { params } = c.var;
  const body = params.needed('body');
  const { comments } = findCourse(params.id('course_id'));
  const answers = params.text('parent_id') ? params.id('parent_id') : 0;
  const answered = comments.find(({ id }) => id === answers);
  if (answers && !answered) throw notFound('Comment');
  // Threads are one level deep: who answers an answer joins its thread.
  const parent = answered ? answered.parent || answered.id : 0;
  const comment = { id: newId(), author: user.id, body, dateCreated: now(), parent };
  comments.push(comment);
  return c.json(toCourseComment(comment, c.var));
});

courseComments.delete('/course/comment', (c) => {
  const user = signedIn(c);
  const id = c.var.params.id('comment_id');
  const course = [...state.courses.values()].find(({ comments }) => comments.some((comment) => comment.id === id));
  const comment = course?.comments.find((candidate) => candidate.id === id);
  if (!course || !comment) throw notFound('Comment');
  if (comment.author !== user.id) throw forbidden();
  removeCourseComment(course, comment);
  return c.json({});
});
