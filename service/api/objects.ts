import { notFound } from '../http/refusals';
import type { Asker } from '../http/request';
import type { Comment, Review, Score, ScoreSet, User } from '../records';
import { state } from '../state/state';
import { fileNameOf } from './scoreFileNames';

/** The objects that many replies share, as this asker may see them. */

const picture = (user: User, kind: 'avatars' | 'covers', { origin }: Asker) =>
  user.hasPictures ? `${origin}/files/${kind}/${user.id}.svg` : null;

export const avatar = (user: User, asker: Asker) => picture(user, 'avatars', asker);

export function toUser(user: User, asker: Asker) {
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
    is_following: asker.user?.follows.has(user.id) ?? false,
    followers_count: state.followersOf(user.id).size,
    following_count: user.follows.size,
    set_count: setsOf(user, asker).length,
    ebook_count: user.favouriteSongbooks.size,
    date_created: user.dateCreated,
  };
}

export function findUser(id: number): User {
  const user = state.users.get(id);
  if (!user) throw notFound('User');
  return user;
}

const isVisible = (score: Score, { user }: Asker) => !score.isPrivate || score.author === user?.id;

export function findScore(id: number, asker: Asker): Score {
  const score = state.scores.get(id);
  if (!score || !isVisible(score, asker)) throw notFound('Score');
  return score;
}

/** All scores that the asker may know of, or those of a list; ids that are gone are left out. */
export function visibleScores(asker: Asker, ids: Iterable<number> = state.scores.keys()): Score[] {
  return [...ids].flatMap((id) => {
    const score = state.scores.get(id);
    return score && isVisible(score, asker) ? [score] : [];
  });
}

export function ratingOf({ stars, ratings }: Score) {
  const count = stars.count + ratings.size;
  const sum = [...ratings.values()].reduce((a, b) => a + b, stars.count * stars.average);
  return { rating: count && Math.round((sum / count) * 100) / 100, count };
}

/** Raise it when the files of the scores change: clients keep them under this number. */
export const revision = 1;

const clockText = (seconds: number) => `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`;

export const scoreUrl = ({ author, id }: Score, { origin }: Asker) => `${origin}/user/${author}/scores/${id}`;

export function toScore(score: Score, asker: Asker) {
  const { user } = asker;
  const { id, description, music, publisher } = score;
  const thumbnail = (size: string) => `${asker.origin}/thumbs/${fileNameOf(score)}@${size}?v=${revision}`;
  const artist = score.artist && state.artists.get(score.artist);
  const composition = score.composition && state.compositions.get(score.composition);
  return {
    id,
    revision_id: revision,
    id_analytics: `score-${id}`,
    title: score.title,
    description,
    truncated_description: description.slice(0, 200),
    parts: music.parts.length,
    url: scoreUrl(score, asker),
    date_created: score.dateCreated,
    date_updated: score.dateUpdated,
    user: toUser(findUser(score.author), asker),
    rating: { ...ratingOf(score), user_rating: (user && score.ratings.get(user.id)) ?? null },
    thumbnails: { ...(!score.lacksThumbnail && { small: thumbnail('180x252') }), large: thumbnail('360x504') },
    license: score.license,
    is_private: Number(Boolean(score.isPrivate)),
    keysig: music.key,
    duration: clockText(music.duration),
    measures: music.measures,
    pages_count: music.pages,
    hits: score.views,
    comments_count: state.commentsOnScore(id).size,
    favorite_count: score.favourites + score.keptBy.size,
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
    is_favorite: Boolean(user && score.keptBy.has(user.id)),
    is_purchased: Boolean(score.isPurchased),
    score_blocked_by_country: Boolean(score.isBlocked),
    has_custom_video: Number(Boolean(score.hasCustomMedia)),
    has_custom_audio: Number(Boolean(score.hasCustomMedia)),
    score_comment: favouriteComment(score, asker),
  };
}

/** The first word on a score is the opening comment that most people like. */
function favouriteComment(score: Score, asker: Asker) {
  const [best] = commentsOn(score.id)
    .filter(({ place }) => place.length === 1)
    .sort((a, b) => b.likes.size - a.likes.size || b.id - a.id);
  return best ? { body: bodyOf(best, asker), user: { image: avatar(findUser(best.author), asker) } } : null;
}

export const commentsOn = (score: number) => state.comments.readAll(state.commentsOnScore(score));

/** The seed's comments link to scores without knowing the service's address. */
const bodyOf = ({ body }: Comment, { origin }: Asker) => body.replaceAll('{origin}', origin);

export const toComment = (comment: Comment, asker: Asker) => ({
  id: comment.id,
  thread: `${comment.place.join('.')}/`,
  body: bodyOf(comment, asker),
  date_created: comment.dateCreated,
  score_id: comment.score,
  likes_count: comment.likes.size,
  user: toUser(findUser(comment.author), asker),
});

/** A user's sets, the newest first. Private ones are the owner's alone. */
export const setsOf = ({ id }: User, { user }: Asker) =>
  state.sets
    .readAll(state.setsOf(id))
    .filter(({ isPrivate }) => !isPrivate || user?.id === id)
    .sort((a, b) => b.id - a.id);

export const toSet = ({ id, title, description, isPrivate }: ScoreSet) => ({
  id,
  title,
  description,
  is_private: Number(isPrivate),
});

export const toReview = ({ id, body, dateCreated, likes, author }: Review, asker: Asker) => ({
  id,
  body,
  date_created: dateCreated,
  likes_count: likes.size,
  is_liked: Boolean(asker.user && likes.has(asker.user.id)),
  user: toUser(findUser(author), asker),
});
