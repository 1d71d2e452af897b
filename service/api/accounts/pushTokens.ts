import { db, run } from '../../database/database';
import { done } from '../../http/idempotency';
import { router, signedIn } from '../../http/request';

export const pushTokens = router();

const LONGEST = 4096;
/** The devices that a user has signed in on lately. */
const MOST = 10;

const forget = (user: number, token: string) =>
  run(db.deleteFrom('pushTokens').where('user', '=', user).where('token', '=', token));

function keep(user: number, token: string) {
  forget(user, token);
  run(db.insertInto('pushTokens').values({ user, token }));
  const own = db.selectFrom('pushTokens').select('id').where('user', '=', user).orderBy('id', 'desc');
  run(db.deleteFrom('pushTokens').where('id', 'in', own.limit(-1).offset(MOST)));
}

pushTokens.post('/user/feed/mobpush/subscribe', (c) => {
  keep(signedIn(c).id, c.var.params.needed('push_token', LONGEST));
  return done(c);
});

pushTokens.put('/user/feed/mobpush/subscribe', (c) => {
  const { id } = signedIn(c);
  const { params } = c.var;
  const [old, fresh] = [params.needed('old_push_token', LONGEST), params.needed('new_push_token', LONGEST)];
  forget(id, old);
  keep(id, fresh);
  return done(c);
});

pushTokens.post('/notification/push-token', (c) => {
  c.var.params.needed('push_token');
  return c.json({});
});
