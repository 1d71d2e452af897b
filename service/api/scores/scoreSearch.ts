import { catalogueData } from '../../catalogueData';
import type { Params } from '../../http/params';
import { type Choice, ensembles, genres, instruments, difficultyLevels } from '../../seed/choices';
import { createWordMatcher } from '../../text';
import { type Facet, filterByFacets } from '../facets';
import type { Score } from '../objects';
import { sortScoresForSearch } from './scoreOrder';

type Filter = Facet<Score>;

const isReserved = ({ license }: Score) => license === 'all-rights-reserved';

/** Creates a filter with a separate condition for each choice. */
function createFilter(choices: Record<string, [name: string, matches: (score: Score) => boolean]>): Filter {
  const choiceById = new Map(Object.entries(choices));
  return {
    choices: [...choiceById].map(([id, [name]]) => ({ id, name })),
    matches: (score, id) => Boolean(choiceById.get(id)?.[1](score)),
  };
}

/** Creates a filter whose choices match the names that a score has, such as its genres. */
function createNameFilter(choices: Choice[], getNames: (score: Score) => readonly string[]): Filter {
  const nameById = new Map(choices.map(({ id, name }) => [String(id), name]));
  return { choices, matches: (score, id) => getNames(score).includes(nameById.get(id) ?? 'none') };
}

/** Instrument names by filter choice. A group such as Strings has the names of all its instruments. */
const instrumentNamesById = new Map(
  instruments.map(({ id, key }) => [
    String(id),
    key ? [key] : instruments.flatMap((member) => (member.parent_id === id && member.key ? [member.key] : [])),
  ]),
);

const filters: Record<string, Filter> = {
  instrument: {
    choices: instruments.map(({ id, name, parent_id }) => ({ id, name, parent_id })),
    matches: ({ music }, id) => Boolean(instrumentNamesById.get(id)?.some((name) => music.parts.includes(name))),
  },
  genres: createNameFilter(genres, (score) => score.genres),
  instrumentation: createNameFilter(ensembles, ({ ensemble }) => [ensemble]),
  complexity: { choices: difficultyLevels, matches: ({ complexity }, id) => String(complexity) === id },
  type: createFilter({
    official: ['Official scores', ({ publisher }) => Boolean(publisher)],
    'non-official': ['Community scores', ({ publisher }) => !publisher],
    free_play: ['Free to view & play', isReserved],
    free_download: ['Free to view, play & download', (score) => !isReserved(score)],
  }),
  recording_type: createFilter({
    original: ['Original', ({ recording }) => recording === 'original'],
    arrangement: ['Arrangement', ({ recording }) => recording === 'arrangement'],
    'public-domain': ['Public domain', ({ recording }) => recording === 'public-domain'],
  }),
  license: createFilter({
    to_play: ['For personal use only', () => true],
    to_share: ['To share', (score) => !isReserved(score)],
    to_use_commercially: ['To use commercially', (score) => !isReserved(score) && !/-nc/.test(score.license)],
    to_modify_commercially: ['To modify commercially', (score) => !isReserved(score) && !/-n[cd]/.test(score.license)],
  }),
};

/** Joins the texts of a score that can be searched, such as its title. */
export function getSearchableText({ title, description, authorName, artist, composition }: Score): string {
  const names = [
    authorName,
    artist && catalogueData.artists.get(artist)?.name,
    composition && catalogueData.compositions.get(composition)?.name,
  ];
  return [title, description, ...names].join('\n');
}

/** Returns a filter for the conditions without a list of choices: text, number of parts, artist and composition. */
function createBasicFilter(params: Params) {
  const matchesSearch = createWordMatcher(params.text('text'));
  const partCount = params.integer('parts', 0);
  const minParts = partCount || params.integer('parts_min', 0) || 0;
  const maxParts = partCount || params.integer('parts_max', 0) || Infinity;
  const artistId = params.number('artist_id');
  const compositionId = params.number('song_id');
  return (score: Score) =>
    score.music.parts.length >= minParts &&
    score.music.parts.length <= maxParts &&
    (artistId === undefined || score.artist === artistId) &&
    (compositionId === undefined || score.composition === compositionId) &&
    matchesSearch(getSearchableText(score));
}

/** Finds and sorts the matching scores. Also returns filter choices, each with the number of scores that it finds. */
export function search(scores: Score[], params: Params) {
  const isNewForYouHub = params.text('hub_alias') === 'new-for-you';
  const sortType = params.text('sort') ?? (isNewForYouHub ? 'date_uploaded' : undefined);
  const candidates = (isNewForYouHub ? sortScoresForSearch(scores, 'date_uploaded').slice(0, 20) : scores).filter(
    createBasicFilter(params),
  );

  const { results, countChoices } = filterByFacets(candidates, filters, params);
  const instrumentChoices = countChoices('instrument');

  return {
    scores: sortScoresForSearch(results, sortType, params.text('text')),
    filters: {
      parts: null,
      parts_min: 1,
      parts_max: 12,
      instrument: instrumentChoices,
      genres: countChoices('genres'),
      complexity: countChoices('complexity'),
      instrumentation: countChoices('instrumentation'),
      type: countChoices('type'),
      recording_type: countChoices('recording_type'),
      musicxml_instruments: instrumentChoices
        .filter(({ parent_id }) => parent_id !== 0)
        .map(({ id, name, count }) => ({ id, name, count, musicxml_name: name })),
    },
  };
}
