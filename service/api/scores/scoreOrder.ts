import { createWordMatcher, foldCaseAndAccents } from '../../text';
import { getScoreRating, type Score } from '../objects';

type Order = (a: Score, b: Score) => number;

/** Equal entries go by id, the highest first. */
const sorted = (scores: Score[], order: Order = () => 0) => [...scores].sort((a, b) => order(a, b) || b.id - a.id);

const byViews: Order = (a, b) => b.views - a.views;

/** Each the highest first. */
const searchOrders = new Map<string, Order>([
  ['comment_count', (a, b) => b.comments - a.comments],
  ['view_count', byViews],
  ['rating', (a, b) => getScoreRating(b).rating - getScoreRating(a).rating],
  ['date_uploaded', (a, b) => b.dateCreated - a.dateCreated],
]);

/** By relevance unless told otherwise: those with the words in their titles, then by views. */
export function sortScoresForSearch(scores: Score[], sort = 'relevance', text = ''): Score[] {
  const hasWords = createWordMatcher(text);
  const inTitle = new Set(text ? scores.filter(({ title }) => hasWords(title)) : []);
  return sorted(
    scores,
    searchOrders.get(sort) ?? ((a, b) => Number(inTitle.has(b)) - Number(inTitle.has(a)) || byViews(a, b)),
  );
}

/**
 * In the order of a user's own lists, "<kind>_<asc or desc>". Two kinds begin with the newest when they ascend: so say
 * the labels that the user reads.
 */
export function sortUserScores(
  scores: Score[],
  sort: string,
  dateAdded = ({ dateCreated }: Score) => dateCreated,
): Score[] {
  const [, kind = '', direction] = /^(\w+)_(asc|desc)$/.exec(sort) ?? [];
  const orders = new Map<string, Order>([
    ['title', (a, b) => foldCaseAndAccents(a.title).localeCompare(foldCaseAndAccents(b.title))],
    ['date_added', (a, b) => dateAdded(a) - dateAdded(b)],
    ['date_updated', (a, b) => b.dateUpdated - a.dateUpdated],
    ['date_created', (a, b) => b.dateCreated - a.dateCreated],
    ['views', (a, b) => a.views - b.views],
  ]);
  const order = orders.get(kind);
  return sorted(scores, order && direction === 'desc' ? (a, b) => order(b, a) : order);
}
