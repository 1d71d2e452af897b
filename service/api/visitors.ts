import { db, run } from '../database/database';
import type { Call } from '../http/request';

/** Whoever asks, with an account or without. Guests are known by the ids of their clients. */
export const guest = (c: Call) => `client/${c.var.clientId}`;
export const visitor = (c: Call) => (c.var.user ? `user/${c.var.user.id}` : guest(c));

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
