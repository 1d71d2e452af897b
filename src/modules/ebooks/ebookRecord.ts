/** A songbook in a list. All records in this file have the service's field names. */
export interface Ebook {
  id: number;
  name: string;
  image_cover_url: string;
  genres: string[];
  topics: string[];
  instruments: string[];
}

export interface EbookDetails extends Ebook {
  artist_or_composer: string;
  web_url: string;
  description: string;
  /** Titles of the pieces in the book. */
  chapters?: string[] | null;
  /** Number of pages. */
  length?: number;
  /** In seconds, like all dates in this file. */
  release_date?: number;
  publisher?: { name?: string } | null;
  isbn10: string;
  /** The latest review. */
  comment?: EbookReview | null;
  rating: EbookRating;
  is_favorite: boolean;
  similarEbooks: Ebook[];
}

export interface EbookRating {
  rating_calculated: number;
  max_rating: number;
  rating_count: number;
  /** How many users gave each number of stars. */
  ratings: Record<number, number | undefined>;
  user_rating?: number;
}

export interface EbookReview {
  id: number;
  body: string;
  date_created: number;
  user: { id?: number; first_name?: string; last_name?: string; name?: string; avatar_url?: string };
  likes_count: number;
  is_liked: boolean;
}

/** A row of songbooks in the feed, such as "Popular". */
export interface EbookSection {
  uri: string;
  title: string;
  data: Ebook[];
}

export const digitalEbookGenresInstruments = ({ genres, topics }: Ebook) => [
  ...genres.slice(0, 1),
  ...topics.slice(0, 1),
];

export function commentUserFullName({ user }: Pick<EbookReview, 'user'>) {
  if (user.last_name) return `${user.first_name ?? ''} ${user.last_name}`;
  return user.first_name || user.name || '';
}
