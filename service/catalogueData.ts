/** The read-only data that ships with the service. What users do with it is stored in the database. */

import { allSeedArtists, allSeedCompositions } from './seed/artists';
import { allSeedCourses } from './seed/courses';
import { getSeedHubs } from './seed/hubs';
import { allSeedQuizzes } from './seed/quizzes';
import { allSeedScores } from './seed/scores';
import { allSeedSongbooks } from './seed/songbooks';

const indexById = <T extends { id: number }>(list: T[]): ReadonlyMap<number, Readonly<T>> =>
  new Map(list.map((entry) => [entry.id, entry]));

export const catalogueData = {
  scores: indexById(allSeedScores),
  artists: indexById(allSeedArtists),
  compositions: indexById(allSeedCompositions),
  hubs: indexById(getSeedHubs(allSeedScores)),
  courses: indexById(allSeedCourses),
  songbooks: indexById(allSeedSongbooks),
  quizzes: indexById(allSeedQuizzes),
};
