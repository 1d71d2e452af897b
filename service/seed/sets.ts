/*
 * Builds the sample sets of users 1 and 2 from the catalog of scores. A title that has a condition
 * in `themes` selects its scores by it, and other titles get a slice of the catalog whose position
 * and length follow from the set's id. Each set carries its score ids along, and `seedDatabase`
 * turns them into rows of `setScores` after it has inserted the sets.
 */
import type { NewRow } from '../database/schema';
import type { SeedScore } from '../records';

/** Titles of Anna's sets. The first set is long, the second is private, and the third is empty. */
const annasTitles = [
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
const bensTitles = ['Duets', 'Street music', 'Drafts'];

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
  // Scores with ids up to 2000 don't appear in any set.
  const ordinaryScores = scores.filter(({ id }) => id > 2000);
  const ordinaryIds = ordinaryScores.map(({ id }) => id);
  const getScoreIds = (id: number, title: string) => {
    const condition = themes.get(title);
    // A theme yields at most 12 scores. Without one, set 4 gets 7 scores from index 16, because 4
    // * 4 = 16 and 3 + 4 % 5 = 7.
    return condition
      ? ordinaryScores
          .filter(condition)
          .map((score) => score.id)
          .slice(0, 12)
      : ordinaryIds.slice(id * 4, id * 4 + 3 + (id % 5));
  };
  const createSet = (id: number, ownerId: number, title: string): SeedSet => ({
    id,
    owner: ownerId,
    title,
    description: id % 4 === 1 ? 'A few pages for my music stand.' : '',
    isPrivate: Number(title === 'Not ready yet' || title === 'Drafts'),
    scores: getScoreIds(id, title),
  });
  // Anna's 25 titles take ids 1 to 25, so Ben's start at 26. Another title for Anna would need a
  // higher start here, or two sets would share an id.
  return [
    { ...createSet(1, 1, annasTitles[0]!), scores: ordinaryIds.slice(0, 45) },
    createSet(2, 1, annasTitles[1]!),
    { ...createSet(3, 1, annasTitles[2]!), scores: [] },
    ...annasTitles.slice(3).map((title, i) => createSet(i + 4, 1, title)),
    ...bensTitles.map((title, i) => createSet(i + 26, 2, title)),
  ];
}
