import { db, executeUpdate } from '../../database/database';
import { done } from '../../http/idempotency';
import { createRouter, requireUser } from '../../http/request';

export const pushTokenRoutes = createRouter();

const LONGEST = 4096;
/** Maximum number of tokens per user. Each device has one. */
const MOST = 10;

const forget = (user: number, token: string) =>
  executeUpdate(db.deleteFrom('pushTokens').where('user', '=', user).where('token', '=', token));

function keep(user: number, token: string) {
  forget(user, token);
  executeUpdate(db.insertInto('pushTokens').values({ user, token }));
  const own = db.selectFrom('pushTokens').select('id').where('user', '=', user).orderBy('id', 'desc');
  executeUpdate(db.deleteFrom('pushTokens').where('id', 'in', own.limit(-1).offset(MOST)));
}

pushTokenRoutes.post('/user/feed/mobpush/subscribe', (c) => {
  keep(requireUser(c).id, c.var.params.needed('push_token', LONGEST));
  return done(c);
});

pushTokenRoutes.put('/user/feed/mobpush/subscribe', (c) => {
  const { id } = requireUser(c);
  const { params } = c.var;
  const [old, fresh] = [params.needed('old_push_token', LONGEST), params.needed('new_push_token', LONGEST)];
  forget(id, old);
  keep(id, fresh);
  return done(c);
});

pushTokenRoutes.post('/notification/push-token', (c) => {
  c.var.params.needed('push_token');
  return c.json({});
});
