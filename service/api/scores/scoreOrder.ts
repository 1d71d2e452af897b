import { createWordCounter, foldCaseAndAccents } from '../../text';
import { getScoreRating, type Score } from '../objects';

type Order = (a: Score, b: Score) => number;

/** Returns a sorted copy. Scores that are equal are sorted by id, highest first. */
const sortScores = (scores: Score[], compare: Order = () => 0) =>
  [...scores].sort((a, b) => compare(a, b) || b.id - a.id);

const byViews: Order = (a, b) => b.views - a.views;

/** Orders of search results. All of them start with the highest value. */
const searchOrders = new Map<string, Order>([
  ['comment_count', (a, b) => b.comments - a.comments],
  ['view_count', byViews],
  ['rating', (a, b) => getScoreRating(b).rating - getScoreRating(a).rating],
  ['date_uploaded', (a, b) => b.dateCreated - a.dateCreated],
]);

/** Creates an order in which the exact title comes first, then titles with the most search words, then popular scores. */
function createRelevanceOrder(scores: Score[], text: string): Order {
  const countWords = createWordCounter(text);
  const exactTitle = foldCaseAndAccents(text.trim());
  const getRelevance = ({ title }: Score) => countWords(title) + Number(foldCaseAndAccents(title) === exactTitle);
  const relevance = new Map(scores.map((score) => [score, getRelevance(score)]));
  return (a, b) => relevance.get(b)! - relevance.get(a)! || byViews(a, b);
}

/** By default, sorts by relevance, or by views if there is no search text. */
export const sortScoresForSearch = (scores: Score[], sortType = 'relevance', text = ''): Score[] =>
  sortScores(scores, searchOrders.get(sortType) ?? (text ? createRelevanceOrder(scores, text) : byViews));

/**
 * Sorts a user's list by an order such as "title_asc". For `date_updated` and `date_created`, "asc" means newest first,
 * as the labels in the app say.
 */
export function sortUserScores(
  scores: Score[],
  sortType: string,
  getDateAdded = ({ dateCreated }: Score) => dateCreated,
): Score[] {
  const [, kind = '', direction] = /^(\w+)_(asc|desc)$/.exec(sortType) ?? [];
  const orders = new Map<string, Order>([
    ['title', (a, b) => foldCaseAndAccents(a.title).localeCompare(foldCaseAndAccents(b.title))],
    ['date_added', (a, b) => getDateAdded(a) - getDateAdded(b)],
    ['date_updated', (a, b) => b.dateUpdated - a.dateUpdated],
    ['date_created', (a, b) => b.dateCreated - a.dateCreated],
    ['views', (a, b) => a.views - b.views],
  ]);
  const compare = orders.get(kind);
  return sortScores(scores, compare && direction === 'desc' ? (a, b) => compare(b, a) : compare);
}
