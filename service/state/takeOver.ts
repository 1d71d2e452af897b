/** Databases of version 1 kept comments and reviews in the rows of what they are about, and copies in the feeds. */

import { seedCommentId } from '../seed/comments';
import type { State } from './data';
import type { Table } from './table';

type Remark = { id: number };

/** Gives the remarks in each row's old field rows of their own, as `adapt` has them. */
function moveOut<Row extends object, New extends Remark>(
  subjects: Table<number, Row>,
  field: string,
  remarks: Table<number, New>,
  remarksOn: (subject: number) => ReadonlySet<number>,
  adapt: (old: New, subject: number) => New,
) {
  for (const [subject, row] of subjects) {
    const old = (row as Record<string, New[] | undefined>)[field];
    if (!old) continue;
    // What it lacks of the seed was deleted.
    for (const id of remarksOn(subject)) remarks.delete(id);
    for (const remark of old.map((each) => adapt(each, subject))) remarks.set(remark.id, remark);
    Reflect.deleteProperty(row, field);
  }
}

export function takeOver(state: State) {
  const { scores, comments, courses, courseComments, songbooks, reviews, feed } = state;
  moveOut(scores, 'comments', comments, state.commentsOnScore, (comment, score) => ({
    ...comment,
    // Two scores of the seed could have comments of the same id.
    id: comment.id < 900_000 ? seedCommentId(score, comment.id % 100) : comment.id,
  }));
  moveOut(courses, 'comments', courseComments, state.commentsOnCourse, (comment, course) => ({ ...comment, course }));
  moveOut(songbooks, 'reviews', reviews, state.reviewsOfSongbook, (review, songbook) => ({ ...review, songbook }));
  for (const entry of feed.values()) {
    const { comment } = entry as { comment?: number | Remark };
    if (typeof comment === 'object') entry.comment = comment.id;
  }
  for (const { id, score } of comments.values()) if (!scores.has(score)) comments.delete(id);
}
