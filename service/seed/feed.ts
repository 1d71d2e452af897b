/*
 * Turns follows, favourites, scores and comments into feed rows, each telling one user what
 * another did. `getSeedFeed` first indexes authors by score and by comment, then maps the events
 * to rows with `createEntry`, and filters and sorts them together, oldest first. A new score gives
 * one row per follower of its author, and a reply can give two.
 */
import type { NewRow } from '../database/schema';
import { daysAgo } from './dates';

/**
 * Both subjects start as null and `subject` overwrites those that apply, so that rows of different
 * kinds have the same columns.
 */
const createEntry = (
  userId: number,
  verb: number,
  date: number,
  actorId: number,
  subject: { score?: number; comment?: number } = {},
) => ({
  user: userId,
  verb,
  date,
  actor: actorId,
  score: null,
  comment: null,
  ...subject,
});

type Facts = {
  follows: NewRow<'follows'>[];
  favourites: NewRow<'favourites'>[];
  scores: NewRow<'scores'>[];
  comments: (NewRow<'comments'> & { id: number })[];
};

/** Creates the feeds of all users from the other sample data of the last 25 days. */
export function getSeedFeed({ follows, favourites, scores, comments }: Facts): NewRow<'feed'>[] {
  const authorByScore = new Map(scores.map(({ id, author }) => [id, author]));
  const getFollowerRows = (userId: number) => follows.filter(({ followed }) => followed === userId);
  const authorByPlace = new Map(comments.map(({ score, place, author }) => [`${score}/${place}`, author]));

  // This also creates rows for what users do to their own scores and comments. The filter below
  // drops them.
  return [
    ...follows.map(({ follower, followed, date }) => createEntry(followed, 31, date, follower)),
    ...favourites.map(({ user, score, date }) => createEntry(authorByScore.get(score)!, 22, date, user, { score })),
    ...scores.flatMap(({ id: scoreId, author, dateCreated }) =>
      getFollowerRows(author).map(({ follower }) => createEntry(follower, 30, dateCreated, author, { score: scoreId })),
    ),
    ...comments.flatMap(({ id: commentId, score, author, place, dateCreated }) => {
      // Cuts the last number off the place to find the comment above: `2.1` on score 2060 looks up
      // `2060/2`.
      const parentAuthorId = authorByPlace.get(`${score}/${place.replace(/\.?\d+$/, '')}`);
      return [
        createEntry(authorByScore.get(score)!, 20, dateCreated, author, { score, comment: commentId }),
        ...(parentAuthorId
          ? [createEntry(parentAuthorId, 21, dateCreated, author, { score, comment: commentId })]
          : []),
      ];
    }),
  ]
    .filter(({ user, actor, date }) => user !== actor && date >= daysAgo(25))
    .sort((a, b) => a.date - b.date);
}
