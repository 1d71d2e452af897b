/*
 * Registers the push tokens of signed-in users as rows of pushTokens. Both subscribe routes end in
 * storeToken, which writes the new token and then trims the user's list, while the last route only
 * checks its parameter and stores nothing.
 */
import { db, executeUpdate } from '../../database/database';
import { done } from '../../http/idempotency';
import { createRouter, requireUser } from '../../http/request';

export const pushTokenRoutes = createRouter();

const MAX_TOKEN_LENGTH = 4096;
/** Maximum number of tokens per user. Each device has one. */
const MAX_TOKENS = 10;

const deleteToken = (userId: number, token: string) =>
  executeUpdate(db.deleteFrom('pushTokens').where('user', '=', userId).where('token', '=', token));

function storeToken(userId: number, token: string) {
  // Deleting first gives a token that is sent again a fresh row, so it counts as the newest and
  // isn't stored twice.
  deleteToken(userId, token);
  executeUpdate(db.insertInto('pushTokens').values({ user: userId, token }));
  // This is only a subquery of the deletion below. It skips the ten highest ids, so an eleventh
  // token pushes out the oldest. SQLite accepts an offset only with a limit, and -1 means no
  // limit.
  const userTokens = db.selectFrom('pushTokens').select('id').where('user', '=', userId).orderBy('id', 'desc');
  executeUpdate(db.deleteFrom('pushTokens').where('id', 'in', userTokens.limit(-1).offset(MAX_TOKENS)));
}

pushTokenRoutes.post('/user/feed/mobpush/subscribe', (c) => {
  storeToken(requireUser(c).id, c.var.params.required('push_token', MAX_TOKEN_LENGTH));
  return done(c);
});

pushTokenRoutes.put('/user/feed/mobpush/subscribe', (c) => {
  const { id } = requireUser(c);
  const { params } = c.var;
  const [oldToken, newToken] = [
    params.required('old_push_token', MAX_TOKEN_LENGTH),
    params.required('new_push_token', MAX_TOKEN_LENGTH),
  ];
  deleteToken(id, oldToken);
  storeToken(id, newToken);
  return done(c);
});

pushTokenRoutes.post('/notification/push-token', (c) => {
  c.var.params.required('push_token');
  return c.json({});
});
