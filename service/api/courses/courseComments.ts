import { sql } from 'kysely';
import { now } from '../../clock';
import { countOf, db, first, run } from '../../database/database';
import type { Row } from '../../database/schema';
import { done, newIdOnce } from '../../http/idempotency';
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
  const { id: author } = signedIn(c);
  const { params } = c.var;
  const body = readBody(params);
  const { id: course } = findCourse(params.id('course_id'));
  const parentId = Number(params.text('parent_id') ?? 0);
  const answered = parentId ? findComment(parentId) : undefined;
  if (answered && answered.course !== course) throw notFound('Comment');
  // Threads are one level deep: who answers an answer joins its thread.
  const parent = answered ? (answered.parent ?? answered.id) : null;
  const ofCourse = commentsOn(course);
  const id = newIdOnce(c, ofCourse);
  checkRoom({ id, author, body }, ofCourse, ofCourse.where(thread, '=', parent ?? id));
  run(
    db
      .insertInto('courseComments')
      .values({ id, course, author, body, dateCreated: now(), parent })
      .onConflict((sent) => sent.column('id').doUpdateSet({ body })),
  );
  return c.json(toCourseComment(findComment(id), c.var));
});

/** Its answers go with it. */
courseComments.delete('/course/comment', (c) => {
  const user = signedIn(c);
  const { id, author } = findComment(c.var.params.id('comment_id'));
  if (author !== user.id) throw forbidden();
  run(db.deleteFrom('courseComments').where('id', '=', id));
  return done(c);
});
