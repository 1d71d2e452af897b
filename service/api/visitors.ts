import { db, queryFirstRow, executeUpdate } from '../database/database';
import type { Tables, User } from '../database/schema';
import type { Call } from '../http/request';

/** Returns the key under which a guest's data is stored. Guests are identified by their client id. */
export const getGuestKey = (c: Call) => `client/${c.var.clientId}`;
const getUserKey = ({ id }: User) => `user/${id}`;
export const getVisitorKey = (c: Call) => (c.var.user ? getUserKey(c.var.user) : getGuestKey(c));

const MAX_GUESTS = 5000;

/**
 * Must be called before storing data for a user or guest. Removes the oldest guests if there are too many. They have no
 * account to delete, so their data would stay forever otherwise.
 */
export function storeVisitorKey(key: string): string {
  const userId = key.startsWith('user/') ? Number(key.slice(5)) : null;
  const isNew = executeUpdate(db.insertInto('visitors').orIgnore().values({ name: key, user: userId }));
  if (isNew && userId === null) {
    const guests = db.selectFrom('visitors').select('id').where('user', 'is', null);
    executeUpdate(
      db.deleteFrom('visitors').where('id', 'in', guests.orderBy('id', 'desc').limit(-1).offset(MAX_GUESTS)),
    );
  }
  return key;
}

/** A table with a `visitor` column. */
type VisitorTable = { [Name in keyof Tables]: 'visitor' extends keyof Tables[Name] ? Name : never }[keyof Tables];

/** How a guest's rows in each table move to their account. "stay" is for data that belongs to the client itself. */
const movesAtSignIn: Record<VisitorTable, 'stay' | ((guestKey: string, userKey: string) => void)> = {
  quizAnswers(guestKey, userKey) {
    const answers = db.selectFrom('quizAnswers').where('visitor', '=', guestKey);
    executeUpdate(
      db
        .insertInto('quizAnswers')
        .orIgnore() // an account that has answered the quiz keeps its own answers
        .columns(['visitor', 'quiz', 'answers'])
        .expression(answers.select((eb) => [eb.val(userKey).as('visitor'), 'quiz', 'answers'])),
    );
    executeUpdate(db.deleteFrom('quizAnswers').where('visitor', '=', guestKey));
  },
  openedSongbooks(guestKey, userKey) {
    const songbooks = db.selectFrom('openedSongbooks').where('visitor', '=', guestKey);
    executeUpdate(
      db
        .replaceInto('openedSongbooks')
        .columns(['visitor', 'songbook'])
        .expression(songbooks.select((eb) => [eb.val(userKey).as('visitor'), 'songbook']).orderBy('id')),
    );
    executeUpdate(db.deleteFrom('openedSongbooks').where('visitor', '=', guestKey));
  },
  variations: 'stay',
};

/** Moves a guest's data into their account, so that the next guest on this client starts without it. */
export function moveGuestDataToAccount(c: Call, user: User) {
  const guestKey = getGuestKey(c);
  if (!queryFirstRow(db.selectFrom('visitors').select('id').where('name', '=', guestKey))) return;
  const userKey = storeVisitorKey(getUserKey(user));
  for (const move of Object.values(movesAtSignIn)) if (move !== 'stay') move(guestKey, userKey);
}
