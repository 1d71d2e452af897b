import type { Score } from '../records';
import { daysAgo } from './dates';
import { seedScores } from './scores';

const annasFavourites = [1007, 1002, 1001, ...Array.from({ length: 19 }, (_, i) => 2031 + i * 2)];

/** The seed's scores with what people have done to them. */
export const seedCatalogue = (): Score[] =>
  seedScores.map((score) => {
    const favourite = annasFavourites.indexOf(score.id);
    return {
      ...score,
      // Every search reads these thousands of times.
      music: Object.freeze(score.music),
      genres: Object.freeze(score.genres),
      dateCreated: daysAgo(score.age),
      dateUpdated: daysAgo(score.age / 2),
      ratings: new Map(score.id === 1007 ? [[1, 4]] : []),
      keptBy: new Map(favourite < 0 ? [] : [[1, daysAgo(3 + favourite)]]),
    };
  });
