import { db, first, run } from '../database/database';
import type { User } from '../database/schema';
import type { Call } from '../http/request';

/** Whoever asks, with an account or without. Guests are known by the ids of their clients. */
export const guest = (c: Call) => `client/${c.var.clientId}`;
const member = ({ id }: User) => `user/${id}`;
export const visitor = (c: Call) => (c.var.user ? member(c.var.user) : guest(c));

const MOST_GUESTS = 5000;

/**
 * To be called before something is kept for a visitor. Guests have no account that anybody could delete, so the newest
 * take the place of the oldest.
 */
export function keepVisitor(name: string): string {
  const user = name.startsWith('user/') ? Number(name.slice(5)) : null;
  const isNew = run(
    db
      .insertInto('visitors')
      .values({ name, user })
      .onConflict((known) => known.doNothing()),
  );
  if (isNew && user === null) {
    const guests = db.selectFrom('visitors').select('id').where('user', 'is', null);
    run(db.deleteFrom('visitors').where('id', 'in', guests.orderBy('id', 'desc').limit(-1).offset(MOST_GUESTS)));
  }
  return name;
}

/**
 * What a guest has left goes along into their account, and whoever uses the client next starts with nothing. An account
 * that has answered the quiz keeps its own answers. The variations stay: they are the client's, whoever is signed in.
 */
export function takeAlong(c: Call, user: User) {
  const from = guest(c);
  if (!first(db.selectFrom('visitors').select('id').where('name', '=', from))) return;
  const to = keepVisitor(member(user));
  const answers = db.selectFrom('quizAnswers').where('visitor', '=', from);
  const opened = db.selectFrom('openedSongbooks').where('visitor', '=', from);
  run(
    db
      .insertInto('quizAnswers')
      .orIgnore()
      .columns(['visitor', 'quiz', 'answers'])
      .expression(answers.select((rows) => [rows.val(to).as('visitor'), 'quiz', 'answers'])),
  );
  run(
    db
      .replaceInto('openedSongbooks')
      .columns(['visitor', 'songbook'])
      .expression(opened.select((rows) => [rows.val(to).as('visitor'), 'songbook']).orderBy('id')),
  );
  run(db.deleteFrom('quizAnswers').where('visitor', '=', from));
  run(db.deleteFrom('openedSongbooks').where('visitor', '=', from));
}
