/** What people have made and done, table by table. SQLite reads the definitions, and the types of all queries follow from them. */

import type { Generated, Insertable, Selectable } from 'kysely';

const text = 'TEXT NOT NULL';
const whole = 'INTEGER NOT NULL';
/** 0 or 1. */
const flag = 'INTEGER NOT NULL DEFAULT 0';
/** Kept by triggers, below. */
const count = 'INTEGER NOT NULL DEFAULT 0';
/** Unix seconds. */
const date = 'INTEGER NOT NULL';
/** As a client sends it. */
const number = 'REAL NOT NULL';
/** The order in which the rows came. */
const order = 'INTEGER PRIMARY KEY AUTOINCREMENT';

/** What belongs to something goes with it. */
const user = 'INTEGER NOT NULL REFERENCES users ON DELETE CASCADE';
const visitor = 'TEXT NOT NULL REFERENCES visitors (name) ON DELETE CASCADE';
const score = 'INTEGER NOT NULL REFERENCES scores ON DELETE CASCADE';
const comment = 'INTEGER NOT NULL REFERENCES comments ON DELETE CASCADE';

export const tables = {
  users: {
    id: 'INTEGER PRIMARY KEY',
    /** Unlike the id it is never the same in two databases, so tokens name it. */
    trackingId: 'TEXT NOT NULL UNIQUE',
    name: text,
    email: text,
    /** Both as they are compared. */
    nameKey: text,
    emailKey: text,
    firstName: text,
    lastName: text,
    /** None: this account can't sign in with one. */
    password: 'TEXT',
    hasPictures: flag,
    dateCreated: date,
    /** JSON, as it was sent. */
    consent: 'TEXT',
    followers: count,
    following: count,
    songbooks: count,
  },
  /** A user's ids at sign-in providers. */
  providerAccounts: { provider: text, id: text, user },
  pushTokens: { id: order, user, token: text },
  /** Refresh tokens that were used, until they would have expired. */
  spentTokens: { id: 'TEXT PRIMARY KEY', expiry: date },
  /** Pairs of tokens that a renewal gave and nobody has used yet, until the token that it took would have expired. */
  unusedPairs: { id: 'TEXT PRIMARY KEY', date },
  /** What came of changes that may be sent again, by the hashes of their keys: what they were answered, or the id of what they made. */
  answers: { n: order, id: 'TEXT NOT NULL UNIQUE', date, answer: 'TEXT', made: 'INTEGER' },

  /** Whoever has left something without an account too. Guests are known by the ids of their clients. */
  visitors: { id: order, name: 'TEXT NOT NULL UNIQUE', user: 'INTEGER REFERENCES users ON DELETE CASCADE' },
  /** The ids of the answers chosen, as a JSON list. */
  quizAnswers: { visitor, quiz: whole, answers: text },
  openedSongbooks: { id: order, visitor, songbook: whole },
  /** Variations of experiments that a client chose itself. */
  variations: { visitor, experiment: whole, variation: whole },

  /** What the catalogue says of them stands in catalogue.ts. */
  scores: {
    id: 'INTEGER PRIMARY KEY',
    author: user,
    dateCreated: date,
    dateUpdated: date,
    views: whole,
    favourites: whole,
    comments: count,
    /** How many people gave it stars, and how many stars those are. */
    ratings: whole,
    ratingSum: number,
  },
  /** They ship with the service and would come back. */
  removedScores: { id: 'INTEGER PRIMARY KEY' },
  scoreViews: { id: order, user, score, date: number, timeSpent: number },
  scoreRatings: { user, score, stars: whole },
  favourites: {
    user,
    score,
    date,
    /** The last id that was given before: of all comments since then the user hears. */
    since: whole,
  },
  comments: {
    id: 'INTEGER PRIMARY KEY',
    score,
    author: user,
    body: text,
    dateCreated: date,
    /** "5" is a thread, "5.1" its first answer, "5.1.1" an answer to that. */
    place: text,
    thread: `${whole} GENERATED ALWAYS AS (CAST(place AS INTEGER)) STORED`,
    isAnswer: `${whole} GENERATED ALWAYS AS (instr(place, '.') > 0) STORED`,
    likes: count,
  },
  commentLikes: { comment, user },

  sets: { id: 'INTEGER PRIMARY KEY', owner: user, title: text, description: text, isPrivate: flag },
  setScores: { id: order, setId: 'INTEGER NOT NULL REFERENCES sets ON DELETE CASCADE', score },

  hubSubscriptions: { id: order, user, hub: whole },
  follows: { follower: user, followed: user, date },
  /** What somebody hears of what others did. What is said about favourites isn't in here: it is looked up. */
  feed: {
    id: order,
    user,
    verb: whole,
    date,
    /** Who did it. */
    actor: user,
    score: 'INTEGER REFERENCES scores ON DELETE SET NULL',
    comment: 'INTEGER REFERENCES comments ON DELETE CASCADE',
    /** Broken entries that clients must bear. */
    flaw: 'TEXT',
  },

  favouriteCourses: { id: order, user, course: whole },
  courseRatings: { user, course: whole, stars: whole },
  /** The date is that of the latest report. */
  lessonProgress: { user, lesson: whole, isDone: flag, position: number, date },
  courseComments: {
    id: 'INTEGER PRIMARY KEY',
    course: whole,
    author: user,
    body: text,
    dateCreated: date,
    /** The comment answered. Threads are one level deep. */
    parent: 'INTEGER REFERENCES courseComments ON DELETE CASCADE',
  },

  /** How often each was opened here. */
  songbookViews: { songbook: 'INTEGER PRIMARY KEY', views: whole },
  favouriteSongbooks: { id: order, user, songbook: whole },
  songbookRatings: { user, songbook: whole, stars: whole },
  reviews: { id: 'INTEGER PRIMARY KEY', songbook: whole, author: user, body: text, dateCreated: date, likes: count },
  reviewLikes: { review: 'INTEGER NOT NULL REFERENCES reviews ON DELETE CASCADE', user },

  /** Keys that only this service knows. */
  secrets: { name: 'TEXT PRIMARY KEY', value: text },
  /** One row: the last id that was given to anything. */
  lastId: { id: whole },
} as const;

const unique = `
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

/** What is asked for often, beside the references, which all have an index. */
const indexed = `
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
 * A column that follows the rows which belong to its own: to add them up anew would take longer the more there are. It
 * doesn't see what a REPLACE puts out: such rows are changed by an `onConflict`.
 */
const counting = (column: string, of: string, owner: string, amount?: string) => {
  const [table, name] = column.split('.');
  const change = (event: string, by: string, row: string) => `
    CREATE TRIGGER "${column} ${event}" AFTER ${event} ON ${of} BEGIN
      UPDATE ${table} SET ${name} = ${name} ${by} WHERE id = ${row}.${owner};
    END;`;
  return (
    change('INSERT', `+ ${amount ? `new.${amount}` : 1}`, 'new') +
    change('DELETE', `- ${amount ? `old.${amount}` : 1}`, 'old') +
    (amount ? change('UPDATE', `+ new.${amount} - old.${amount}`, 'new') : '')
  );
};

const triggers = [
  counting('users.followers', 'follows', 'followed'),
  counting('users.following', 'follows', 'follower'),
  counting('users.songbooks', 'favouriteSongbooks', 'user'),
  counting('scores.favourites', 'favourites', 'score'),
  counting('scores.comments', 'comments', 'score'),
  counting('scores.ratings', 'scoreRatings', 'score'),
  counting('scores.ratingSum', 'scoreRatings', 'score', 'stars'),
  counting('comments.likes', 'commentLikes', 'comment'),
  counting('reviews.likes', 'reviewLikes', 'review'),
  // Its place finds what is below a comment: SQLite's own cascades end at a depth of a thousand.
  `CREATE TRIGGER answers AFTER DELETE ON comments BEGIN
    DELETE FROM comments
    WHERE score = old.score AND thread = old.thread AND place > old.place || '.' AND place < old.place || '/';
  END;`,
];

const lines = (list: string) => list.trim().split(/\n\s*/);

/** The whole schema in SQL. */
export const schema = [
  ...Object.entries(tables).map(([name, columns]) => {
    const definitions = Object.entries(columns).map(([column, definition]) => `"${column}" ${definition}`);
    return `CREATE TABLE ${name} (${definitions.join(', ')}) STRICT;`;
  }),
  ...lines(unique).map((columns) => `CREATE UNIQUE INDEX "${columns}" ON ${columns};`),
  ...lines(indexed).map((columns) => `CREATE INDEX "${columns}" ON ${columns};`),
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

/** A row as it is read, and as it is put in. */
export type Row<Table extends keyof Tables> = Selectable<Tables[Table]>;
export type NewRow<Table extends keyof Tables> = Insertable<Tables[Table]>;

export type User = Row<'users'>;
export type Comment = Row<'comments'>;
