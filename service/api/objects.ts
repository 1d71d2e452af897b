import { sql } from 'kysely';
import { catalogueData } from '../catalogueData';
import { toSqlList, db, queryFirstRow, prepareQuery } from '../database/database';
import type { Comment, Row, User } from '../database/schema';
import { notFound } from '../http/refusals';
import { type Asker, getCurrentUserId } from '../http/request';
import type { SeedScore } from '../records';
import { getScoreFileBaseName } from './scoreFileNames';

/** Objects that many replies contain. The `asker` is the user or guest who has sent the request. */

export function findUser(id: number): User {
  const user = queryFirstRow(db.selectFrom('users').selectAll().where('id', '=', id));
  if (!user) throw notFound('User');
  return user;
}

type Pictured = Pick<User, 'id' | 'hasPictures'>;

const picture = ({ id, hasPictures }: Pictured, kind: 'avatars' | 'covers', { origin }: Asker) =>
  hasPictures ? `${origin}/files/${kind}/${id}.svg` : null;

export const avatar = (user: Pictured, asker: Asker) => picture(user, 'avatars', asker);

/** Selects a user's sets, newest first. Only the owner can see private ones. */
export const selectUserSets = (owner: number, asker: number) =>
  db
    .selectFrom('sets')
    .selectAll()
    .where('owner', '=', owner)
    .where((set) => set.or([set('isPrivate', '=', 0), set('owner', '=', asker)]))
    .orderBy('id', 'desc');

const userSeenBy = prepareQuery((asker: number, id: number) =>
  db
    .selectFrom('users')
    .selectAll()
    .select((own) => [
      own
        .exists(own.selectFrom('follows').select('date').where('follower', '=', asker).where('followed', '=', id))
        .as('isFollowed'),
      selectUserSets(id, asker)
        .clearSelect()
        .clearOrderBy()
        .select(({ fn }) => fn.countAll<number>().as('count'))
        .as('sets'),
    ])
    .where('id', '=', id),
);

export function toUserReply(id: number, asker: Asker) {
  const [user] = userSeenBy(getCurrentUserId(asker), id);
  if (!user) throw notFound('User');
  const image = avatar(user, asker);
  return {
    id: user.id,
    name: user.name,
    first_name: user.firstName,
    last_name: user.lastName,
    avatar_url: image,
    image,
    url: `${asker.origin}/user/${user.id}`,
    cover_url: picture(user, 'covers', asker),
    is_following: Boolean(user.isFollowed),
    followers_count: user.followers,
    following_count: user.following,
    set_count: user.sets,
    ebook_count: user.songbooks,
    date_created: user.dateCreated,
  };
}

/** A score with its facts from the catalog and its views, ratings and comments from the database. */
export type Score = Readonly<SeedScore> &
  Row<'scores'> & {
    authorName: string;
    /** When the asker added the score to their favorites. */
    dateKept: number | null;
    /** The asker's rating. */
    ownStars: number | null;
  };

const scoresSeenBy = (asker: number) =>
  db
    .selectFrom('scores')
    .leftJoin('favourites', (own) => own.onRef('favourites.score', '=', 'scores.id').on('favourites.user', '=', asker))
    .leftJoin('scoreRatings', (own) =>
      own.onRef('scoreRatings.score', '=', 'scores.id').on('scoreRatings.user', '=', asker),
    )
    .innerJoin('users', 'users.id', 'scores.author')
    .selectAll('scores')
    .select(['users.name as authorName', 'favourites.date as dateKept', 'scoreRatings.stars as ownStars']);
const allScores = prepareQuery(scoresSeenBy);
const someScores = prepareQuery((asker: number, ids: readonly number[]) =>
  scoresSeenBy(asker).where('scores.id', 'in', toSqlList(ids)),
);

/** Returns all scores that the asker can see, or only those in `ids`, in the order of `ids`. Skips deleted scores. */
export function getVisibleScores(asker: Asker, ids?: readonly number[]): Score[] {
  const own = getCurrentUserId(asker);
  const scores = (ids ? someScores(own, ids) : allScores(own)).flatMap((row) => {
    const score = catalogueData.scores.get(row.id);
    return score && (!score.isPrivate || score.author === own) ? [{ ...score, ...row }] : [];
  });
  if (!ids) return scores;
  const byId = new Map(scores.map((score) => [score.id, score]));
  return ids.flatMap((id) => byId.get(id) ?? []);
}

export function findScore(id: number, asker: Asker): Score {
  const [score] = getVisibleScores(asker, [id]);
  if (!score) throw notFound('Score');
  return score;
}

export const getScoreRating = ({ ratings, ratingSum }: Score) => ({
  rating: ratings && Math.round((ratingSum / ratings) * 100) / 100,
  count: ratings,
});

/** Revision of all score files. Increase it when they change, since clients cache them under this number. */
export const revision = 1;

const clockText = (seconds: number) => `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;

export const getScoreUrl = ({ author, id }: Score, { origin }: Asker) => `${origin}/user/${author}/scores/${id}`;

export function toScoreReply(score: Score, asker: Asker) {
  const { id, description, music, publisher } = score;
  const thumbnail = (size: string) => `${asker.origin}/thumbs/${getScoreFileBaseName(score)}@${size}?v=${revision}`;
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
    url: getScoreUrl(score, asker),
    date_created: score.dateCreated,
    date_updated: score.dateUpdated,
    user: toUserReply(score.author, asker),
    rating: { ...getScoreRating(score), user_rating: score.ownStars },
    thumbnails: { ...(!score.lacksThumbnail && { small: thumbnail('180x252') }), large: thumbnail('360x504') },
    license: score.license,
    is_private: Number(Boolean(score.isPrivate)),
    keysig: music.key,
    duration: clockText(music.duration),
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
    is_favorite: score.dateKept !== null,
    is_purchased: Boolean(score.isPurchased),
    score_blocked_by_country: Boolean(score.isBlocked),
    has_custom_video: Number(Boolean(score.hasCustomMedia)),
    has_custom_audio: Number(Boolean(score.hasCustomMedia)),
    score_comment: favouriteComment(score, asker),
  };
}

/** Maximum length of the comment that is sent with each score in a list. */
const LONGEST_FIRST_WORD = 500;

/** Finds the top-level comment with the most likes. */
const firstWord = prepareQuery((score: number) =>
  db
    .selectFrom('comments')
    .innerJoin('users', 'users.id', 'author')
    .select([sql<string>`substr(body, 1, ${LONGEST_FIRST_WORD})`.as('body'), 'users.id', 'hasPictures'])
    .where('score', '=', score)
    .where('isAnswer', '=', 0)
    .orderBy('likes', 'desc')
    .orderBy('comments.id', 'desc')
    .limit(1),
);

function favouriteComment({ id }: Score, asker: Asker) {
  const [best] = firstWord(id);
  return best ? { body: bodyOf(best, asker), user: { image: avatar(best, asker) } } : null;
}

/** Replaces `{origin}` with the service's address. Links in the sample comments contain this placeholder. */
const bodyOf = ({ body }: Pick<Comment, 'body'>, { origin }: Asker) => body.replaceAll('{origin}', origin);

export const toCommentReply = (comment: Comment, asker: Asker) => ({
  id: comment.id,
  thread: `${comment.place}/`,
  body: bodyOf(comment, asker),
  date_created: comment.dateCreated,
  score_id: comment.score,
  likes_count: comment.likes,
  user: toUserReply(comment.author, asker),
});

export const toScoreSetReply = ({ id, title, description, isPrivate }: Row<'sets'>) => ({
  id,
  title,
  description,
  is_private: isPrivate,
});

const likesOf = prepareQuery((review: number, user: number) =>
  db.selectFrom('reviewLikes').select('user').where('review', '=', review).where('user', '=', user),
);

export const toReviewReply = (review: Row<'reviews'>, asker: Asker) => ({
  id: review.id,
  body: review.body,
  date_created: review.dateCreated,
  likes_count: review.likes,
  is_liked: likesOf(review.id, getCurrentUserId(asker)).length > 0,
  user: toUserReply(review.author, asker),
});
