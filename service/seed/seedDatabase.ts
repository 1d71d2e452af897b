/** Fills a new database with sample data: users, and what they have created and done. */

import { queryRows, toSqlList, db, insertAll } from '../database/database';
import type { NewRow } from '../database/schema';
import { getSeedComments } from './comments';
import { getSeedCourseComments, allSeedCourses } from './courses';
import { daysAgo } from './dates';
import { getSeedFeed } from './feed';
import { annasQuizAnswers } from './quizzes';
import { allSeedScores } from './scores';
import { getSeedSets } from './sets';
import { getSeedReviews, allSeedSongbooks } from './songbooks';
import { getSeedFollows, getSeedUsers } from './users';

const toScoreRow = ({
  id,
  author,
  age,
  views,
  favourites,
  stars,
}: (typeof allSeedScores)[number]): NewRow<'scores'> => ({
  id,
  author,
  dateCreated: daysAgo(age),
  dateUpdated: daysAgo(age / 2),
  views,
  favourites,
  ratings: stars.count,
  ratingSum: stars.count * stars.average,
});

/** Adds scores that are new in the catalog. Doesn't restore deleted ones, or those of deleted users. */
export function addMissingScores() {
  const scores = allSeedScores.map(toScoreRow);
  const knownScores = db.selectFrom('scores').select('id').unionAll(db.selectFrom('removedScores').select('id'));
  const knownIds = new Set(queryRows(knownScores).map(({ id }) => id));
  const existingAuthors = db
    .selectFrom('users')
    .select('id')
    .where('id', 'in', toSqlList(scores.map(({ author }) => author)));
  const existingAuthorIds = new Set(queryRows(existingAuthors).map(({ id }) => id));
  insertAll(
    'scores',
    scores.filter(({ id, author }) => !knownIds.has(id) && existingAuthorIds.has(author)),
  );
  return scores;
}

/** Start value for `createId`, higher than all ids in the sample data. */
const LAST_ID = 900_000;

const annasFavouriteIds = [1007, 1002, 1001, ...Array.from({ length: 19 }, (_, i) => 2031 + i * 2)];

/** Returns the time after which comments on favorites appear in feeds. */
const getFeedStart = () => daysAgo(26);

function seedFavourites(comments: ReturnType<typeof getSeedComments>): NewRow<'favourites'>[] {
  const createFavourite = (userId: number, scoreId: number, days: number) => {
    const earlierComments = comments.filter(
      (comment) => comment.score === scoreId && comment.dateCreated <= getFeedStart(),
    );
    return {
      user: userId,
      score: scoreId,
      date: daysAgo(days),
      since: Math.max(0, ...earlierComments.map(({ id }) => id)),
    };
  };
  return [
    ...annasFavouriteIds.map((scoreId, i) => createFavourite(1, scoreId, 30 + i)),
    // Anna's feed shows that these users have added her own scores to their favorites.
    createFavourite(103, 2002, 23),
    createFavourite(109, 2009, 17),
    createFavourite(115, 2017, 11),
    createFavourite(121, 2024, 5),
  ];
}

/** Adds entries to Anna's lists that would be empty otherwise. */
function fillForAnna() {
  const userId = 1;
  const viewedScoreIds = [2044, 2071, 1007, 2050, 1002, 1001];
  // All videos up to the one that Anna is watching. Lesson 30105 is missing because it's a sheet instead of a video.
  const lessonIds = [30101, 30102, 30103, 30104, 30106, 30107, 30108, 30109];

  insertAll(
    'scoreViews',
    viewedScoreIds.map((scoreId, i) => ({
      user: userId,
      score: scoreId,
      date: daysAgo(6 - i),
      timeSpent: 60 + i * 35,
    })),
  );
  insertAll(
    'lessonProgress',
    lessonIds.map((lessonId, i) => ({
      user: userId,
      lesson: lessonId,
      isDone: Number(i < 7),
      position: i < 7 ? 120 : 95,
      date: daysAgo(30 - i * 3),
    })),
  );
  insertAll('scoreRatings', [{ user: userId, score: 1007, stars: 4 }]);
  insertAll('hubSubscriptions', [{ user: userId, hub: 2 }]);
  insertAll('favouriteCourses', [{ user: userId, course: 303 }]);
  insertAll(
    'favouriteSongbooks',
    [401, 403].map((songbookId) => ({ user: userId, songbook: songbookId })),
  );

  const visitorKey = 'user/1';
  insertAll('visitors', [{ name: visitorKey, user: userId }]);
  insertAll(
    'openedSongbooks',
    [405, 403].map((songbookId) => ({ visitor: visitorKey, songbook: songbookId })),
  );
  insertAll('quizAnswers', [{ visitor: visitorKey, quiz: 25, answers: JSON.stringify(annasQuizAnswers) }]);
}

export function seedDatabase() {
  insertAll('lastId', [{ id: LAST_ID }]);
  insertAll('users', getSeedUsers());
  insertAll('providerAccounts', [{ provider: 'google', id: 'g-4', user: 4 }]);
  const follows = getSeedFollows();
  insertAll('follows', follows);
  const scores = addMissingScores();

  const comments = allSeedScores.flatMap(getSeedComments);
  insertAll('comments', comments);
  insertAll(
    'commentLikes',
    comments.flatMap(({ id, likedBy }) => likedBy.map((userId) => ({ comment: id, user: userId }))),
  );
  const favourites = seedFavourites(comments);
  insertAll('favourites', favourites);
  insertAll('feed', getSeedFeed({ follows, favourites, scores, comments }));

  const sets = getSeedSets(allSeedScores);
  insertAll('sets', sets);
  insertAll(
    'setScores',
    sets.flatMap(({ id, scores }) => scores.map((scoreId) => ({ setId: id, score: scoreId }))),
  );

  insertAll('courseComments', allSeedCourses.flatMap(getSeedCourseComments));
  const reviews = allSeedSongbooks.flatMap(getSeedReviews);
  insertAll('reviews', reviews);
  insertAll(
    'reviewLikes',
    reviews.flatMap(({ id, likedBy }) => likedBy.map((userId) => ({ review: id, user: userId }))),
  );
  fillForAnna();
}
