/*
 * Sorts the sample scores into hubs, which are themed lists of score ids. Each entry in `rows`
 * pairs a hub with a condition, and `plays` and `isGenre` create the common conditions.
 * `getSeedHubs` orders the scores by views once, then keeps the first 45 that meet each condition.
 * Two more hubs follow that don't come from `rows`. A score can be in several hubs, and a hub can
 * be empty.
 */
import type { Hub, SeedScore } from '../records';
import { instruments } from './choices';

/**
 * Returns the keys of the direct children of a group, leaving out entries without a key. The name
 * must exist in `instruments`: `rows` calls this while the module loads, so a misspelt group stops
 * the import.
 */
const getGroupInstruments = (groupName: string) => {
  const { id } = instruments.find(({ name }) => name === groupName)!;
  return instruments.flatMap(({ parent_id, key }) => (parent_id === id && key ? [key] : []));
};
/**
 * Creates a condition that holds if at least one part of the score is among the names. They must
 * be instrument keys as in `music.parts`, not titles of groups.
 */
const plays =
  (...names: string[]) =>
  ({ music }: SeedScore) =>
    music.parts.some((part) => names.includes(part));
const isGenre =
  (...names: string[]) =>
  ({ genres }: SeedScore) =>
    genres.some((genre) => names.includes(genre));

type Row = [id: number, title: string, icon: string, isIncluded: (score: SeedScore) => boolean];

/** Hubs with the conditions for their scores. Never change or reuse an id, because users follow hubs by it. */
const rows: Row[] = [
  [1, 'Education', 'kivoclass', ({ id, complexity }) => id > 2000 && complexity > 0 && complexity < 3],
  [2, 'New', 'icon-new-for-you', ({ age }) => age < 120],
  [3, 'Piano', 'icon-piano', plays('piano')],
  [4, 'Film, TV & Video Games', 'icon-videogameandtv', isGenre('Soundtrack')],
  [5, 'Strings', 'icon-strings', plays(...getGroupInstruments('Strings'))],
  [6, 'Woodwinds', 'icon-woodwinds', plays(...getGroupInstruments('Woodwinds'))],
  [7, 'Saxophone', 'icon-saxophone', plays(...getGroupInstruments('Saxophones'))],
  [8, 'Trumpet', 'icon-trumpet', plays('trumpet')],
  [9, 'Guitar', 'icon-guitar', plays('guitar')],
  [10, 'Voice', 'icon-voice', plays('voice')],
  [11, 'Keyboard', 'icon-keyboard', plays(...getGroupInstruments('Keyboards'))],
  [12, 'Percussion', 'icon-percussion', plays(...getGroupInstruments('Percussion'))],
  [13, 'Marching Percussion', 'icon-marching-percussion', () => false],
  [14, 'Brass', 'icon-brass', plays(...getGroupInstruments('Brass'))],
  [15, 'Electronics', 'icon-electronics', plays('synthesizer')],
  [16, 'Folk', 'icon-folk', isGenre('Folk', 'World Music')],
  [17, 'For You', 'icon-selected-for-you', ({ stars }) => stars.average > 4.5],
  [18, 'Rainy Days', 'icon-rain', ({ id }) => id % 9 === 0],
  [19, 'Backstage', 'icon-piano', ({ id }) => id % 10 === 0],
];

export function getSeedHubs(scores: SeedScore[]): Hub[] {
  // The number of followers depends only on the id, so it is the same at every start: hub 7 has 40
  // + 2639 % 2400 = 279.
  const createHub = (id: number, title: string, alias: string, icon: string, hubScores: SeedScore[]): Hub => ({
    id,
    title,
    alias,
    icon,
    visible: title !== 'Backstage',
    followers: 40 + ((id * 377) % 2400),
    scores: hubScores.map((score) => score.id),
  });
  // Sorts a copy, because `sort` works in place and the last hub below needs the order that the
  // caller passed.
  const scoresSortedByViews = [...scores].sort((a, b) => b.views - a.views);
  return [
    ...rows.map(([id, title, icon, isIncluded]) => {
      // Each run of other characters becomes one hyphen: "Film, TV & Video Games" gives
      // `film-tv-video-games`.
      const alias = title.toLowerCase().replace(/[^a-z]+/g, '-');
      return createHub(id, title, alias, icon, scoresSortedByViews.filter(isIncluded).slice(0, 45));
    }),
    // The service's list of hubs leaves out these two, since clients add them themselves.
    createHub(111, 'Popular', 'top100view', 'icon-top-100-view', scoresSortedByViews.slice(0, 100)),
    {
      ...createHub(
        538,
        'Selected for you',
        'selected-for-you',
        'icon-selected-for-you',
        scores.filter(({ id }) => id % 3 === 1),
      ),
      keepsOrder: true,
    },
  ];
}
