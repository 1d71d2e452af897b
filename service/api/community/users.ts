import { checkPace } from '../../http/bounds';
import { badParams } from '../../http/refusals';
import { type Call, paged, router, signedIn } from '../../http/request';
import { type User, userVisitor } from '../../records';
import { now } from '../../state/clock';
import { state } from '../../state/state';
import { removeCourseComment } from '../courses/courseComments';
import { findUser, setsOf, toUser } from '../objects';
import { removeScore } from '../scores/uploads';
import { removeComments, withAnswers } from './comments';
import { tell } from './feed';

export const users = router();

users.get('/user/profile/info', (c) => c.json(toUser(findUser(c.var.params.id('user_id')), c.var)));

users.get('/user/profile/statistics', (c) => {
  const { user } = c.var;
  const scores = [...state.scores.values()];
  const count = (countFor: (own: User) => number) => (user ? countFor(user) : 0);
  return c.json({
    counters: {
      followers_count: count(({ id }) => state.followersOf(id).size),
      following_count: count(({ follows }) => follows.size),
      score_count: count(({ id }) => scores.filter(({ author }) => author === id).length),
      set_count: count((own) => setsOf(own, c.var).length),
      score_favorite_count: count(({ id }) => scores.filter(({ keptBy }) => keptBy.has(id)).length),
      course_favorite_count: count(({ favouriteCourses }) => favouriteCourses.size),
      ebook_favorite_count: count(({ favouriteSongbooks }) => favouriteSongbooks.size),
    },
  });
});

function page(c: Call, ids: Iterable<number>) {
  const newestFirst = [...ids].sort((a, b) => b - a);
  return paged(c, newestFirst, 50).items.map((id) => toUser(findUser(id), c.var));
}

users.get('/user/follower/follower', (c) =>
  c.json({ followers: page(c, state.followersOf(findUser(c.var.params.id('user_id')).id)) }),
);

users.get('/user/follower/following', (c) => {
  const { follows } = findUser(c.var.params.id('user_id'));
  return c.json({ followings: page(c, follows.keys()) });
});

users.post('/user/follower/subscribe', (c) => {
  const user = signedIn(c);
  const followed = findUser(c.var.params.id('user_id'));
  if (followed === user) throw badParams("You can't follow yourself");
  if (!user.follows.has(followed.id)) {
    checkPace(user.id);
    user.follows.set(followed.id, now());
    tell(31, user, followed.id);
  }
  return c.json({});
});

users.delete('/user/follower/subscribe', (c) => {
  signedIn(c).follows.delete(findUser(c.var.params.id('user_id')).id);
  return c.json({});
});

users.delete('/user/me', (c) => {
  const user = signedIn(c);
  removeUser(user);
  return c.json({});
});

/** Everything that a user made or said goes too. */
function removeUser({ id }: User) {
  for (const { id: score, author } of state.scores.values()) if (author === id) removeScore(score);
  for (const { ratings, keptBy } of state.scores.values()) {
    ratings.delete(id);
    keptBy.delete(id);
  }
  for (const { ratings } of [...state.courses.values(), ...state.songbooks.values()]) ratings.delete(id);
  for (const comment of state.comments.values()) if (comment.author === id) removeComments(withAnswers(comment));
  for (const comment of state.courseComments.values()) if (comment.author === id) removeCourseComment(comment);
  for (const review of state.reviews.values()) if (review.author === id) state.reviews.delete(review.id);
  for (const { likes } of [...state.comments.values(), ...state.reviews.values()]) likes.delete(id);
  for (const set of state.setsOf(id)) state.sets.delete(set);
  for (const remembered of [state.openedSongbooks, state.quizAnswers]) remembered.delete(userVisitor(id));
  for (const follower of state.users.getAll(state.followersOf(id))) follower.follows.delete(id);
  for (const [entry, { from, to }] of state.feed) if (from === id || to === id) state.feed.delete(entry);
  state.users.delete(id);
}
