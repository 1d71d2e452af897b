import { emptyPagedList, type PagedList } from './pagedList';
import type { VLScore } from './VLScore';

/** Sort fields of score lists. */
export const TSortKindEnum = {
  TITLE: 'title',
  DATE_ADDED: 'date_added',
  DATE_CREATED: 'date_created',
  DATE_UPDATED: 'date_updated',
  VIEWS: 'views',
} as const;
export type TSortKindEnum = (typeof TSortKindEnum)[keyof typeof TSortKindEnum];

export const TSortOrderEnum = { ASC: 'asc', DESC: 'desc' } as const;
export type TSortOrderEnum = (typeof TSortOrderEnum)[keyof typeof TSortOrderEnum];

export interface Sorting {
  kind: TSortKindEnum;
  order: TSortOrderEnum;
}

/** Order and search text of a request for scores. */
export interface ScoresQuery {
  sort: Sorting;
  searchText?: string;
}

export const isSameQuery = (a: ScoresQuery, b?: ScoresQuery) =>
  a.sort.kind === b?.sort.kind && a.sort.order === b.sort.order && a.searchText === b.searchText;

/** Scores sorted by the service, with the query that returned them. The user may have changed the query since. */
export interface SortedScores extends PagedList<VLScore> {
  query?: ScoresQuery;
}

/** Returns the loaded scores, or an empty list if they belong to another query. */
export const getLoadedScoresForQuery = (query: ScoresQuery, loadedScores: SortedScores): SortedScores =>
  isSameQuery(query, loadedScores.query) ? loadedScores : emptyPagedList;

interface Sortable {
  title?: string;
  dateUpdated?: number;
  dateCreated?: number;
  /** Original record of a score that is saved on the device. */
  source?: object;
}

/** Includes the fields of the `source`. In entries of earlier versions, this can have a `source`, too. */
const getSortFields = (score: Sortable): Sortable =>
  score.source ? { ...getSortFields(score.source), ...score } : score;

/** Comparison functions for the order "asc". For these dates, it means the newest first, as in the app's menu. */
const comparators: Partial<Record<TSortKindEnum | '', (a: Sortable, b: Sortable) => number>> = {
  title: (a, b) => (a.title ?? '').toLowerCase().localeCompare((b.title ?? '').toLowerCase()),
  date_updated: (a, b) => (b.dateUpdated ?? 0) - (a.dateUpdated ?? 0),
  date_created: (a, b) => (b.dateCreated ?? 0) - (a.dateCreated ?? 0),
};

/** Returns a sorted copy. For "date_added", the scores must already be in the order in which they were added. */
export function sortScores<Score extends Sortable>(
  scores: Score[],
  kind: TSortKindEnum | '',
  order: TSortOrderEnum | '',
) {
  const compare = comparators[kind];
  const sorted = compare ? scores.toSorted((a, b) => compare(getSortFields(a), getSortFields(b))) : [...scores];
  return order === TSortOrderEnum.DESC ? sorted.reverse() : sorted;
}
