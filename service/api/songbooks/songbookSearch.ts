/*
 * Searches songbooks by name and composer, narrows them by facets and sorts what is left. The data
 * for the filter sheet comes from the same pass: the facets give the choices with their counts,
 * and `orders` gives the ways to sort. Sorting comes last and doesn't affect the counts.
 */
import { db, prepareQuery } from '../../database/database';
import type { Params } from '../../http/params';
import type { Songbook } from '../../records';
import { songbookGenres, songbookInstruments } from '../../seed/songbooks';
import { foldCaseAndAccents, searchByText } from '../../text';
import { type Facet, filterByFacets } from '../facets';

type Order = (a: Songbook, b: Songbook) => number;

/**
 * The entries appear in the filter sheet in this order. A smaller `age` means a newer songbook, so
 * "new" sorts upwards while "popular" sorts downwards.
 */
const orders = new Map<string, { name: string; order: Order }>([
  ['popular', { name: 'Most popular', order: (a, b) => b.views - a.views }],
  ['new', { name: 'Newest', order: (a, b) => a.age - b.age }],
  ['title', { name: 'Title', order: (a, b) => foldCaseAndAccents(a.name).localeCompare(foldCaseAndAccents(b.name)) }],
]);

/** Sorts songbooks, by default with the most popular first. */
export function sortSongbooks(books: Songbook[], sortType = ''): Songbook[] {
  // An unknown sort type falls back to "popular" instead of failing. The filter sheet then shows
  // no order as selected, because it compares with the type in the request.
  const { order } = orders.get(sortType) ?? orders.get('popular')!;
  // `sort` works in place, so a copy protects the caller's list. Ties go to the higher id: of
  // songbooks 401 and 403 with equal views, 403 comes first.
  return [...books].sort((a, b) => order(a, b) || b.id - a.id);
}

/**
 * One row is enough to know that a songbook has reviews. The query is prepared once because the
 * facet runs it for one songbook after another.
 */
const queryFirstReview = prepareQuery((songbookId: number) =>
  db.selectFrom('reviews').select('id').where('songbook', '=', songbookId).limit(1),
);

/**
 * Ids of instruments and genres are positions in the seed lists, counted from 1. A name inserted
 * in the middle of a list therefore changes the ids of those after it.
 */
const facets: Record<string, Facet<Songbook>> = {
  quick: [
    { id: 1, name: 'New this year', matches: ({ age }) => age < 365 },
    { id: 2, name: 'Short', matches: ({ pages }) => pages < 10 },
    { id: 3, name: 'With reviews', matches: ({ id }) => queryFirstReview(id).length > 0 },
  ],
  instrument: songbookInstruments.map((name, i) => ({
    id: i + 1,
    name,
    matches: ({ instruments }) => instruments.includes(name),
  })),
  genre: songbookGenres.map((name, i) => ({ id: i + 1, name, matches: ({ genre }) => genre === name })),
};

/** Finds and sorts the matching songbooks. Also returns the data for the app's filter sheet. */
export function searchSongbooks(books: Songbook[], params: Params) {
  const sortType = params.text('sort');
  const candidates = searchByText(books, params.text('text'), ({ name, composer }) => `${name}\n${composer}`);
  const { results, countChoices } = filterByFacets(candidates, facets, params);
  // Choice ids are numbers but the request's list holds text, so the id is converted before the
  // comparison. Otherwise, 2 would not equal "2" and nothing would be selected.
  const getFilterChoices = (name: string) =>
    countChoices(name).map((choice) => ({
      ...choice,
      key_word: foldCaseAndAccents(choice.name).replaceAll(' ', '-'),
      selected: params.list(name).includes(String(choice.id)),
    }));
  return {
    results: sortSongbooks(results, sortType),
    filters: {
      quick: getFilterChoices('quick'),
      instrument: getFilterChoices('instrument'),
      genre: getFilterChoices('genre'),
      sort: [...orders].map(([type, { name }]) => ({ type, name, selected: type === sortType })),
    },
    filter_types: { quick: 'button', instrument: 'multiple', genre: 'multiple', sort: 'singular' },
    total_count: results.length,
  };
}
