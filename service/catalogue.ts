/** What ships with the service. Nobody changes it: what people do with it stands in the database. */

import { seedArtists, seedCompositions } from './seed/artists';
import { seedCourses } from './seed/courses';
import { seedHubs } from './seed/hubs';
import { seedQuizzes } from './seed/quizzes';
import { seedScores } from './seed/scores';
import { seedSongbooks } from './seed/songbooks';

const byId = <T extends { id: number }>(list: T[]): ReadonlyMap<number, Readonly<T>> =>
  new Map(list.map((entry) => [entry.id, entry]));

export const catalogue = {
  scores: byId(seedScores),
  artists: byId(seedArtists),
  compositions: byId(seedCompositions),
  hubs: byId(seedHubs(seedScores)),
  courses: byId(seedCourses),
  songbooks: byId(seedSongbooks),
  quizzes: byId(seedQuizzes),
};
