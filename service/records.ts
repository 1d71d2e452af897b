/** What ships with the service. Durations are seconds. */

import type { Notes } from './seed/music/buildPiece';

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
