import type { Visitor } from '../records';
import { seedArtists, seedCompositions } from '../seed/artists';
import { seedCatalogue } from '../seed/catalogue';
import { seedCourses } from '../seed/courses';
import { seedFeed } from '../seed/feed';
import { seedHubs } from '../seed/hubs';
import { seedAnswers, seedQuizzes } from '../seed/quizzes';
import { seedSets } from '../seed/sets';
import { seedSongbooks } from '../seed/songbooks';
import { seedUsers } from '../seed/users';
import { defaultSettings } from './settings';

const byId = <T extends { id: number }>(list: T[]) => new Map(list.map((entry) => [entry.id, entry]));

function createState() {
  const users = byId(seedUsers());
  const scores = byId(seedCatalogue());
  return {
    settings: defaultSettings(),
    nextId: 900001,
    users,
    scores,
    sets: byId(seedSets([...scores.values()])),
    hubs: byId(seedHubs([...scores.values()])),
    artists: byId(seedArtists),
    compositions: byId(seedCompositions),
    courses: byId(seedCourses()),
    songbooks: byId(seedSongbooks()),
    /** Songbooks opened, the latest first. */
    openedSongbooks: new Map<Visitor, number[]>([[users.get(1)!, [403, 405]]]),
    quizzes: byId(seedQuizzes),
    /** Ids of the answers chosen, by quiz. */
    quizAnswers: new Map<Visitor, Map<number, number[]>>([[users.get(1)!, new Map([[25, seedAnswers]])]]),
    /** The newest entry last. */
    feed: seedFeed([...scores.values()]),
    /** Variations that a client chose itself. */
    variations: new Map<string, Record<string, number>>(),
    spentTokens: new Set<string>(),
  };
}

/** Everything that the service remembers. Read it afresh on each use: a reset puts a new one in its place. */
export let state = createState();

export function resetState() {
  state = createState();
}

export const newId = () => state.nextId++;
