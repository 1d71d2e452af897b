/*
 * Searches a given list of courses in memory: the text search narrows it, the facets filter it,
 * and a chain of comparisons sorts the rest. The course routes pass in the whole catalog, a user's
 * favorites or, if they only need the filters, an empty list.
 */
import { queryRows, db } from '../../database/database';
import type { Params } from '../../http/params';
import type { Course } from '../../records';
import { courseInstruments, courseLevels, courseTopics } from '../../seed/courseChoices';
import { createWordCounter, searchByText } from '../../text';
import { type Facet, filterByFacets } from '../facets';

type Order = (a: Course, b: Course) => number;

const byViews: Order = (a, b) => b.views - a.views;

/**
 * Reads all averages once and returns a comparison that keeps them, so that sorting doesn't query
 * the database for each pair. Courses without a rating count as 0 and come last.
 */
function byRating(): Order {
  const ratings = db.selectFrom('courseRatings').groupBy('course');
  const rows = queryRows(ratings.select(['course', ({ fn }) => fn.avg<number>('stars').as('stars')]));
  const starsByCourse = new Map(rows.map((row) => [row.course, row.stars]));
  return (a, b) => (starsByCourse.get(b.id) ?? 0) - (starsByCourse.get(a.id) ?? 0);
}

/**
 * Choice ids are text, so numeric fields are converted before the comparison. A course has one
 * level and one instrument but can match several topics.
 */
const facets: Record<string, Facet<Course>> = {
  level: courseLevels.map((choice) => ({ ...choice, matches: ({ level }) => String(level) === choice.id })),
  instrument: courseInstruments.map((choice) => ({
    ...choice,
    matches: ({ instrument }) => String(instrument) === choice.id,
  })),
  topics: [...courseTopics].map(([id, name]) => ({ id, name, matches: ({ topics }) => topics.includes(id) })),
};

/**
 * Holds functions that create the comparison, so that ratings are only queried if that order is
 * chosen, and anew for each search.
 */
const orders = new Map<string, { name: string; getOrder: () => Order }>([
  ['relevance', { name: 'Relevance', getOrder: () => byViews }],
  ['view_count', { name: 'View count', getOrder: () => byViews }],
  ['rating', { name: 'Rating', getOrder: byRating }],
  ['date_uploaded', { name: 'Upload date', getOrder: () => (a, b) => a.age - b.age }],
]);

const filters = {
  sort: [...orders].map(([type, { name }]) => ({ name, type })),
  level: courseLevels,
  instrument: courseInstruments,
  topics: [...courseTopics].map(([key_word, name]) => ({ key_word, name })),
};

/** Finds and sorts courses. If sorted by relevance, those with the most search words in their name come first. */
export function searchCourses(courses: Course[], params: Params) {
  const text = params.text('text');
  const countWords = createWordCounter(text);
  const sortType = params.text('sort') ?? 'relevance';
  const compare = (orders.get(sortType) ?? orders.get('relevance')!).getOrder();
  const candidates = searchByText(courses, text, ({ name }) => name);
  // For other orders, the constant 0 cancels out in the sort below, and their own comparison
  // decides. By relevance, a name with two search words precedes one with a single word, whatever
  // their views. The highest id settles the remaining ties.
  const getRelevance = ({ name }: Course) => (sortType === 'relevance' ? countWords(name) : 0);
  return {
    results: filterByFacets(candidates, facets, params).results.sort(
      (a, b) => getRelevance(b) - getRelevance(a) || compare(a, b) || b.id - a.id,
    ),
    filters,
  };
}
