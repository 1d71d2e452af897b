/*
 * Narrows a list of scores step by step and reports how many scores the filter choices find. The
 * new-for-you hub first cuts the list to 20, then the text and the basic conditions reduce it, and
 * `filterByFacets` applies the choices in `facets` last. That order means the counts start from
 * scores that already match the text, artist, composition and number of parts. The text search is
 * exported too, so that other lists can search the same words.
 */
import { catalogueData } from '../../catalogueData';
import type { Params } from '../../http/params';
import { ensembles, genres, instruments, difficultyLevels } from '../../seed/choices';
import { searchByText } from '../../text';
import { type Facet, filterByFacets } from '../facets';
import type { Score } from '../objects';
import { sortScoresForSearch } from './scoreOrder';

const isReserved = ({ license }: Score) => license === 'all-rights-reserved';

/**
 * The keys are the names that `search` passes to `countChoices`, so a key renamed here must be
 * renamed there too. A choice's `id` and `name` are sent to the client, while `matches` decides
 * whether a score belongs to it.
 */
const facets: Record<string, Facet<Score>> = {
  instrument: instruments.map(({ key, ...choice }) => {
    // A group such as Strings finds the scores of all its instruments.
    const members = instruments.filter((instrument) => instrument.parent_id === choice.id);
    // The list starts with the instrument's own key, so the same test works for a single
    // instrument, which has no members, and for a group. A score matches if at least one of its
    // parts is in the list.
    const names = [key, ...members.map((instrument) => instrument.key)];
    return { ...choice, matches: ({ music }) => music.parts.some((part) => names.includes(part)) };
  }),
  genres: genres.map((choice) => ({ ...choice, matches: (score) => score.genres.includes(choice.name) })),
  instrumentation: ensembles.map((choice) => ({ ...choice, matches: ({ ensemble }) => ensemble === choice.name })),
  complexity: difficultyLevels.map((choice) => ({ ...choice, matches: ({ complexity }) => complexity === choice.id })),
  type: [
    { id: 'official', name: 'Official scores', matches: ({ publisher }) => Boolean(publisher) },
    { id: 'non-official', name: 'Community scores', matches: ({ publisher }) => !publisher },
    { id: 'free_play', name: 'Free to view & play', matches: isReserved },
    { id: 'free_download', name: 'Free to view, play & download', matches: (score) => !isReserved(score) },
  ],
  recording_type: [
    { id: 'original', name: 'Original', matches: ({ recording }) => recording === 'original' },
    { id: 'arrangement', name: 'Arrangement', matches: ({ recording }) => recording === 'arrangement' },
    { id: 'public-domain', name: 'Public domain', matches: ({ recording }) => recording === 'public-domain' },
  ],
  license: [
    { id: 'to_play', name: 'For personal use only', matches: () => true },
    { id: 'to_share', name: 'To share', matches: (score) => !isReserved(score) },
    {
      id: 'to_use_commercially',
      name: 'To use commercially',
      // A license such as `cc-by-nd` passes here but not in the next choice, whose pattern rejects
      // both `-nc` and `-nd`. One such as `cc-by-nc` fails both.
      matches: (score) => !isReserved(score) && !/-nc/.test(score.license),
    },
    {
      id: 'to_modify_commercially',
      name: 'To modify commercially',
      matches: (score) => !isReserved(score) && !/-n[cd]/.test(score.license),
    },
  ],
};

/** Names by which people search for a level of difficulty. */
const levelNames = ['', 'Easy, Beginner', 'Intermediate', 'Advanced'];

/** Joins the words by which people search for a score, such as its title in other languages and its instruments. */
function getNames({ title, authorName, artist, composition, music, genres: genreNames, ensemble, complexity }: Score) {
  // Undefined values become empty lines, because `join` writes them as empty text. `complexity` is
  // the index into `levelNames`, so 1 adds "Easy, Beginner" and 0 adds nothing to find.
  return [
    title,
    authorName,
    artist && catalogueData.artists.get(artist)?.name,
    composition && catalogueData.compositions.get(composition)?.name,
    composition && catalogueData.compositions.get(composition)?.otherNames,
    ...music.parts,
    ...genreNames,
    ensemble,
    levelNames[complexity],
  ].join('\n');
}

export const searchScoresByText = (scores: Score[], text?: string) => searchByText(scores, text, getNames);

/** Returns a filter for the other conditions without a list of choices: number of parts, artist and composition. */
function createBasicFilter(params: Params) {
  const partCount = params.integer('parts', 0);
  // An exact number of parts takes precedence over the range, and 0 counts as not given. With
  // `parts` 3, both limits are 3 whatever the range says. With just `parts_min` 2, scores with 2
  // or more parts match.
  const minParts = partCount || params.integer('parts_min', 0) || 0;
  const maxParts = partCount || params.integer('parts_max', 0) || Infinity;
  const artistId = params.number('artist_id');
  const compositionId = params.number('song_id');
  // Undefined is what switches the artist and composition conditions off, so an id of 0 would
  // still be compared.
  return (score: Score) =>
    score.music.parts.length >= minParts &&
    score.music.parts.length <= maxParts &&
    (artistId === undefined || score.artist === artistId) &&
    (compositionId === undefined || score.composition === compositionId);
}

/** Finds and sorts the matching scores. Also returns filter choices, each with the number of scores that it finds. */
export function search(scores: Score[], params: Params) {
  const isNewForYouHub = params.text('hub_alias') === 'new-for-you';
  // A sort type in the request changes the order of the results, but not which 20 scores the hub
  // offers.
  const sortType = params.text('sort') ?? (isNewForYouHub ? 'date_uploaded' : undefined);
  // The cut comes before the search, so text and filters look within these 20 scores. Cutting
  // afterwards would instead give 20 matches from the whole list.
  const listedScores = isNewForYouHub ? sortScoresForSearch(scores, 'date_uploaded').slice(0, 20) : scores;
  const candidates = searchScoresByText(listedScores, params.text('text')).filter(createBasicFilter(params));

  const { results, countChoices } = filterByFacets(candidates, facets, params);
  // Kept in a variable because the reply uses it twice: complete as `instrument`, and without the
  // choices whose `parent_id` is 0 as `musicxml_instruments`.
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
