/** What people have made and done when a database is new. */

import { queryRows, toSqlList, db, insertAll } from '../database/database';
import type { NewRow } from '../database/schema';
import { seedComments } from './comments';
import { seedCourseComments, seedCourses } from './courses';
import { daysAgo } from './dates';
import { seedFeed } from './feed';
import { seedQuizAnswers } from './quizzes';
import { seedScores } from './scores';
import { seedSets } from './sets';
import { seedReviews, seedSongbooks } from './songbooks';
import { seedFollows, seedUsers } from './users';

const asRow = ({ id, author, age, views, favourites, stars }: (typeof seedScores)[number]): NewRow<'scores'> => ({
  id,
  author,
  dateCreated: daysAgo(age),
  dateUpdated: daysAgo(age / 2),
  views,
  favourites,
  ratings: stars.count,
  ratingSum: stars.count * stars.average,
});

/** Those that the catalogue has got since the last start, too. Who deletes a score or an account has it no more. */
export function addMissingScores() {
  const scores = seedScores.map(asRow);
  const known = db.selectFrom('scores').select('id').unionAll(db.selectFrom('removedScores').select('id'));
  const ids = new Set(queryRows(known).map(({ id }) => id));
  const authors = db
    .selectFrom('users')
    .select('id')
    .where('id', 'in', toSqlList(scores.map(({ author }) => author)));
  const authorIds = new Set(queryRows(authors).map(({ id }) => id));
  insertAll(
    'scores',
    scores.filter(({ id, author }) => !ids.has(id!) && authorIds.has(author)),
  );
  return scores;
}

/** Above all ids below. */
const LAST_ID = 900_000;

const annasFavourites = [1007, 1002, 1001, ...Array.from({ length: 19 }, (_, i) => 2031 + i * 2)];

/** Feeds tell of what was said since. */
const feedsBegin = () => daysAgo(26);

function seedFavourites(comments: ReturnType<typeof seedComments>): NewRow<'favourites'>[] {
  const favourite = (user: number, score: number, days: number) => {
    const earlier = comments.filter((said) => said.score === score && said.dateCreated <= feedsBegin());
    return { user, score, date: daysAgo(days), since: Math.max(0, ...earlier.map(({ id }) => id)) };
  };
  return [
    ...annasFavourites.map((score, i) => favourite(1, score, 30 + i)),
    // Scores of hers: her feed tells of it.
    favourite(103, 2002, 23),
    favourite(109, 2009, 17),
    favourite(115, 2017, 11),
    favourite(121, 2024, 5),
  ];
}

/** Anna has something in every list. */
function fillForAnna() {
  const user = 1;
  const viewed = [2044, 2071, 1007, 2050, 1002, 1001];
  // All videos up to where she stopped; one lesson between them is a sheet of paper.
  const lessons = [30101, 30102, 30103, 30104, 30106, 30107, 30108, 30109];

  insertAll(
    'scoreViews',
    viewed.map((score, i) => ({ user, score, date: daysAgo(6 - i), timeSpent: 60 + i * 35 })),
  );
  insertAll(
    'lessonProgress',
    lessons.map((lesson, i) => ({
      user,
      lesson,
      isDone: Number(i < 7),
      position: i < 7 ? 120 : 95,
      date: daysAgo(30 - i * 3),
    })),
  );
  insertAll('scoreRatings', [{ user, score: 1007, stars: 4 }]);
  insertAll('hubSubscriptions', [{ user, hub: 2 }]);
  insertAll('favouriteCourses', [{ user, course: 303 }]);
  insertAll(
    'favouriteSongbooks',
    [401, 403].map((songbook) => ({ user, songbook })),
  );

  const visitor = 'user/1';
  insertAll('visitors', [{ name: visitor, user }]);
  insertAll(
    'openedSongbooks',
    [405, 403].map((songbook) => ({ visitor, songbook })),
  );
  insertAll('quizAnswers', [{ visitor, quiz: 25, answers: JSON.stringify(seedQuizAnswers) }]);
}

export function seedDatabase() {
  insertAll('lastId', [{ id: LAST_ID }]);
  insertAll('users', seedUsers());
  insertAll('providerAccounts', [{ provider: 'google', id: 'g-4', user: 4 }]);
  const follows = seedFollows();
  insertAll('follows', follows);
  const scores = addMissingScores();

  const comments = seedScores.flatMap(seedComments);
  insertAll('comments', comments);
  insertAll(
    'commentLikes',
    comments.flatMap(({ id, likedBy }) => likedBy.map((fan) => ({ comment: id, user: fan }))),
  );
  const favourites = seedFavourites(comments);
  insertAll('favourites', favourites);
  insertAll('feed', seedFeed({ follows, favourites, scores, comments }));

  const sets = seedSets(seedScores);
  insertAll('sets', sets);
  insertAll(
    'setScores',
    sets.flatMap(({ id, scores }) => scores.map((score) => ({ setId: id, score }))),
  );

  insertAll('courseComments', seedCourses.flatMap(seedCourseComments));
  const reviews = seedSongbooks.flatMap(seedReviews);
  insertAll('reviews', reviews);
  insertAll(
    'reviewLikes',
    reviews.flatMap(({ id, likedBy }) => likedBy.map((fan) => ({ review: id, user: fan }))),
  );
  fillForAnna();
}
