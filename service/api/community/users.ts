import { badParams } from '../../http/refusals';
import { type Call, paged, router, signedIn } from '../../http/request';
import { type User, userVisitor } from '../../records';
import { now } from '../../state/clock';
import { state } from '../../state/state';
import { removeCourseComment } from '../courses/courseComments';
import { findUser, followersOf, setsOf, toUser } from '../objects';
import { removeComment } from './comments';
import { forget, tell } from './feed';

export const users = router();

users.get('/user/profile/info', (c) => c.json(toUser(findUser(c.var.params.id('user_id')), c.var)));

users.get('/user/profile/statistics', (c) => {
  const { user } = c.var;
  const scores = [...state.scores.values()];
  const count = (countFor: (own: User) => number) => (user ? countFor(user) : 0);
  return c.json({
    counters: {
      followers_count: count((own) => followersOf(own).length),
      following_count: count(({ follows }) => follows.size),
      score_count: count(({ id }) => scores.filter(({ author }) => author === id).length),
      set_count: count((own) => setsOf(own, c.var).length),
      score_favorite_count: count(({ id }) => scores.filter(({ keptBy }) => keptBy.has(id)).length),
      course_favorite_count: count(({ favouriteCourses }) => favouriteCourses.size),
      ebook_favorite_count: count(({ favouriteSongbooks }) => favouriteSongbooks.size),
    },
  });
});

function page(c: Call, list: User[]) {
  const newestFirst = list.sort((a, b) => b.id - a.id);
  return paged(c, newestFirst, 50).items.map((user) => toUser(user, c.var));
}

users.get('/user/follower/follower', (c) =>
  c.json({ followers: page(c, followersOf(findUser(c.var.params.id('user_id')))) }),
);

users.get('/user/follower/following', (c) => {
  const { follows } = findUser(c.var.params.id('user_id'));
  return c.json({ followings: page(c, [...follows.keys()].map(findUser)) });
});

users.post('/user/follower/subscribe', (c) => {
  const user = signedIn(c);
  const followed = findUser(c.var.params.id('user_id'));
  if (followed === user) throw badParams("You can't follow yourself");
  if (!user.follows.has(followed.id)) {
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
  for (const [scoreId, score] of state.scores) {
    if (score.author === id) state.scores.delete(scoreId);
    score.ratings.delete(id);
    score.keptBy.delete(id);
    for (const comment of score.comments.filter(({ author }) => author === id)) removeComment(score, comment);
    for (const { likes } of score.comments) likes.delete(id);
  }
  for (const [setId, { owner }] of state.sets) if (owner === id) state.sets.delete(setId);
  for (const course of state.courses.values()) {
    course.ratings.delete(id);
    for (const comment of course.comments.filter(({ author }) => author === id)) removeCourseComment(course, comment);
  }
  for (const songbook of state.songbooks.values()) {
    songbook.ratings.delete(id);
    songbook.reviews = songbook.reviews.filter(({ author }) => author !== id);
    for (const { likes } of songbook.reviews) likes.delete(id);
  }
  for (const remembered of [state.openedSongbooks, state.quizAnswers]) remembered.delete(userVisitor(id));
  for (const { follows } of state.users.values()) follows.delete(id);
  forget(({ from, to }) => from === id || to === id);
  state.users.delete(id);
}
