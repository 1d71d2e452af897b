/*
 * Converts raw feed entries from the API into the app's `FeedEntry` objects. `convertEntry` takes
 * the item of an entry, builds a score from it if the verb allows one, and copies some of the
 * item's user, text and score fields to the top level. The filter on verbs runs after the
 * conversion, so it compares verbs that are already numbers.
 */
import { ActivityVerb, type FeedEntry } from '@/legacy/activity';
import { type ApiScore, VLScore } from '@/records/VLScore';

/** A comment, a follower or a score, depending on the entry's verb. */
interface ApiFeedItem {
  id?: number;
  user?: { id: number; name?: string | null; url?: string; image?: string | null };
  score?: ApiScore;
  score_id?: number;
  body?: string;
  date_created?: number;
  likes_count?: number;
}

export interface ApiFeedEntry {
  verb: number;
  date: number;
  count: number;
  user_id: number;
  target_user_id: number;
  data?: ApiFeedItem[] | null;
}

/**
 * Keeps a missing value missing: `Number(null)` would turn it into 0.
 */
const toNumber = (value: unknown) => (value == null ? undefined : Number(value));

function convertScore(item: ApiFeedItem, verb: number) {
  if (verb === ActivityVerb.NEW_FOLLOWER) return undefined;
  // For SCORE_ADDED, the item itself is the score. For other verbs the score is nested in the
  // item, and without it the result is undefined.
  const apiScore = verb === ActivityVerb.SCORE_ADDED ? (item as ApiScore) : item.score;
  return apiScore && new VLScore(apiScore);
}

const convertItem = ({ user, ...item }: ApiFeedItem, score?: VLScore): FeedEntry['data'] => ({
  id: toNumber(item.id),
  user: user ? { id: Number(user.id), name: user.name?.trim(), url: user.url, avatarUrl: user.image ?? undefined } : {},
  score: score ?? {},
  scoreId: toNumber(item.score_id),
  body: item.body ?? '',
  dateCreatedAt: toNumber(item.date_created),
  likesCount: toNumber(item.likes_count),
});

function convertEntry(entry: ApiFeedEntry): FeedEntry {
  const verb = Number(entry.verb);
  // Null, missing or empty `data` gives no item. The entry is still converted, with empty strings
  // for the name and body.
  const item = entry.data?.[0];
  const score = item && convertScore(item, verb);
  const data = item ? convertItem(item, score) : {};
  return {
    verb,
    date: Number(entry.date),
    count: Number(entry.count),
    userId: Number(entry.user_id),
    targetUserId: Number(entry.target_user_id),
    data,
    firstUserId: data.user?.id,
    firstUserName: data.user?.name ?? '',
    firstUserAvatarUrl: data.user?.avatarUrl,
    firstBody: data.body ?? '',
    scoreTitle: score?.title,
    scoreAuthorId: score?.authorId,
    scoreAuthorName: score?.authorName ?? undefined,
  };
}

const knownVerbs: number[] = Object.values(ActivityVerb);

/** Converts feed entries, keeping only the first item of each. Skips unknown verbs, for which the app has no text. */
export const processFeedData = (entries?: ApiFeedEntry[] | null) =>
  (entries ?? []).map(convertEntry).filter(({ verb }) => knownVerbs.includes(verb));
