import { sql } from 'kysely';
import { now } from '../../clock';
import { countOf, db, first, run } from '../../database/database';
import type { Row } from '../../database/schema';
import { newIdBy } from '../../http/bounds';
import { forbidden, notFound } from '../../http/refusals';
import { type Asker, askerId, paged, router, signedIn } from '../../http/request';
import { toUser } from '../objects';
import { asOnePage, checkRoom, readBody } from '../room';
import { findCourse } from './courses';

export const courseComments = router();

const toCourseComment = ({ id, parent, body, dateCreated, author }: Row<'courseComments'>, asker: Asker) => ({
  id,
  parent_id: parent ?? 0,
  body,
  date_created: dateCreated,
  user: toUser(author, asker),
});

function findComment(id: number): Row<'courseComments'> {
  const comment = first(db.selectFrom('courseComments').selectAll().where('id', '=', id));
  if (!comment) throw notFound('Comment');
  return comment;
}

const commentsOn = (course: number) => db.selectFrom('courseComments').selectAll().where('course', '=', course);
const thread = sql<number>`coalesce(parent, id)`;

/** On one page: threads the newest first, answers the oldest first. */
courseComments.get('/course/comment', (c) => {
  const { id } = findCourse(c.var.params.id('course_id'));
  const asker = c.var;
  const written = commentsOn(id).orderBy(thread, 'desc').orderBy('id');
  const ownThreads = commentsOn(id).where('author', '=', askerId(asker)).clearSelect().select(thread.as('thread'));
  const shown = asOnePage(written, written.where(thread, 'in', ownThreads));
  const answers = shown.filter(({ parent }) => parent).sort((a, b) => a.id - b.id);
  const { items } = paged(c, [...shown.filter(({ parent }) => !parent), ...answers], shown.length || 1);
  return c.json({ comments: items.map((comment) => toCourseComment(comment, asker)), total_count: countOf(written) });
});

courseComments.post('/course/comment', (c) => {
  const user = signedIn(c);
  const { params } = c.var;
  const body = readBody(params);
  const { id: course } = findCourse(params.id('course_id'));
  const parentId = Number(params.text('parent_id') ?? 0);
  const answered = parentId ? findComment(parentId) : undefined;
  if (answered && answered.course !== course) throw notFound('Comment');
  // Threads are one level deep: who answers an answer joins its thread.
  const parent = answered ? (answered.parent ?? answered.id) : null;
  const ofCourse = commentsOn(course);
  const sent = first(ofCourse.where('id', '=', c.var.madeId ?? 0));
  const joined = sent ? (sent.parent ?? sent.id) : parent;
  checkRoom(
    { id: sent?.id, author: user.id, body },
    ofCourse,
    joined ? ofCourse.where(thread, '=', joined) : undefined,
  );
  if (sent) {
    run(db.updateTable('courseComments').set({ body }).where('id', '=', sent.id));
    return c.json(toCourseComment({ ...sent, body }, c.var));
  }
  const comment = { id: newIdBy(user.id), course, author: user.id, body, dateCreated: now(), parent };
  run(db.insertInto('courseComments').values(comment));
  c.set('madeId', comment.id);
  return c.json(toCourseComment(comment, c.var));
});

/** Its answers go with it. */
courseComments.delete('/course/comment', (c) => {
  const user = signedIn(c);
  const { id, author } = findComment(c.var.params.id('comment_id'));
  if (author !== user.id) throw forbidden();
  run(db.deleteFrom('courseComments').where('id', '=', id));
  return c.json({});
});
