/*
 * Turns the service's score objects into flat `VLScore` records for lists and screens. `readScore`
 * does the whole conversion, and both the `VLScore` type and its constructor are derived from it,
 * so a field added there appears in both. The list functions at the end take unchecked replies and
 * pass each item through `isScoreSourceItemValid` before they construct a record, which drops
 * incomplete scores silently. Favorites and recently viewed scores are wrapped in entries whose
 * own dates are merged into the score first. Those two return null for a reply that isn't an
 * array, whereas the user and hub lists return an empty array.
 */
import { deviceConstants } from '@/core';
import { translate } from '@/locale';
import { type ApiUser, processUserInfo } from './userInfo';

/** A score, as returned by the service. Even required fields may be missing: check it with `isScoreSourceItemValid`. */
export interface ApiScore {
  id: number;
  revision_id?: number;
  id_analytics?: string;
  title: string;
  /**
   * An empty text counts as missing, just like null: `readScore` then takes
   * `truncated_description`, and finally an empty string.
   */
  description?: string | null;
  truncated_description?: string | null;
  license?: string;
  is_private?: number;
  keysig?: string | null;
  duration?: string;
  measures?: number;
  /**
   * Must be above 0 for a score to appear in a list, because `isNumber` rejects 0.
   */
  parts: number;
  url: string;
  date_created?: number;
  date_updated: number;
  /** Only set in the list of favorites. */
  addedToFavoritesAt?: number;
  user?: ApiUser;
  rating?: { rating?: number; count?: number; user_rating?: number | null };
  thumbnails?: { small?: string; large?: string } | null;
  comments_count?: number;
  favorite_count?: number;
  pages_count?: number;
  hits?: number;
  instruments?: { name: string }[];
  /**
   * Only names of entries with a truthy `is_active` reach the record, so an entry without the flag
   * is dropped.
   */
  instrumentations?: { name: string; is_active?: number | boolean }[];
  genres?: { name: string }[];
  artist_id?: number | null;
  artist_name?: string | null;
  song_id?: number | null;
  song_name?: string | null;
  publisher?: unknown;
  publisher_id?: number;
  publisher_title?: string;
  is_official?: boolean;
  score_blocked_by_country?: boolean;
  is_origin?: boolean;
  /**
   * Compared with `=== 1`, so a missing value or any other number becomes false in the record.
   */
  has_custom_video?: number;
  has_custom_audio?: number;
  is_purchased?: boolean;
  mobile_app_web?: boolean;
  complexity?: number;
  is_favorite?: boolean;
  is_pdf?: boolean;
  score_comment?: { body: string; user?: { image?: string | null } } | null;
}

/**
 * Joins author, parts and comments with bullets: for the author "Ann", 3 parts and 1 comment, the
 * result is "Ann • 3 … • 1 …", with the translated words in the gaps.
 */
function createSubtitle({ parts: partCount, comments_count: commentCount, user }: ApiScore) {
  // Without parts and comments, the name stands alone, and the result is undefined if there is no
  // name either.
  if (!partCount && !commentCount) return user?.name;
  const partsText =
    partCount === 1 ? `1 ${translate('filter_screen.part')}` : `${partCount} ${translate('filter_screen.parts')}`;
  const commentsText = commentCount === 1 ? `1 ${translate('screen_comments.comment')}` : 'Score comments';
  // The comments are spread in conditionally, so that a count of 0 or a missing count leaves no
  // bullet at the end.
  return [user?.name, partsText, ...(commentCount ? [commentsText] : [])].join(' • ');
}

/** Returns the thumbnail's URL without height and query: "preview_300x420?v=2" becomes "preview_300". */
const getPreviewUrl = ({ thumbnails }: ApiScore) =>
  thumbnails?.[deviceConstants.isTablet ? 'large' : 'small']?.replace(/\?.*$/s, '').replace(/x\d{3,}$/, '') ?? null;

/**
 * Doesn't validate its input, so nested objects are read with `?.` and a missing one gives
 * undefined instead of an exception. `lastTouchedAt` uses `||`, which makes a favorite date of 0
 * fall back to `date_updated` as well.
 */
const readScore = (score: ApiScore) => {
  // Computed once because it serves twice: as the record's `profile`, and as the fallback for the
  // author's name and image when `user` has null or undefined there.
  const profile = processUserInfo(score.user);
  return {
    isOffline: false,
    isDownloadable: true,
    profile: profile ?? undefined,
    id: score.id,
    revision: score.revision_id,
    idAnalytics: score.id_analytics,
    title: score.title,
    description: score.description || score.truncated_description || '',
    license: score.license,
    /** 0 means public. */
    privacy: score.is_private,
    keysig: score.keysig,
    duration: score.duration,
    measures: score.measures,
    partsCount: score.parts,
    shareUrl: score.url,
    /** Times are in seconds. */
    dateCreated: score.date_created,
    dateUpdated: score.date_updated,
    addedAt: score.date_created,
    lastTouchedAt: score.addedToFavoritesAt || score.date_updated,
    authorId: score.user?.id,
    authorName: score.user?.name ?? profile?.firstName,
    authorImage: score.user?.image ?? profile?.avatarUrl,
    rating: score.rating?.rating,
    ratingCount: score.rating?.count,
    userRating: score.rating?.user_rating,
    subtitle: createSubtitle(score),
    previewImageUrl: getPreviewUrl(score),
    largePreviewUrl: score.thumbnails?.large,
    commentsCount: score.comments_count,
    favoriteCount: score.favorite_count,
    pagesCount: score.pages_count,
    hits: score.hits,
    instruments: Array.isArray(score.instruments) ? score.instruments : [],
    instrumentations: Array.isArray(score.instrumentations)
      ? score.instrumentations.filter((entry) => entry?.is_active).map(({ name }) => name)
      : [],
    genres: score.genres,
    artistId: score.artist_id,
    artistName: score.artist_name,
    songId: score.song_id,
    songName: score.song_name,
    publisher: score.publisher ? { publisherId: score.publisher_id, publisherTitle: score.publisher_title } : null,
    isOfficial: score.is_official,
    score_blocked_by_country: score.score_blocked_by_country,
    isOrigin: score.is_origin,
    hasCustomVideo: score.has_custom_video === 1,
    hasCustomAudio: score.has_custom_audio === 1,
    isPurchased: score.is_purchased,
    mobile_app_web: score.mobile_app_web,
    complexity: score.complexity,
    isFavorite: score.is_favorite,
    isPdf: Boolean(score.is_pdf),
    scoreComment: score.score_comment
      ? { body: score.score_comment.body, user: { image: score.score_comment.user?.image } }
      : undefined,
  };
};

/** Fields that only some copies of a record have. */
interface ScoreExtras {
  authorIsMember?: boolean;
  /** Comment that the user has sent with their rating. */
  userComment?: string;
}

/** Record of a score. It only has plain fields, so lists and screens can copy it with `{ ...score }`. */
export type VLScore = ReturnType<typeof readScore> & ScoreExtras;
/**
 * Shares its name with the type above, so `VLScore` works both as a type and with `new`. The cast
 * is needed because TypeScript can't see fields that `Object.assign` adds.
 */
export const VLScore = class {
  constructor(score: ApiScore) {
    // Creates own enumerable properties, which are exactly what a `{ ...score }` copy takes over.
    Object.assign(this, readScore(score));
  }
} as new (score: ApiScore) => VLScore;

/**
 * Rejects 0 and NaN along with other types, so an id sent as "12" makes a score invalid.
 */
const isNumber = (value: unknown) => typeof value === 'number' && Boolean(value);
const isText = (value: unknown) => typeof value === 'string' && value !== '';

/** Returns false for an incomplete score, such as one without a thumbnail, rating or author. Lists leave it out. */
export function isScoreSourceItemValid(item: unknown): item is ApiScore {
  // Arrays need their own check, since `typeof` reports "object" for them too.
  if (typeof item !== 'object' || item === null || Array.isArray(item)) return false;
  // Safe to destructure after the check above: absent fields are undefined and then fail the tests
  // below. For `rating`, any object is enough, even an empty one.
  const { id, title, parts, url, date_updated, user, rating, thumbnails }: Partial<ApiScore> = item;
  return (
    [id, parts, date_updated].every(isNumber) &&
    [title, url].every(isText) &&
    Boolean(user?.id && user.name && rating && thumbnails?.small)
  );
}

/**
 * `score` is unknown so that it can't be used before `isScoreSourceItemValid` has narrowed it. The
 * dates belong to the entry, not to the score, and override score fields of the same name only if
 * the callback returns them under that name.
 */
interface ListEntry {
  score: unknown;
  date_created?: number;
  date_updated?: number;
}

/** Converts the score in each entry, and adds fields of the entry to it. Returns null if `entries` isn't an array. */
const readEntries = (entries: unknown, getEntryFields: (entry: ListEntry) => Partial<ApiScore>) =>
  Array.isArray(entries)
    ? (entries as (ListEntry | null)[]).flatMap((entry) =>
        isScoreSourceItemValid(entry?.score) ? new VLScore({ ...entry.score, ...getEntryFields(entry) }) : [],
      )
    : null;

/**
 * Stores the entry's date under a separate name, which leaves the score's own `date_created`
 * intact. With an entry date of 500 and a `date_updated` of 300, `lastTouchedAt` is 500 and
 * `dateUpdated` stays 300.
 */
export const processFavoritesSourceData = (entries: unknown) =>
  readEntries(entries, ({ date_created }) => ({ addedToFavoritesAt: date_created }));

/** Sets `dateUpdated` of each score to the time of its last view. */
export const processRecentlySourceData = (entries: unknown) =>
  readEntries(entries, ({ date_updated }) => ({ date_updated }));

/**
 * Checks the container only. An empty array is valid, and bad items are left to the filter in
 * `processUserScoresSourceData`.
 */
export const isUserScoresSourceDataValid = (list: unknown): list is unknown[] => Array.isArray(list);
/**
 * An empty result can mean an invalid reply, an empty list or only incomplete scores. Callers that
 * must tell an invalid reply apart need the check above.
 */
export const processUserScoresSourceData = (list: unknown) =>
  isUserScoresSourceDataValid(list) ? list.filter(isScoreSourceItemValid).map((item) => new VLScore(item)) : [];

/**
 * Accepts null and undefined as input, for which it returns false.
 */
export const isHubScoresSourceDataValid = (reply: unknown): reply is { items: unknown[] } =>
  Array.isArray((reply as { items?: unknown } | null | undefined)?.items);
export const processHubScoresSourceData = (reply: unknown) =>
  isHubScoresSourceDataValid(reply) ? processUserScoresSourceData(reply.items) : [];
