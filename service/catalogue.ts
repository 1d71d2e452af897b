/** The read-only data that ships with the service. What users do with it is stored in the database. */

import { seedArtists, seedCompositions } from './seed/artists';
import { seedCourses } from './seed/courses';
import { getSeedHubs } from './seed/hubs';
import { seedQuizzes } from './seed/quizzes';
import { seedScores } from './seed/scores';
import { seedSongbooks } from './seed/songbooks';

const byId = <T extends { id: number }>(list: T[]): ReadonlyMap<number, Readonly<T>> =>
  new Map(list.map((entry) => [entry.id, entry]));

export const catalogue = {
  scores: byId(seedScores),
  artists: byId(seedArtists),
  compositions: byId(seedCompositions),
  hubs: byId(getSeedHubs(seedScores)),
  courses: byId(seedCourses),
  songbooks: byId(seedSongbooks),
  quizzes: byId(seedQuizzes),
};
