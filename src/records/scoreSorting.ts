import { emptyPagedList, type PagedList } from './pagedList';
import type { VLScore } from './VLScore';

/** What lists of scores can be sorted by, and which way. */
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

/** What a list was asked by. */
export interface ScoresQuery {
  sort: Sorting;
  searchText?: string;
}

export const isSameQuery = (one: ScoresQuery, other?: ScoresQuery) =>
  one.sort.kind === other?.sort.kind && one.sort.order === other.sort.order && one.searchText === other.searchText;

/** Scores that the service sorts, with what they answer: by now the user may have chosen or typed something else. */
export interface SortedScores extends PagedList<VLScore> {
  query?: ScoresQuery;
}

/** What is held as an answer to this query: the scores of another one are none of it. */
export const getScoresForQuery = (query: ScoresQuery, held: SortedScores): SortedScores =>
  isSameQuery(query, held.query) ? held : emptyPagedList;

interface Sortable {
  title?: string;
  dateUpdated?: number;
  dateCreated?: number;
  /** A saved score has its first record inside. */
  source?: object;
}

const getFacts = (score: Sortable): Sortable => ({ ...score.source, ...score });

/** What "asc" means, as its texts tell it to the user: dates begin with the newest. */
const comparisons: Partial<Record<TSortKindEnum | '', (a: Sortable, b: Sortable) => number>> = {
  title: (a, b) => (a.title ?? '').toLowerCase().localeCompare((b.title ?? '').toLowerCase()),
  date_updated: (a, b) => (b.dateUpdated ?? 0) - (a.dateUpdated ?? 0),
  date_created: (a, b) => (b.dateCreated ?? 0) - (a.dateCreated ?? 0),
};

/** A sorted copy of a list that holds its scores as they were added, the oldest first. */
export function sortScores<Score extends Sortable>(
  scores: Score[],
  kind: TSortKindEnum | '',
  order: TSortOrderEnum | '',
) {
  const compare = comparisons[kind];
  const sorted = compare ? scores.toSorted((a, b) => compare(getFacts(a), getFacts(b))) : [...scores];
  return order === TSortOrderEnum.DESC ? sorted.reverse() : sorted;
}
