import type { NewRow } from '../database/schema';
import type { SeedScore } from '../records';

/** Titles of Anna's sets. The first set is long, the second is private, and the third is empty. */
const annas = [
  'Sunday mornings',
  'Not ready yet',
  'Summer holidays',
  'Recital in May',
  'For the choir',
  'Warm-ups',
  'Rainy evenings',
  'With Ben',
  'Sight-reading',
  'Birthday songs',
  'Left hand alone',
  'Grandmother’s favourites',
  'Old and slow',
  'Waltzes',
  'First year',
  'Second year',
  'Christmas',
  'Campfire',
  'Four strings',
  'Encore!',
  'Wedding in June',
  'To transpose',
  'Train practice',
  'One page only',
  'Learn next',
];
const bens = ['Duets', 'Street music', 'Drafts'];

/** Conditions for sets whose titles say what they contain. The other sets contain any scores. */
const themes = new Map<string, (score: SeedScore) => boolean>([
  ['For the choir', ({ ensemble }) => ensemble === 'Choir'],
  ['Waltzes', ({ title }) => /Waltz|Danube|Bonnie|Clementine|Range/.test(title)],
  ['First year', ({ complexity, music }) => complexity === 1 && music.parts.join() === 'piano'],
  ['Christmas', ({ genres }) => genres.includes('Christmas')],
  ['Campfire', ({ music }) => music.parts.includes('guitar')],
  ['Four strings', ({ ensemble }) => ensemble === 'String Quartet'],
  ['Wedding in June', ({ title }) => /Canon|Bridal|Jesu|Minuet/.test(title)],
  ['Duets', ({ ensemble }) => ensemble === 'Duet'],
]);

type SeedSet = NewRow<'sets'> & { id: number; scores: number[] };

export function getSeedSets(scores: SeedScore[]): SeedSet[] {
  const filler = scores.filter(({ id }) => id > 2000);
  const ids = filler.map(({ id }) => id);
  const scoresOf = (id: number, title: string) => {
    const fits = themes.get(title);
    return fits
      ? filler
          .filter(fits)
          .map((score) => score.id)
          .slice(0, 12)
      : ids.slice(id * 4, id * 4 + 3 + (id % 5));
  };
  const set = (id: number, owner: number, title: string): SeedSet => ({
    id,
    owner,
    title,
    description: id % 4 === 1 ? 'A few pages for my music stand.' : '',
    isPrivate: Number(title === 'Not ready yet' || title === 'Drafts'),
    scores: scoresOf(id, title),
  });
  return [
    { ...set(1, 1, annas[0]!), scores: ids.slice(0, 45) },
    set(2, 1, annas[1]!),
    { ...set(3, 1, annas[2]!), scores: [] },
    ...annas.slice(3).map((title, i) => set(i + 4, 1, title)),
    ...bens.map((title, i) => set(i + 26, 2, title)),
  ];
}
