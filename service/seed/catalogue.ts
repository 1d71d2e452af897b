import type { Score } from '../records';
import { daysAgo } from './dates';
import { seedScores } from './scores';

const annasFavourites = [1007, 1002, 1001, ...Array.from({ length: 19 }, (_, i) => 2031 + i * 2)];

/** Who keeps a score, and for how many days: Anna most of them, and others four of hers. */
const keepers = new Map<number, readonly [user: number, days: number]>([
  ...annasFavourites.map((score, i) => [score, [1, 30 + i]] as const),
  [2002, [103, 23]],
  [2009, [109, 17]],
  [2017, [115, 11]],
  [2024, [121, 5]],
]);

/** The seed's scores with what people have done to them. */
export const seedCatalogue = (): Score[] =>
  seedScores.map((score) => {
    const [keeper, days = 0] = keepers.get(score.id) ?? [];
    return {
      ...score,
      // Every search reads these thousands of times.
      music: Object.freeze(score.music),
      genres: Object.freeze(score.genres),
      dateCreated: daysAgo(score.age),
      dateUpdated: daysAgo(score.age / 2),
      ratings: new Map(score.id === 1007 ? [[1, 4]] : []),
      keptBy: new Map(keeper ? [[keeper, daysAgo(days)]] : []),
    };
  });
