import type { Comment, FeedEntry, Score, User } from '../records';
import { daysAgo } from './dates';

/** By the entry's place in Anna's feed. */
const flaws: Record<number, FeedEntry['flaw']> = { 6: 'no score', 12: 'score without id', 18: 'no data' };

type Subject = Pick<FeedEntry, 'score' | 'comment'>;
const tell = (verb: FeedEntry['verb'], date: number, from: number, to: number, subject: Subject = {}): FeedEntry => ({
  verb,
  date,
  from,
  to,
  ...subject,
});

/** Everybody's, the newest entry last: what the other data say of the last 25 days. */
export function seedFeed(users: User[], scores: Score[], comments: Comment[]): FeedEntry[] {
  const isRecent = (date: number) => date >= daysAgo(25);

  const follows = users.flatMap(({ id, follows }) => [...follows].map(([to, date]) => tell(31, date, id, to)));

  const aboutScores = scores.flatMap(({ id: score, author, dateCreated, keptBy }) => [
    ...[...keptBy].map(([user, date]) => tell(22, date, user, author, { score })),
    ...users.filter((user) => user.follows.has(author)).map(({ id }) => tell(30, dateCreated, author, id, { score })),
  ]);

  const aboutComments = comments.flatMap(({ id: comment, score, author, place, dateCreated }) => {
    if (!isRecent(dateCreated)) return [];
    const { author: uploader, keptBy } = scores.find(({ id }) => id === score)!;
    const thread = place.slice(0, -1).join();
    const answered = comments.find((other) => other.score === score && other.place.join() === thread);
    const hear = (verb: FeedEntry['verb'], to: number) => tell(verb, dateCreated, author, to, { score, comment });
    return [
      hear(20, uploader),
      ...(answered ? [hear(21, answered.author)] : []),
      ...[...keptBy.keys()].filter((keeper) => keeper !== uploader).map((keeper) => hear(26, keeper)),
    ];
  });

  const feed = [...follows, ...aboutScores, ...aboutComments]
    .filter(({ date, from, to }) => isRecent(date) && from !== to)
    .sort((a, b) => a.date - b.date);
  const annas = feed.filter(({ to }) => to === 1);
  for (const [place, flaw] of Object.entries(flaws)) annas[Number(place)]!.flaw = flaw;
  return feed;
}
