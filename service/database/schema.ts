/** The tables for everything that users create and do. The types of all queries are derived from these definitions. */

import type { Generated, Insertable, Selectable } from 'kysely';

const text = 'TEXT NOT NULL';
const integer = 'INTEGER NOT NULL';
/** 0 or 1. */
const flag = 'INTEGER NOT NULL DEFAULT 0';
/** For counts that the triggers below keep up to date. */
const count = 'INTEGER NOT NULL DEFAULT 0';
/** In Unix seconds. */
const date = 'INTEGER NOT NULL';
/** For numbers that can have decimals, such as those that clients send. */
const number = 'REAL NOT NULL';
/** An id that increases with each new row, for sorting. */
const incrementingId = 'INTEGER PRIMARY KEY AUTOINCREMENT';

// These references delete a row together with the user, visitor, score or comment that it belongs to.
const user = 'INTEGER NOT NULL REFERENCES users ON DELETE CASCADE';
const visitor = 'TEXT NOT NULL REFERENCES visitors (name) ON DELETE CASCADE';
const score = 'INTEGER NOT NULL REFERENCES scores ON DELETE CASCADE';
const comment = 'INTEGER NOT NULL REFERENCES comments ON DELETE CASCADE';

export const tables = {
  users: {
    id: 'INTEGER PRIMARY KEY',
    /** Identifies the user in tokens, because `id` can belong to someone else in another database. */
    trackingId: 'TEXT NOT NULL UNIQUE',
    name: text,
    email: text,
    /** `name` and `email`, normalized for comparisons. */
    nameKey: text,
    emailKey: text,
    firstName: text,
    lastName: text,
    /** Salted hash, or null if the account has no password. */
    password: 'TEXT',
    hasPictures: flag,
    dateCreated: date,
    /** JSON, as sent by the client. */
    consent: 'TEXT',
    followers: count,
    following: count,
    songbooks: count,
  },
  /** A user's ids at sign-in providers. */
  providerAccounts: { provider: text, id: text, user },
  /** Not used any more. Drop it in the next database version. */
  pushTokens: { id: incrementingId, user, token: text },
  /** Refresh tokens that were used. They are removed after their expiry. */
  spentTokens: { id: 'TEXT PRIMARY KEY', expiry: date },
  /** Token pairs from a refresh, until one of their tokens is used. `date` is when the old refresh token expires. */
  unusedPairs: { id: 'TEXT PRIMARY KEY', date },
  /**
   * Results of requests with an `Idempotency-Key`. `id` is a hash of the key, `answer` the response, and `made` the id
   * of what was created.
   */
  answers: { n: incrementingId, id: 'TEXT NOT NULL UNIQUE', date, answer: 'TEXT', made: 'INTEGER' },

  /** Owners of the rows in the next three tables. `name` is "user/" and a user id, or "client/" and a client id. */
  visitors: { id: incrementingId, name: 'TEXT NOT NULL UNIQUE', user: 'INTEGER REFERENCES users ON DELETE CASCADE' },
  /** `answers` is a JSON list of the ids of the selected answers. */
  quizAnswers: { visitor, quiz: integer, answers: text },
  openedSongbooks: { id: incrementingId, visitor, songbook: integer },
  /** Variations of experiments that clients have chosen themselves. */
  variations: { visitor, experiment: integer, variation: integer },

  /** What users have done with the scores. Titles and other facts are in `catalogueData.ts`. */
  scores: {
    id: 'INTEGER PRIMARY KEY',
    author: user,
    dateCreated: date,
    dateUpdated: date,
    views: integer,
    favourites: integer,
    comments: count,
    /** Number of ratings, and the sum of their stars. */
    ratings: integer,
    ratingSum: number,
  },
  /** Deleted scores of the catalog. They are remembered so that the next start doesn't add them again. */
  removedScores: { id: 'INTEGER PRIMARY KEY' },
  scoreViews: { id: incrementingId, user, score, date: number, timeSpent: number },
  scoreRatings: { user, score, stars: integer },
  favourites: {
    user,
    score,
    date,
    /**
     * The newest id in the database when the score became a favorite. Comments on the score with a higher id are newer,
     * so the user's feed shows them.
     */
    since: integer,
  },
  comments: {
    id: 'INTEGER PRIMARY KEY',
    score,
    author: user,
    body: text,
    dateCreated: date,
    /** "5" is a thread, "5.1" its first reply, "5.1.1" a reply to that. */
    place: text,
    thread: `${integer} GENERATED ALWAYS AS (CAST(place AS INTEGER)) STORED`,
    isAnswer: `${integer} GENERATED ALWAYS AS (instr(place, '.') > 0) STORED`,
    likes: count,
  },
  commentLikes: { comment, user },

  sets: { id: 'INTEGER PRIMARY KEY', owner: user, title: text, description: text, isPrivate: flag },
  setScores: { id: incrementingId, setId: 'INTEGER NOT NULL REFERENCES sets ON DELETE CASCADE', score },

  hubSubscriptions: { id: incrementingId, user, hub: integer },
  follows: { follower: user, followed: user, date },
  /** Actions of others that a user's feed shows, except comments on favorites, which are looked up in `comments`. */
  feed: {
    id: incrementingId,
    user,
    verb: integer,
    date,
    /** The user whose action the entry is about. */
    actor: user,
    score: 'INTEGER REFERENCES scores ON DELETE SET NULL',
    comment: 'INTEGER REFERENCES comments ON DELETE CASCADE',
    /** Not used any more. Drop it in the next database version. */
    flaw: 'TEXT',
  },

  favouriteCourses: { id: incrementingId, user, course: integer },
  courseRatings: { user, course: integer, stars: integer },
  /** `date` is when the client last reported its progress. */
  lessonProgress: { user, lesson: integer, isDone: flag, position: number, date },
  courseComments: {
    id: 'INTEGER PRIMARY KEY',
    course: integer,
    author: user,
    body: text,
    dateCreated: date,
    /** The top-level comment that this is a reply to. */
    parent: 'INTEGER REFERENCES courseComments ON DELETE CASCADE',
  },

  /** Views on this service, without the initial ones in the catalog. */
  songbookViews: { songbook: 'INTEGER PRIMARY KEY', views: integer },
  favouriteSongbooks: { id: incrementingId, user, songbook: integer },
  songbookRatings: { user, songbook: integer, stars: integer },
  reviews: { id: 'INTEGER PRIMARY KEY', songbook: integer, author: user, body: text, dateCreated: date, likes: count },
  reviewLikes: { review: 'INTEGER NOT NULL REFERENCES reviews ON DELETE CASCADE', user },

  /** Random secret keys for signing tokens and naming score files. */
  secrets: { name: 'TEXT PRIMARY KEY', value: text },
  /** A single row with the newest id that `createId` has created. */
  lastId: { id: integer },
} as const;

const uniqueIndexes = `
  providerAccounts (provider, id)
  pushTokens (user, token)
  quizAnswers (visitor, quiz)
  openedSongbooks (visitor, songbook)
  variations (visitor, experiment)
  scoreViews (user, score)
  scoreRatings (user, score)
  favourites (user, score)
  comments (score, thread, place)
  commentLikes (comment, user)
  setScores (setId, score)
  hubSubscriptions (user, hub)
  follows (follower, followed)
  favouriteCourses (user, course)
  courseRatings (user, course)
  lessonProgress (user, lesson)
  favouriteSongbooks (user, songbook)
  songbookRatings (user, songbook)
  reviewLikes (review, user)`;

/** Further indexes for frequent queries. Each column that refers to another table has an index anyway. */
const indexes = `
  spentTokens (expiry)
  answers (date)
  users (nameKey)
  users (emailKey)
  comments (score, isAnswer, likes, id)
  courseRatings (course, stars)
  courseComments (course)
  songbookRatings (songbook, stars)
  hubSubscriptions (hub)
  reviews (songbook, id)
  feed (user, date)
  follows (followed, follower)`;

/**
 * Creates triggers that keep a count or a sum of the rows in `countedTable` up to date, so that no query has to
 * calculate it. REPLACE deletes rows without firing triggers, so use `onConflict` to change rows of that table.
 */
const createCountTriggers = (countColumn: string, countedTable: string, ownerColumn: string, amountColumn?: string) => {
  const [table, name] = countColumn.split('.');
  const createTrigger = (event: string, delta: string, rowAlias: string) => `
    CREATE TRIGGER "${countColumn} ${event}" AFTER ${event} ON ${countedTable} BEGIN
      UPDATE ${table} SET ${name} = ${name} ${delta} WHERE id = ${rowAlias}.${ownerColumn};
    END;`;
  return (
    createTrigger('INSERT', `+ ${amountColumn ? `new.${amountColumn}` : 1}`, 'new') +
    createTrigger('DELETE', `- ${amountColumn ? `old.${amountColumn}` : 1}`, 'old') +
    (amountColumn ? createTrigger('UPDATE', `+ new.${amountColumn} - old.${amountColumn}`, 'new') : '')
  );
};

const triggers = [
  createCountTriggers('users.followers', 'follows', 'followed'),
  createCountTriggers('users.following', 'follows', 'follower'),
  createCountTriggers('users.songbooks', 'favouriteSongbooks', 'user'),
  createCountTriggers('scores.favourites', 'favourites', 'score'),
  createCountTriggers('scores.comments', 'comments', 'score'),
  createCountTriggers('scores.ratings', 'scoreRatings', 'score'),
  createCountTriggers('scores.ratingSum', 'scoreRatings', 'score', 'stars'),
  createCountTriggers('comments.likes', 'commentLikes', 'comment'),
  createCountTriggers('reviews.likes', 'reviewLikes', 'review'),
  // Deletes all replies to a comment by their `place`, because SQLite's own cascades end at a depth of 1000.
  `CREATE TRIGGER answers AFTER DELETE ON comments BEGIN
    DELETE FROM comments
    WHERE score = old.score AND thread = old.thread AND place > old.place || '.' AND place < old.place || '/';
  END;`,
];

const splitLines = (lines: string) => lines.trim().split(/\n\s*/);

/** SQL that creates all tables, indexes and triggers. */
export const schema = [
  ...Object.entries(tables).map(([name, columns]) => {
    const definitions = Object.entries(columns).map(([column, definition]) => `"${column}" ${definition}`);
    return `CREATE TABLE ${name} (${definitions.join(', ')}) STRICT;`;
  }),
  ...splitLines(uniqueIndexes).map((indexTarget) => `CREATE UNIQUE INDEX "${indexTarget}" ON ${indexTarget};`),
  ...splitLines(indexes).map((indexTarget) => `CREATE INDEX "${indexTarget}" ON ${indexTarget};`),
  ...Object.entries(tables).flatMap(([name, columns]) =>
    Object.entries(columns)
      .filter(([, definition]) => definition.includes('REFERENCES'))
      .map(([column]) => `CREATE INDEX "${name}.${column}" ON ${name} ("${column}");`),
  ),
  ...triggers,
].join('\n');

type Value<Definition> = Definition extends `TEXT${string}` ? string : number;
type Column<Definition> = Definition extends `${string}${'DEFAULT' | 'AUTOINCREMENT' | 'GENERATED'}${string}`
  ? Generated<Value<Definition>>
  : Definition extends `${string}${'NOT NULL' | 'PRIMARY KEY'}${string}`
    ? Value<Definition>
    : Value<Definition> | null;

export type Tables = {
  -readonly [Table in keyof typeof tables]: {
    -readonly [Name in keyof (typeof tables)[Table]]: Column<(typeof tables)[Table][Name]>;
  };
};

/** A row of a table as queries return it. `NewRow` is the type for inserting one. */
export type Row<Table extends keyof Tables> = Selectable<Tables[Table]>;
export type NewRow<Table extends keyof Tables> = Insertable<Tables[Table]>;

export type User = Row<'users'>;
export type Comment = Row<'comments'>;
