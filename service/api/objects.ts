/*
 * Turns database rows and catalogue entries into the objects that replies contain. A score has two
 * sources: `getVisibleScores` merges each row of `scores` with the catalogue entry of the same id,
 * and `findScore` and `toScoreReply` build on the result. The `viewer` is passed through nearly
 * every function because it decides which private entries are visible, how personal fields such as
 * ratings and follows are filled, and which origin the URLs start with. Score, comment and review
 * replies embed a full user reply, so they throw the "User" error if the author has no row.
 */
import { sql } from 'kysely';
import { catalogueData } from '../catalogueData';
import { toSqlList, db, queryFirstRow, prepareQuery } from '../database/database';
import type { Comment, Row, User } from '../database/schema';
import { notFound } from '../http/errorResponses';
import { type Viewer, getCurrentUserId } from '../http/request';
import type { SeedScore } from '../records';
import { getScoreFileBaseName } from './scoreFileNames';

/** Objects that many replies contain. The `viewer` is the user or guest who has sent the request. */

export function findUser(id: number): User {
  // The error is thrown here, so callers get a row and never have to handle undefined.
  const user = queryFirstRow(db.selectFrom('users').selectAll().where('id', '=', id));
  if (!user) throw notFound('User');
  return user;
}

/**
 * Just the two fields that a picture URL needs, so that a narrow joined row, such as the one from
 * `queryTopComment`, fits as well as a whole user.
 */
type PictureOwner = Pick<User, 'id' | 'hasPictures'>;

/**
 * One flag covers both kinds of picture: a user has an avatar and a cover, or null for both.
 */
const getPictureUrl = ({ id, hasPictures }: PictureOwner, kind: 'avatars' | 'covers', { origin }: Viewer) =>
  hasPictures ? `${origin}/files/${kind}/${id}.svg` : null;

export const getAvatarUrl = (user: PictureOwner, viewer: Viewer) => getPictureUrl(user, 'avatars', viewer);

/** Selects a user's sets, newest first. Only the owner can see private ones. */
export const selectUserSets = (ownerId: number, viewerId: number) =>
  db
    .selectFrom('sets')
    .selectAll()
    .where('owner', '=', ownerId)
    .where((eb) => eb.or([eb('isPrivate', '=', 0), eb('owner', '=', viewerId)]))
    .orderBy('id', 'desc');

/**
 * Gets the user, the follow state and the number of sets in one query. The count reuses
 * `selectUserSets` without its columns and order, so it obeys the same privacy rule as the list
 * itself. With five sets, two of them private, the owner gets 5 and others get 3.
 */
const queryUserForViewer = prepareQuery((viewerId: number, id: number) =>
  db
    .selectFrom('users')
    .selectAll()
    .select((eb) => [
      eb
        .exists(eb.selectFrom('follows').select('date').where('follower', '=', viewerId).where('followed', '=', id))
        .as('isFollowed'),
      selectUserSets(id, viewerId)
        .clearSelect()
        .clearOrderBy()
        .select(({ fn }) => fn.countAll<number>().as('count'))
        .as('sets'),
    ])
    .where('id', '=', id),
);

/**
 * The numbers of followers, followed users and songbooks are stored in the user's row, whereas the
 * set count and `is_following` are worked out for the viewer at each call.
 */
export function toUserReply(id: number, viewer: Viewer) {
  const [user] = queryUserForViewer(getCurrentUserId(viewer), id);
  if (!user) throw notFound('User');
  const avatarUrl = getAvatarUrl(user, viewer);
  return {
    id: user.id,
    name: user.name,
    first_name: user.firstName,
    last_name: user.lastName,
    avatar_url: avatarUrl,
    image: avatarUrl,
    url: `${viewer.origin}/user/${user.id}`,
    cover_url: getPictureUrl(user, 'covers', viewer),
    is_following: Boolean(user.isFollowed),
    followers_count: user.followers,
    following_count: user.following,
    set_count: user.sets!, // a count is never null
    ebook_count: user.songbooks,
    date_created: user.dateCreated,
  };
}

/** A score with its facts from the catalog and its views, ratings and comments from the database. */
export type Score = Readonly<SeedScore> &
  Row<'scores'> & {
    /**
     * Joined from `users` by `selectScores`, since the score's own row has just the author's id.
     */
    authorName: string;
    /** When the viewer added the score to their favorites. */
    dateFavorited: number | null;
    /** The viewer's rating. */
    ownStars: number | null;
  };

/**
 * The viewer's id belongs in the join conditions, not in a `where`: that way, scores without a
 * favorite or rating by this viewer stay in the result, with null in `dateFavorited` or
 * `ownStars`. The inner join drops a score whose author has no row.
 */
const selectScores = (viewerId: number) =>
  db
    .selectFrom('scores')
    .leftJoin('favourites', (join) =>
      join.onRef('favourites.score', '=', 'scores.id').on('favourites.user', '=', viewerId),
    )
    .leftJoin('scoreRatings', (join) =>
      join.onRef('scoreRatings.score', '=', 'scores.id').on('scoreRatings.user', '=', viewerId),
    )
    .innerJoin('users', 'users.id', 'scores.author')
    .selectAll('scores')
    .select(['users.name as authorName', 'favourites.date as dateFavorited', 'scoreRatings.stars as ownStars']);
const queryAllScores = prepareQuery(selectScores);
/**
 * The rows come back in no promised order, so `getVisibleScores` has to restore the order of the
 * ids.
 */
const queryScoresById = prepareQuery((viewerId: number, ids: readonly number[]) =>
  selectScores(viewerId).where('scores.id', 'in', toSqlList(ids)),
);

/** Returns all scores that the viewer can see, or only those in `ids`, in the order of `ids`. Skips deleted scores. */
export function getVisibleScores(viewer: Viewer, ids?: readonly number[]): Score[] {
  const viewerId = getCurrentUserId(viewer);
  // A row without a catalogue entry is skipped, as is a private score of another author. The row
  // is spread last, so where both sources have a field of the same name, the database's value
  // wins.
  const scores = (ids ? queryScoresById(viewerId, ids) : queryAllScores(viewerId)).flatMap((row) => {
    const score = catalogueData.scores.get(row.id);
    return score && (!score.isPrivate || score.author === viewerId) ? [{ ...score, ...row }] : [];
  });
  // This tests for a missing list, not an empty one. An empty array is truthy and gives an empty
  // result instead of all scores.
  if (!ids) return scores;
  // Going through the ids again restores their order. For ids 7, 3 and 9, where 9 is hidden from
  // the viewer, the result is 7, 3. An id that is listed twice appears twice.
  const scoreById = new Map(scores.map((score) => [score.id, score]));
  return ids.flatMap((id) => scoreById.get(id) ?? []);
}

/**
 * A private score of another user gives the same error as an id that doesn't exist, so the reply
 * doesn't reveal that there is such a score.
 */
export function findScore(id: number, viewer: Viewer): Score {
  const [score] = getVisibleScores(viewer, [id]);
  if (!score) throw notFound('Score');
  return score;
}

/**
 * Rounds the average to two decimals: a sum of 13 from 3 ratings gives 4.33. Without ratings, `&&`
 * returns 0 and avoids 0 / 0, whose NaN would also upset the sorting by rating.
 */
export const getScoreRating = ({ ratings, ratingSum }: Score) => ({
  rating: ratings && Math.round((ratingSum / ratings) * 100) / 100,
  count: ratings,
});

/** Revision of all score files. Increase it when they change, since clients cache them under this number. */
export const revision = 1;

/**
 * Minutes aren't split into hours: 125 seconds give "2:05" and 3700 give "61:40". Expects whole
 * seconds, since the remainder isn't rounded.
 */
const formatDuration = (seconds: number) => `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;

export const getScoreUrl = ({ author, id }: Score, { origin }: Viewer) => `${origin}/user/${author}/scores/${id}`;

/**
 * Calls `queryUserForViewer` and `queryTopComment` once per score, which makes 40 calls for 20
 * scores. Lists should therefore be cut to a page before their scores are converted.
 */
export function toScoreReply(score: Score, viewer: Viewer) {
  const { id, description, music, publisher } = score;
  // The URL of public score 12 ends in `/thumbs/12@360x504?v=1`. For a private score, the base
  // name also contains a keyed hash, so it can't be put together from the id alone.
  const getThumbnailUrl = (size: string) =>
    `${viewer.origin}/thumbs/${getScoreFileBaseName(score)}@${size}?v=${revision}`;
  // Stays falsy if the score names no artist or the catalogue lacks it. The spread in the reply
  // then adds nothing, so the artist fields are absent rather than null. The composition works the
  // same way.
  const artist = score.artist && catalogueData.artists.get(score.artist);
  const composition = score.composition && catalogueData.compositions.get(score.composition);
  return {
    id,
    revision_id: revision,
    id_analytics: `score-${id}`,
    title: score.title,
    description,
    truncated_description: description.slice(0, 200),
    parts: music.parts.length,
    url: getScoreUrl(score, viewer),
    date_created: score.dateCreated,
    date_updated: score.dateUpdated,
    user: toUserReply(score.author, viewer),
    rating: { ...getScoreRating(score), user_rating: score.ownStars },
    thumbnails: {
      ...(!score.lacksThumbnail && { small: getThumbnailUrl('180x252') }),
      large: getThumbnailUrl('360x504'),
    },
    license: score.license,
    is_private: Number(Boolean(score.isPrivate)),
    keysig: music.key,
    duration: formatDuration(music.duration),
    measures: music.measures,
    pages_count: music.pages,
    hits: score.views,
    comments_count: score.comments,
    favorite_count: score.favourites,
    instruments: music.parts.map((name) => ({ name })),
    instrumentations: [{ name: score.ensemble, is_active: 1 }],
    genres: score.genres.map((name) => ({ name })),
    complexity: score.complexity,
    ...(artist && { artist_id: artist.id, artist_name: artist.name }),
    ...(composition && { song_id: composition.id, song_name: composition.name }),
    ...(publisher && { publisher: publisher.title, publisher_id: publisher.id, publisher_title: publisher.title }),
    is_official: Boolean(publisher),
    is_origin: Boolean(score.isOrigin),
    is_pdf: Boolean(score.isPdf),
    is_favorite: score.dateFavorited !== null,
    is_purchased: Boolean(score.isPurchased),
    score_blocked_by_country: Boolean(score.isBlocked),
    has_custom_video: Number(Boolean(score.hasCustomMedia)),
    has_custom_audio: Number(Boolean(score.hasCustomMedia)),
    score_comment: getTopComment(score, viewer),
  };
}

/** Maximum length of the comment that is sent with each score in a list. */
const MAX_PREVIEW_LENGTH = 500;

/** Finds the top-level comment with the most likes. */
const queryTopComment = prepareQuery((scoreId: number) =>
  db
    .selectFrom('comments')
    .innerJoin('users', 'users.id', 'author')
    .select([sql<string>`substr(body, 1, ${MAX_PREVIEW_LENGTH})`.as('body'), 'users.id', 'hasPictures'])
    .where('score', '=', scoreId)
    .where('isAnswer', '=', 0)
    .orderBy('likes', 'desc')
    .orderBy('comments.id', 'desc')
    .limit(1),
);

/**
 * The `id` in the selected row is the author's, not the comment's, because `getAvatarUrl` builds
 * the picture's address from it. Answers don't count, so a score that has nothing but answers
 * gives null.
 */
function getTopComment({ id }: Score, viewer: Viewer) {
  const [topComment] = queryTopComment(id);
  return topComment
    ? { body: getCommentBody(topComment, viewer), user: { image: getAvatarUrl(topComment, viewer) } }
    : null;
}

/** Replaces `{origin}` with the service's address. Links in the sample comments contain this placeholder. */
const getCommentBody = ({ body }: Pick<Comment, 'body'>, { origin }: Viewer) => body.replaceAll('{origin}', origin);

export const toCommentReply = (comment: Comment, viewer: Viewer) => ({
  id: comment.id,
  thread: `${comment.place}/`,
  body: getCommentBody(comment, viewer),
  date_created: comment.dateCreated,
  score_id: comment.score,
  likes_count: comment.likes,
  user: toUserReply(comment.author, viewer),
});

/**
 * Passes `isPrivate` on as it is stored, without the conversion that `toScoreReply` does.
 */
export const toScoreSetReply = ({ id, title, description, isPrivate }: Row<'sets'>) => ({
  id,
  title,
  description,
  is_private: isPrivate,
});

/**
 * Finds a row only if this user likes the review, so the length of the result answers the
 * question.
 */
const queryReviewLikes = prepareQuery((reviewId: number, userId: number) =>
  db.selectFrom('reviewLikes').select('user').where('review', '=', reviewId).where('user', '=', userId),
);

/**
 * The total comes from the review's own row, while `is_liked` needs a query for each review.
 */
export const toReviewReply = (review: Row<'reviews'>, viewer: Viewer) => ({
  id: review.id,
  body: review.body,
  date_created: review.dateCreated,
  likes_count: review.likes,
  is_liked: queryReviewLikes(review.id, getCurrentUserId(viewer)).length > 0,
  user: toUserReply(review.author, viewer),
});
