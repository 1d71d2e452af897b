import { deviceConstants } from '@/core';
import { translate } from '@/locale';
import { type ApiUser, processUserInfo } from './userInfo';

/** A score, as returned by the service. Even required fields may be missing: check it with `isScoreSourceItemValid`. */
export interface ApiScore {
  id: number;
  revision_id?: number;
  id_analytics?: string;
  title: string;
  description?: string | null;
  truncated_description?: string | null;
  license?: string;
  is_private?: number;
  keysig?: string | null;
  duration?: string;
  measures?: number;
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
  has_custom_video?: number;
  has_custom_audio?: number;
  is_purchased?: boolean;
  mobile_app_web?: boolean;
  complexity?: number;
  is_favorite?: boolean;
  is_pdf?: boolean;
  score_comment?: { body: string; user?: { image?: string | null } } | null;
}

function createSubtitle({ parts: partCount, comments_count: commentCount, user }: ApiScore) {
  if (!partCount && !commentCount) return user?.name;
  const partsText =
    partCount === 1 ? `1 ${translate('filter_screen.part')}` : `${partCount} ${translate('filter_screen.parts')}`;
  const commentsText = commentCount === 1 ? `1 ${translate('screen_comments.comment')}` : 'Score comments';
  return [user?.name, partsText, ...(commentCount ? [commentsText] : [])].join(' • ');
}

/** Returns the thumbnail's URL without height and query: "preview_300x420?v=2" becomes "preview_300". */
const getPreviewUrl = ({ thumbnails }: ApiScore) =>
  thumbnails?.[deviceConstants.isTablet ? 'large' : 'small']?.replace(/\?.*$/s, '').replace(/x\d{3,}$/, '') ?? null;

const readScore = (source: ApiScore) => {
  const profile = processUserInfo(source.user);
  return {
    isOffline: false,
    isDownloadable: true,
    profile: profile ?? undefined,
    id: source.id,
    revision: source.revision_id,
    idAnalytics: source.id_analytics,
    title: source.title,
    description: source.description || source.truncated_description || '',
    license: source.license,
    /** 0 means public. */
    privacy: source.is_private,
    keysig: source.keysig,
    duration: source.duration,
    measures: source.measures,
    partsCount: source.parts,
    shareUrl: source.url,
    /** Times are in seconds. */
    dateCreated: source.date_created,
    dateUpdated: source.date_updated,
    addedAt: source.date_created,
    lastTouchedAt: source.addedToFavoritesAt || source.date_updated,
    authorId: source.user?.id,
    authorName: source.user?.name ?? profile?.firstName,
    authorImage: source.user?.image ?? profile?.avatarUrl,
    rating: source.rating?.rating,
    ratingCount: source.rating?.count,
    userRating: source.rating?.user_rating,
    subtitle: createSubtitle(source),
    previewImageUrl: getPreviewUrl(source),
    largePreviewUrl: source.thumbnails?.large,
    commentsCount: source.comments_count,
    favoriteCount: source.favorite_count,
    pagesCount: source.pages_count,
    hits: source.hits,
    instruments: Array.isArray(source.instruments) ? source.instruments : [],
    instrumentations: Array.isArray(source.instrumentations)
      ? source.instrumentations.filter((entry) => entry?.is_active).map(({ name }) => name)
      : [],
    genres: source.genres,
    artistId: source.artist_id,
    artistName: source.artist_name,
    songId: source.song_id,
    songName: source.song_name,
    publisher: source.publisher ? { publisherId: source.publisher_id, publisherTitle: source.publisher_title } : null,
    isOfficial: source.is_official,
    score_blocked_by_country: source.score_blocked_by_country,
    isOrigin: source.is_origin,
    hasCustomVideo: source.has_custom_video === 1,
    hasCustomAudio: source.has_custom_audio === 1,
    isPurchased: source.is_purchased,
    mobile_app_web: source.mobile_app_web,
    complexity: source.complexity,
    isFavorite: source.is_favorite,
    isPdf: Boolean(source.is_pdf),
    scoreComment: source.score_comment
      ? { body: source.score_comment.body, user: { image: source.score_comment.user?.image } }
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
export const VLScore = class {
  constructor(source: ApiScore) {
    Object.assign(this, readScore(source));
  }
} as new (source: ApiScore) => VLScore;

const isNumber = (value: unknown) => typeof value === 'number' && Boolean(value);
const isText = (value: unknown) => typeof value === 'string' && value !== '';

/** Returns false for an incomplete score, such as one without a thumbnail, rating or author. Lists leave it out. */
export function isScoreSourceItemValid(item: unknown): item is ApiScore {
  if (typeof item !== 'object' || item === null || Array.isArray(item)) return false;
  const { id, title, parts, url, date_updated, user, rating, thumbnails }: Partial<ApiScore> = item;
  return (
    [id, parts, date_updated].every(isNumber) &&
    [title, url].every(isText) &&
    Boolean(user?.id && user.name && rating && thumbnails?.small)
  );
}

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

export const processFavoritesSourceData = (entries: unknown) =>
  readEntries(entries, ({ date_created }) => ({ addedToFavoritesAt: date_created }));

/** Sets `dateUpdated` of each score to the time of its last view. */
export const processRecentlySourceData = (entries: unknown) =>
  readEntries(entries, ({ date_updated }) => ({ date_updated }));

export const isUserScoresSourceDataValid = (list: unknown): list is unknown[] => Array.isArray(list);
export const processUserScoresSourceData = (list: unknown) =>
  isUserScoresSourceDataValid(list) ? list.filter(isScoreSourceItemValid).map((item) => new VLScore(item)) : [];

export const isHubScoresSourceDataValid = (reply: unknown): reply is { items: unknown[] } =>
  Array.isArray((reply as { items?: unknown } | null | undefined)?.items);
export const processHubScoresSourceData = (reply: unknown) =>
  isHubScoresSourceDataValid(reply) ? processUserScoresSourceData(reply.items) : [];
