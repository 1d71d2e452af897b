import { db, prepareQuery } from '../../database/database';
import type { Params } from '../../http/params';
import type { Songbook } from '../../records';
import { songbookGenres, songbookInstruments } from '../../seed/songbooks';
import { createWordMatcher, foldCaseAndAccents } from '../../text';
import { type Facet, filterByFacets } from '../facets';

type Order = (a: Songbook, b: Songbook) => number;

const orders = new Map<string, { name: string; order: Order }>([
  ['popular', { name: 'Most popular', order: (a, b) => b.views - a.views }],
  ['new', { name: 'Newest', order: (a, b) => a.age - b.age }],
  ['title', { name: 'Title', order: (a, b) => foldCaseAndAccents(a.name).localeCompare(foldCaseAndAccents(b.name)) }],
]);

/** Sorts songbooks, by default with the most popular first. */
export function sortSongbooks(books: Songbook[], sortType = ''): Songbook[] {
  const { order } = orders.get(sortType) ?? orders.get('popular')!;
  return [...books].sort((a, b) => order(a, b) || b.id - a.id);
}

const queryFirstReview = prepareQuery((songbookId: number) =>
  db.selectFrom('reviews').select('id').where('songbook', '=', songbookId).limit(1),
);

/** Creates a facet with a separate condition for each choice. The ids are 1, 2, 3 and so on. */
function createFacet(choices: [name: string, matches: (book: Songbook) => boolean][]): Facet<Songbook> {
  return {
    choices: choices.map(([name], i) => ({ id: i + 1, name })),
    matches: (book, id) => Boolean(choices[Number(id) - 1]?.[1](book)),
  };
}

const facets: Record<string, Facet<Songbook>> = {
  quick: createFacet([
    ['New this year', ({ age }) => age < 365],
    ['Short', ({ pages }) => pages < 10],
    ['With reviews', ({ id }) => queryFirstReview(id).length > 0],
  ]),
  instrument: createFacet(songbookInstruments.map((name) => [name, ({ instruments }) => instruments.includes(name)])),
  genre: createFacet(songbookGenres.map((name) => [name, ({ genre }) => genre === name])),
};

/** Finds and sorts the matching songbooks. Also returns the data for the app's filter sheet. */
export function searchSongbooks(books: Songbook[], params: Params) {
  const matchesSearch = createWordMatcher(params.text('text'));
  const sortType = params.text('sort');
  const candidates = books.filter(({ name, composer, description }) =>
    matchesSearch(`${name}\n${composer}\n${description}`),
  );
  const { results, countChoices } = filterByFacets(candidates, facets, params);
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
