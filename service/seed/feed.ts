import type { NewRow } from '../database/schema';
import { daysAgo } from './dates';

/** Defects in Anna's feed by the date of the entry, to test that clients can handle them. */
const flaws = new Map([
  [daysAgo(19), 'no score'],
  [daysAgo(13), 'score without id'],
  [daysAgo(7), 'no data'],
]);

const tell = (
  user: number,
  verb: number,
  date: number,
  actor: number,
  subject: { score?: number; comment?: number } = {},
) => ({
  user,
  verb,
  date,
  actor,
  score: null,
  comment: null,
  ...subject,
  flaw: (user === 1 && flaws.get(date)) || null,
});

type Facts = {
  follows: NewRow<'follows'>[];
  favourites: NewRow<'favourites'>[];
  scores: NewRow<'scores'>[];
  comments: (NewRow<'comments'> & { id: number })[];
};

/** Creates the feeds of all users from the other sample data of the last 25 days. */
export function getSeedFeed({ follows, favourites, scores, comments }: Facts): NewRow<'feed'>[] {
  const authors = new Map(scores.map(({ id, author }) => [id, author]));
  const followersOf = (user: number) => follows.filter(({ followed }) => followed === user);
  const atPlace = new Map(comments.map(({ score, place, author }) => [`${score}/${place}`, author]));

  return [
    ...follows.map(({ follower, followed, date }) => tell(followed, 31, date, follower)),
    ...favourites.map(({ user, score, date }) => tell(authors.get(score)!, 22, date, user, { score })),
    ...scores.flatMap(({ id: score, author, dateCreated }) =>
      followersOf(author).map(({ follower }) => tell(follower, 30, dateCreated, author, { score })),
    ),
    ...comments.flatMap(({ id: comment, score, author, place, dateCreated }) => {
      const answered = atPlace.get(`${score}/${place.replace(/\.?\d+$/, '')}`);
      return [
        tell(authors.get(score)!, 20, dateCreated, author, { score, comment }),
        ...(answered ? [tell(answered, 21, dateCreated, author, { score, comment })] : []),
      ];
    }),
  ]
    .filter(({ user, actor, date }) => user !== actor && date >= daysAgo(25))
    .sort((a, b) => a.date - b.date);
}
