import type { License, SeedScore } from '../records';
import { getArtistAndComposition, allSeedArtists } from './artists';
import type { Notes } from './music/buildPiece';
import type { InstrumentName } from './music/instruments';
import { getPieceHeader } from './music/pieces';
import facts from './scoreFacts.json';

/** A score with only its distinctive values. `completeScore` adds the others. */
export type Draft = Pick<SeedScore, 'title' | 'notes'> &
  Partial<SeedScore> & {
    hasNoKey?: true;
    /**
     * Whether the piece comes from the dice game. Such a piece suits all instruments, so the next group in `lineUps`
     * plays it.
     */
    isThrown?: true;
  };

/** Groups of instruments that play the pieces of the dice game in turn. */
const lineUps: InstrumentName[][] = [
  ['piano'],
  ['violin', 'piano'],
  ['guitar'],
  ['violin', 'violin', 'viola', 'cello'],
  ['piano'],
  ['flute', 'guitar'],
  ['clarinet', 'cello', 'piano'],
  ['piano'],
  ['soprano saxophone', 'alto saxophone', 'tenor saxophone', 'baritone saxophone'],
  ['accordion', 'contrabass'],
  ['trumpet', 'trumpet', 'french horn', 'trombone', 'tuba'],
  ['harp'],
  [
    'piccolo',
    'flute',
    'oboe',
    'english horn',
    'clarinet',
    'bassoon',
    'french horn',
    'trumpet',
    'trombone',
    'tuba',
    'timpani',
    'percussion',
  ],
  ['organ'],
  ['oboe', 'harp'],
  ['synthesizer', 'bass', 'percussion'],
  ['harpsichord'],
  ['cello', 'piano'],
  ['piccolo', 'clarinet', 'alto saxophone', 'trumpet', 'trombone', 'tuba', 'percussion'],
];

const licenses: License[] = [
  'publicdomain',
  'cc-by',
  'cc-zero',
  'all-rights-reserved',
  'cc-by-sa',
  'cc-by-nc',
  'cc-by-nd',
  'cc-by-nc-sa',
  'cc-by-nc-nd',
];

/** Returns a number below `limit` that looks random, but is always the same for an id. */
const spread = (id: number, limit: number) => (Math.imul(id, 2_654_435_761) >>> 8) % limit;

/** Age in days of Ben's latest scores, by id. All other scores are older. */
const newest = new Map([
  [2060, 21],
  [2120, 15],
  [2180, 9],
  [2240, 3],
]);

const pick = <T>(list: T[], i: number): T => list[i % list.length]!;

const sizes = ['', 'Solo', 'Duet', 'Trio', 'Quartet'];

function ensembleOf(parts: string[]): string {
  if (parts.length > 1 && parts.every((part) => part === 'voice')) return 'Choir';
  if (parts.join() === 'violin,violin,viola,cello') return 'String Quartet';
  if (parts.length === 5 && parts.includes('tuba')) return 'Brass Quintet';
  return sizes[parts.length] ?? (parts.length > 10 ? 'Orchestra' : 'Marching Band');
}

/** Facts about the music by score id. `scoreFacts.test.ts` updates them. */
const known: Partial<Record<string, SeedScore['music']>> = facts;
const unknown: SeedScore['music'] = { parts: [], measures: 0, pages: 0, duration: 0 };

type Description = Pick<SeedScore, 'description' | 'complexity' | 'recording' | 'genres' | 'artist' | 'composition'>;

/** Derives the facts about a score from its piece and the way that it was arranged. */
function describe({ piece, players, key, feel }: Notes): Description {
  const { title, description, genres, difficulty } = getPieceHeader(piece);
  const origin = getArtistAndComposition(title);
  const isArranged = Boolean(players ?? key ?? feel);
  return {
    ...origin,
    description,
    complexity: feel === 'easy' ? 1 : difficulty,
    recording: origin.artist ? (isArranged ? 'arrangement' : 'public-domain') : 'original',
    genres: [
      ...genres,
      ...(feel === 'rock' ? ['Rock'] : []),
      ...(players?.includes('synthesizer') ? ['Electronic'] : []),
    ],
  };
}

const thrown: Description = { description: '', complexity: 2, recording: 'original', genres: [] };

/** Adds all values that a draft doesn't have. They are the same at every start. */
export function completeScore(id: number, { hasNoKey, isThrown, ...given }: Draft): SeedScore {
  const i = id % 1000;
  const { parts, key, measures, pages, duration } = known[id] ?? unknown;
  return {
    id,
    author: id <= 2030 ? 1 : pick([2, ...Array.from({ length: 59 }, (_, n) => 101 + n)], i * 7),
    license: pick(licenses, i),
    ensemble: ensembleOf(parts),
    music: { parts, key: hasNoKey ? undefined : key, measures, pages, duration },
    age: newest.get(id) ?? 30 + spread(id + 1, 700),
    views: 140 + spread(id, 9000),
    stars: { count: 3 + spread(id, 160), average: 3.8 + spread(id + 2, 12) / 10 },
    favourites: 5 + spread(id, 900),
    ...(isThrown ? thrown : describe(given.notes)),
    ...given,
    notes: isThrown ? { ...given.notes, players: pick(lineUps, i) } : given.notes,
  };
}

/** Returns the composer's name as it is printed on the score. */
export const getComposerName = ({ artist, notes }: SeedScore): string =>
  allSeedArtists.find(({ id }) => id === artist)?.name ?? getPieceHeader(notes.piece).composer;
