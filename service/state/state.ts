import { randomBytes } from 'node:crypto';
import { userVisitor, type Visitor } from '../records';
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
import type { Store } from './store';
import { Table } from './table';

const byId = <T extends { id: number }>(list: T[]) => list.map((entry) => [entry.id, entry] as const);
const fixed = <T extends { id: number }>(list: T[]): ReadonlyMap<number, Readonly<T>> => new Map(byId(list));

/** Whatever is a `Table` may change, and is saved. */
function createState() {
  const scores = seedCatalogue();
  const anna = userVisitor(1);
  return {
    settings: defaultSettings(),
    hubs: fixed(seedHubs(scores)),
    artists: fixed(seedArtists),
    compositions: fixed(seedCompositions),
    quizzes: fixed(seedQuizzes),

    users: new Table(byId(seedUsers())),
    scores: new Table(byId(scores)),
    sets: new Table(byId(seedSets(scores))),
    courses: new Table(byId(seedCourses())),
    songbooks: new Table(byId(seedSongbooks())),
    /** Songbooks opened, the latest first. */
    openedSongbooks: new Table<Visitor, number[]>([[anna, [403, 405]]]),
    /** Ids of the answers chosen, by quiz. */
    quizAnswers: new Table<Visitor, Map<number, readonly number[]>>([[anna, new Map([[25, seedAnswers]])]]),
    /** The newest entry last. */
    feed: new Table(seedFeed(scores).entries()),
    /** Variations that a client chose itself. */
    variations: new Table<string, Record<string, number>>(),
    /** Refresh tokens that were used, by their ids: when each expires. Older rows only say `true`. */
    spentTokens: new Table<string, number | true>(),
    lastIds: new Table<string, number>(),
    secrets: new Table<string, string>(),
  };
}

/** Everything that the service remembers. Read it afresh on each use: a reset puts a new one in its place. */
export let state = createState();

let store: Store | undefined;

const tables = () =>
  new Map(
    Object.entries(state).flatMap(([name, value]) =>
      value instanceof Table ? [[name, value as Table<number | string, unknown>] as const] : [],
    ),
  );

/** Lays what earlier runs have changed over the seed, and saves there from now on. */
export function keepStateIn(opened: Store) {
  store = opened;
  state = createState();
  const byName = tables();
  for (const { table, key, value } of opened.rows) {
    if (value === undefined) byName.get(table)?.delete(key);
    else byName.get(table)?.set(key, value);
  }
  for (const table of byName.values()) table.unsaved.clear();
}

/** When the store refuses, it throws, and the next call brings the same changes again. */
export function saveChanges() {
  const changed = [...tables()].filter(([, { unsaved }]) => unsaved.size);
  if (!changed.length) return;
  store?.write(
    changed.flatMap(([name, table]) =>
      [...table.unsaved].map((key) => ({
        table: name,
        key,
        value: table.getUnwatched(key),
        isSeeded: table.seeded.has(key),
      })),
    ),
  );
  for (const [, { unsaved }] of changed) unsaved.clear();
}

export function resetState() {
  store?.clear();
  state = createState();
}

/** Above all ids of the seed, and never the same twice. */
export function newId(series: 'records' | 'feed' = 'records') {
  const id = (state.lastIds.get(series) ?? 900_000) + 1;
  state.lastIds.set(series, id);
  return id;
}

/** A key that only this service knows, made when it's first needed. */
export function secret(use: 'tokens' | 'files') {
  if (!state.secrets.has(use)) state.secrets.set(use, randomBytes(32).toString('hex'));
  return state.secrets.get(use)!;
}
