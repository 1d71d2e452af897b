/** Types of the data that ships with the service. Durations are in seconds. */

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

/** A score of the seed data. `music` contains the facts about its notes. */
export type SeedScore = {
  id: number;
  title: string;
  description: string;
  /** User id. */
  author: number;
  license: License;
  recording: 'original' | 'arrangement' | 'public-domain';
  /** 1 (beginner) to 3 (advanced), or 0 if not rated. */
  complexity: 0 | 1 | 2 | 3;
  genres: readonly string[];
  ensemble: string;
  music: {
    /** The instrument of each part, named as in seed/choices.ts, or "" for an unnamed part. */
    parts: string[];
    /** As shown to users: "G major, E minor". */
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
  /** Ratings that the score already has in a new database. */
  stars: { count: number; average: number };
  favourites: number;
  isPrivate?: boolean;
  isPdf?: boolean;
  isOrigin?: boolean;
  isPurchased?: boolean;
  isBlocked?: boolean;
  hasCustomMedia?: boolean;
  /** Whether the small thumbnail is missing. Clients must drop such a score. */
  lacksThumbnail?: boolean;
};

export type Hub = {
  id: number;
  title: string;
  alias: string;
  icon: string;
  visible: boolean;
  followers: number;
  scores: number[];
  /** Whether to keep the order of `scores` instead of sorting them by views. */
  keepsOrder?: boolean;
};

export type Artist = { id: number; name: string; bio: string; websites: string[] };
export type Composition = Artist & {
  artist: number;
  /** Catalog numbers and titles in other languages, by which people search. */
  otherNames: string;
};

export type Material = {
  id: number;
  name: string;
  /** Id of the score that the PDF contains. Videos have none. */
  score?: number;
};

export type Lesson = {
  id: number;
  name: string;
  duration: number;
  /** The lesson itself: a video or a PDF. */
  mainMaterial: Material;
  /** Additional files to download. */
  files: Material[];
};

export type Course = {
  id: number;
  name: string;
  /** `instrument` and `level` are ids from seed/courseChoices.ts. */
  instrument: number;
  level: number;
  topics: string[];
  description: string;
  /** What students will learn. */
  aims: string[];
  units: { id: number; name: string; lessons: Lesson[] }[];
  age: number;
  views: number;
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
  /** Whether details such as the publisher and the number of pages are missing. */
  lacksDetails: boolean;
  /** Number of ratings with 1, 2, 3, 4 and 5 stars, without those in the database. */
  ratingCounts: number[];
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
