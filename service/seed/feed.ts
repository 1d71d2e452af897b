import type { Comment, FeedEntry, Score } from '../records';
import { daysAgo } from './dates';

const verbs = [20, 21, 22, 26, 30, 31] as const;

/** By the entry's place in the list. */
const flaws: Record<number, FeedEntry['flaw']> = { 6: 'no score', 12: 'score without id', 18: 'no data' };

/** Anna's feed: every kind of entry several times, and three broken ones. */
export function seedFeed(scores: Score[], comments: Comment[]): FeedEntry[] {
  const commentsOn = ({ id }: Score) => comments.filter(({ score }) => score === id);
  const favourite = scores.find(({ id }) => id === 1001)!;
  const annas = scores.filter((score) => score.author === 1 && commentsOn(score).length > 0);
  const bens = scores.filter(({ author }) => author === 2);

  return Array.from({ length: 25 }, (_, i): FeedEntry => {
    const verb = verbs[i % verbs.length]!;
    const entry = { verb, date: daysAgo(25 - i), to: 1, flaw: flaws[i] };
    if (verb === 31) return { ...entry, from: 101 + i };
    if (verb === 30) return { ...entry, from: 2, score: bens[i % bens.length]!.id };
    const score = verb === 20 || verb === 22 ? annas[i % annas.length]! : favourite;
    if (verb === 22) return { ...entry, from: 101 + i, score: score.id };
    const said = commentsOn(score);
    const comment = said[i % said.length]!;
    return { ...entry, from: comment.author, score: score.id, comment: comment.id };
  });
}
