/*
 * Serves profiles, the viewer's own counters, the two follow lists, following and account
 * deletion. Both lists read the `follows` table, from opposite sides, and share one pagination
 * helper. Following inserts the row first and adds a feed entry with verb 31 only if the insert
 * took effect; unfollowing deletes the row and the matching entry.
 */
import { getUnixTime } from '../../clock';
import { countRows, db, type Query, executeUpdate } from '../../database/database';
import { badParams } from '../../http/errorResponses';
import { done } from '../../http/idempotency';
import { checkCreationLimit } from '../../http/rateLimits';
import { getCurrentUserId, type Call, paginate, createRouter, requireUser } from '../../http/request';
import { findUser, selectUserSets, toUserReply } from '../objects';
import { addFeedEntry, removeFeedEntry } from './feed';

export const userRoutes = createRouter();

userRoutes.get('/user/profile/info', (c) => c.json(toUserReply(c.var.params.id('user_id'), c.var)));

userRoutes.get('/user/profile/statistics', (c) => {
  const { user } = c.var;
  // The counts below use this id, while `user` may be undefined, in which case the stored counters
  // are sent as 0.
  const id = getCurrentUserId(c.var);
  return c.json({
    counters: {
      followers_count: user?.followers ?? 0,
      following_count: user?.following ?? 0,
      score_count: countRows(db.selectFrom('scores').select('id').where('author', '=', id)),
      set_count: countRows(selectUserSets(id, id)),
      score_favorite_count: countRows(db.selectFrom('favourites').select('date').where('user', '=', id)),
      course_favorite_count: countRows(db.selectFrom('favouriteCourses').select('id').where('user', '=', id)),
      ebook_favorite_count: user?.songbooks ?? 0,
    },
  });
});

/**
 * Sorts by the alias `id`, which is the listed user's id, so the order doesn't show who followed
 * last. Both callers have to select their column under that alias.
 */
const paginateUsers = (c: Call, userIds: Query<{ id: number }>) =>
  paginate(c, userIds.orderBy('id', 'desc'), 50).items.map(({ id }) => toUserReply(id, c.var));

userRoutes.get('/user/follower/follower', (c) => {
  const { id } = findUser(c.var.params.id('user_id'));
  const followers = db.selectFrom('follows').select('follower as id').where('followed', '=', id);
  return c.json({ followers: paginateUsers(c, followers) });
});

userRoutes.get('/user/follower/following', (c) => {
  const { id } = findUser(c.var.params.id('user_id'));
  const followedUsers = db.selectFrom('follows').select('followed as id').where('follower', '=', id);
  return c.json({ followings: paginateUsers(c, followedUsers) });
});

userRoutes.post('/user/follower/subscribe', (c) => {
  const { id: followerId } = requireUser(c);
  const { id: followedId } = findUser(c.var.params.id('user_id'));
  if (followedId === followerId) throw badParams("You can't follow yourself");
  // `orIgnore` keeps an existing follow with its date instead of failing on the duplicate. The
  // limit check and the feed entry depend on the insert's result, so that repeating a request
  // doesn't announce the follow again.
  if (
    executeUpdate(
      db.insertInto('follows').orIgnore().values({ follower: followerId, followed: followedId, date: getUnixTime() }),
    )
  ) {
    checkCreationLimit(followerId);
    addFeedEntry(followedId, { verb: 31, actor: followerId });
  }
  return done(c);
});

userRoutes.delete('/user/follower/subscribe', (c) => {
  const { id: followerId } = requireUser(c);
  const { id: followedId } = findUser(c.var.params.id('user_id'));
  executeUpdate(db.deleteFrom('follows').where('follower', '=', followerId).where('followed', '=', followedId));
  // Must name the same verb and actor as the entry added on following, because the delete matches
  // on every given field. Without such an entry, it deletes nothing.
  removeFeedEntry(followedId, { verb: 31, actor: followerId });
  return done(c);
});

/** Also deletes everything that the user has created. */
userRoutes.delete('/user/me', (c) => {
  executeUpdate(db.deleteFrom('users').where('id', '=', requireUser(c).id));
  return done(c);
});
