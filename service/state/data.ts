/** What the service remembers, as it is at a fresh start. */

import { userVisitor, type Visitor } from '../records';
import { seedArtists, seedCompositions } from '../seed/artists';
import { seedCatalogue } from '../seed/catalogue';
import { seedComments } from '../seed/comments';
import { seedCourseComments, seedCourses } from '../seed/courses';
import { seedFeed } from '../seed/feed';
import { seedHubs } from '../seed/hubs';
import { seedAnswers, seedQuizzes } from '../seed/quizzes';
import { seedSets } from '../seed/sets';
import { seedReviews, seedSongbooks } from '../seed/songbooks';
import { seedUsers } from '../seed/users';
import { lookup } from './lookup';
import { defaultSettings } from './settings';
import { Table } from './table';

const byId = <T extends { id: number }>(list: T[]) => list.map((entry) => [entry.id, entry] as const);
const fixed = <T extends { id: number }>(list: T[]): ReadonlyMap<number, Readonly<T>> => new Map(byId(list));

/** Whatever is a `Table` may change, and is saved. */
function createData() {
  const users = seedUsers();
  const scores = seedCatalogue();
  const comments = scores.flatMap(seedComments);
  const courses = seedCourses();
  const songbooks = seedSongbooks();
  const anna = userVisitor(1);
  return {
    settings: defaultSettings(),
    hubs: fixed(seedHubs(scores)),
    artists: fixed(seedArtists),
    compositions: fixed(seedCompositions),
    quizzes: fixed(seedQuizzes),

    users: new Table(byId(users)),
    scores: new Table(byId(scores)),
    comments: new Table(byId(comments)),
    sets: new Table(byId(seedSets(scores))),
    courses: new Table(byId(courses)),
    courseComments: new Table(byId(courses.flatMap(seedCourseComments))),
    songbooks: new Table(byId(songbooks)),
    reviews: new Table(byId(songbooks.flatMap(seedReviews))),
    /** Songbooks opened, the latest first. */
    openedSongbooks: new Table<Visitor, number[]>([[anna, [403, 405]]]),
    /** Ids of the answers chosen, by quiz. */
    quizAnswers: new Table<Visitor, Map<number, readonly number[]>>([[anna, new Map([[25, seedAnswers]])]]),
    /** The newest entry last. */
    feed: new Table(seedFeed(users, scores, comments).entries()),
    /** Variations that a client chose itself. */
    variations: new Table<string, Record<string, number>>(),
    /** Refresh tokens that were used, by their ids: when each expires. Older rows only say `true`. */
    spentTokens: new Table<string, number | true>(),
    /** Pairs of tokens that a renewal gave and nobody has used yet, by their ids: when they were made. */
    unusedPairs: new Table<string, number>(),
    /** What changes that may be sent again were answered, by the hashes of their keys; the newest last. */
    answers: new Table<string, Readonly<{ date: number; answer: string }>>(),
    lastIds: new Table<string, number>(),
    secrets: new Table<string, string>(),
  };
}

/** Who and what belongs to somebody or something, by ids. */
const createLookups = ({ users, comments, sets, courseComments, reviews, feed }: ReturnType<typeof createData>) => ({
  usersNamed: lookup(users, ({ name }) => (name ? [name.toLowerCase()] : [])),
  usersWithEmail: lookup(users, ({ email }) => (email ? [email.toLowerCase()] : [])),
  usersWithAccount: lookup(users, ({ accounts }) =>
    Object.entries(accounts).map(([provider, id]) => `${provider}/${id}`),
  ),
  usersWithTrackingId: lookup(users, ({ trackingId }) => [trackingId]),
  followersOf: lookup(users, ({ follows }) => follows.keys()),
  subscribersOfHub: lookup(users, ({ hubs }) => hubs),
  setsOf: lookup(sets, ({ owner }) => [owner]),
  commentsOnScore: lookup(comments, ({ score }) => [score]),
  commentsOnCourse: lookup(courseComments, ({ course }) => [course]),
  reviewsOfSongbook: lookup(reviews, ({ songbook }) => [songbook]),
  feedOf: lookup(feed, ({ to }) => [to]),
  feedAboutComment: lookup(feed, ({ comment }) => (comment ? [comment] : [])),
});

export function createState() {
  const data = createData();
  return { ...data, ...createLookups(data) };
}

export type State = ReturnType<typeof createState>;
