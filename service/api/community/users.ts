import { now } from '../../clock';
import { countOf, db, type Query, run } from '../../database/database';
import { checkPace } from '../../http/bounds';
import { done } from '../../http/idempotency';
import { badParams } from '../../http/refusals';
import { askerId, type Call, paged, router, signedIn } from '../../http/request';
import { findUser, setsOf, toUser } from '../objects';
import { tell } from './feed';

export const users = router();

users.get('/user/profile/info', (c) => c.json(toUser(c.var.params.id('user_id'), c.var)));

users.get('/user/profile/statistics', (c) => {
  const { user } = c.var;
  const id = askerId(c.var);
  return c.json({
    counters: {
      followers_count: user?.followers ?? 0,
      following_count: user?.following ?? 0,
      score_count: countOf(db.selectFrom('scores').select('id').where('author', '=', id)),
      set_count: countOf(setsOf(id, id)),
      score_favorite_count: countOf(db.selectFrom('favourites').select('date').where('user', '=', id)),
      course_favorite_count: countOf(db.selectFrom('favouriteCourses').select('id').where('user', '=', id)),
      ebook_favorite_count: user?.songbooks ?? 0,
    },
  });
});

const page = (c: Call, found: Query<{ id: number }>) =>
  paged(c, found.orderBy('id', 'desc'), 50).items.map(({ id }) => toUser(id, c.var));

users.get('/user/follower/follower', (c) => {
  const { id } = findUser(c.var.params.id('user_id'));
  const followers = db.selectFrom('follows').select('follower as id').where('followed', '=', id);
  return c.json({ followers: page(c, followers) });
});

users.get('/user/follower/following', (c) => {
  const { id } = findUser(c.var.params.id('user_id'));
  const followed = db.selectFrom('follows').select('followed as id').where('follower', '=', id);
  return c.json({ followings: page(c, followed) });
});

users.post('/user/follower/subscribe', (c) => {
  const { id: follower } = signedIn(c);
  const { id: followed } = findUser(c.var.params.id('user_id'));
  if (followed === follower) throw badParams("You can't follow yourself");
  if (run(db.insertInto('follows').orIgnore().values({ follower, followed, date: now() }))) {
    checkPace(follower);
    tell(followed, { verb: 31, actor: follower });
  }
  return done(c);
});

users.delete('/user/follower/subscribe', (c) => {
  const { id: follower } = signedIn(c);
  const { id: followed } = findUser(c.var.params.id('user_id'));
  run(db.deleteFrom('follows').where('follower', '=', follower).where('followed', '=', followed));
  return done(c);
});

/** Everything that a user made or said goes too. */
users.delete('/user/me', (c) => {
  run(db.deleteFrom('users').where('id', '=', signedIn(c).id));
  return done(c);
});
