/** What the service remembers. Times are Unix seconds, durations seconds. */

import type { Notes } from './seed/music/scoreNotes';

export type Provider = 'google' | 'apple' | 'facebook';

export type User = {
  id: number;
  /** Unlike the id it is never the same in two stores, so tokens name it. */
  trackingId: string;
  name: string;
  firstName: string;
  lastName: string;
  email: string;
  /** Absent: this account has no password and can't sign in with one. */
  password?: string;
  /** The user's ids at sign-in providers. */
  accounts: Partial<Record<Provider, string>>;
  hasPictures: boolean;
  dateCreated: number;
  /** Users followed, with the time of the follow. */
  follows: Map<number, number>;
  hubs: Set<number>;
  /** Scores looked at, with the latest time. */
  views: Map<number, Readonly<{ date: number; timeSpent: number }>>;
  favouriteCourses: Set<number>;
  /** How far the user came in each lesson, with the time of the latest report. */
  lessons: Map<number, Readonly<{ isDone: boolean; position: number; date: number }>>;
  favouriteSongbooks: Set<number>;
  pushTokens: Set<string>;
  /** JSON, as it was sent. */
  consent?: string;
};

/** A user of whom nothing else is known yet. */
export const createUser = (known: Pick<User, 'id' | 'trackingId' | 'name' | 'dateCreated'> & Partial<User>): User => ({
  firstName: '',
  lastName: '',
  email: '',
  accounts: {},
  hasPictures: false,
  follows: new Map(),
  hubs: new Set(),
  views: new Map(),
  favouriteCourses: new Set(),
  lessons: new Map(),
  favouriteSongbooks: new Set(),
  pushTokens: new Set(),
  ...known,
});

/** Guests are known by the ids of their clients. */
export type Visitor = `user/${number}` | `client/${string}`;
export const userVisitor = (id: number): Visitor => `user/${id}`;

export type License =
  | 'publicdomain'
  | 'all-rights-reserved'
  | 'cc-zero'
  | 'cc-by'
  | 'cc-by-sa'
  | 'cc-by-nd'
  | 'cc-by-nc'
  | 'cc-by-nc-sa'
  | 'cc-by-nc-nd';

/** A score as the seed describes it. What depends on its notes stands in `music`. */
export type SeedScore = {
  id: number;
  title: string;
  description: string;
  /** User id. */
  author: number;
  license: License;
  recording: 'original' | 'arrangement' | 'public-domain';
  /** 1 to 3; 0 = not rated. */
  complexity: 0 | 1 | 2 | 3;
  genres: readonly string[];
  ensemble: string;
  notes: Notes;
  music: {
    /** An instrument name for each part; an unnamed part has "". */
    parts: string[];
    /** As readers see it: "G major, E minor". */
    key?: string;
    measures: number;
    pages: number;
    duration: number;
  };
  artist?: number;
  composition?: number;
  publisher?: { id: number; title: string };
  /** Days since the upload. */
  age: number;
  views: number;
  /** What people gave it before the service started. */
  stars: { count: number; average: number };
  favourites: number;
  isPrivate?: boolean;
  isPdf?: boolean;
  isOrigin?: boolean;
  isPurchased?: boolean;
  isBlocked?: boolean;
  hasCustomMedia?: boolean;
  /** An entry that clients must drop. */
  lacksThumbnail?: boolean;
};

export type Score = SeedScore & {
  dateCreated: number;
  dateUpdated: number;
  /** Stars by user. */
  ratings: Map<number, number>;
  /** Users who keep it, with the time of adding. */
  keptBy: Map<number, number>;
};

export type Comment = {
  id: number;
  score: number;
  author: number;
  body: string;
  dateCreated: number;
  /** The place in the tree: [5] is a root, [5, 1] its first reply, [5, 1, 1] a reply to that. */
  place: number[];
  likes: Set<number>;
};

export type ScoreSet = {
  id: number;
  owner: number;
  title: string;
  description: string;
  isPrivate: boolean;
  scores: number[];
};

export type Hub = {
  id: number;
  title: string;
  alias: string;
  icon: string;
  visible: boolean;
  followers: number;
  scores: number[];
  /** The scores come in their own order, not by views. */
  isMixed?: boolean;
};

export type Artist = { id: number; name: string; bio: string; websites: string[] };
export type Composition = Artist & { artist: number };

export type FeedEntry = {
  verb: 20 | 21 | 22 | 26 | 30 | 31;
  date: number;
  from: number;
  to: number;
  score?: number;
  comment?: number;
  /** Broken entries that clients must bear. */
  flaw?: 'no score' | 'score without id' | 'no data';
};

export type Material = {
  id: number;
  name: string;
  /** The score whose pages it holds; a video has none. */
  score?: number;
};

export type Lesson = {
  id: number;
  name: string;
  duration: number;
  /** What is taught; what else there is to take home stands in `files`. */
  main: Material;
  files: Material[];
};

export type Course = {
  id: number;
  name: string;
  /** Both by the ids in seed/courseChoices.ts. */
  instrument: number;
  level: number;
  topics: string[];
  description: string;
  /** What one will learn. */
  aims: string[];
  units: { id: number; name: string; lessons: Lesson[] }[];
  age: number;
  views: number;
  /** Stars by user. */
  ratings: Map<number, number>;
};

export type CourseComment = {
  id: number;
  course: number;
  author: number;
  body: string;
  dateCreated: number;
  /** The comment answered; 0 = none. */
  parent: number;
};

export type Songbook = {
  id: number;
  name: string;
  composer: string;
  description: string;
  genre: string;
  topics: string[];
  instruments: string[];
  scores: number[];
  pages: number;
  age: number;
  views: number;
  publisher: string;
  isbn: string;
  /** Nothing is known of it but its name. */
  isBare: boolean;
  /** How many people gave it 1 to 5 stars before the service started. */
  stars: number[];
  /** Stars by user. */
  ratings: Map<number, number>;
};

export type Review = {
  id: number;
  songbook: number;
  author: number;
  body: string;
  dateCreated: number;
  likes: Set<number>;
};

export type QuizAnswer = { id: number; title: string; value?: string; children?: QuizAnswer[] };

export type QuizPage = {
  id: number;
  type: 'question' | 'social';
  /** The question's name in analytics. */
  external_id: string;
  title: string;
  content?: string;
  settings: object;
  answers: QuizAnswer[];
};

export type Quiz = { id: number; external_id: number; pages: QuizPage[] };
