import type { Hub, SeedScore } from '../records';
import { instruments } from './choices';

const getGroupInstruments = (groupName: string) => {
  const { id } = instruments.find(({ name }) => name === groupName)!;
  return instruments.flatMap(({ parent_id, key }) => (parent_id === id && key ? [key] : []));
};
const plays =
  (...names: string[]) =>
  ({ music }: SeedScore) =>
    music.parts.some((part) => names.includes(part));
const isGenre =
  (...names: string[]) =>
  ({ genres }: SeedScore) =>
    genres.some((genre) => names.includes(genre));

type Row = [title: string, icon: string, isIncluded: (score: SeedScore) => boolean];

/** Hubs with the conditions for their scores. The id of a hub is its position, starting from 1. */
const rows: Row[] = [
  ['Education', 'kivoclass', ({ id, complexity }) => id > 2000 && complexity > 0 && complexity < 3],
  ['New', 'icon-new-for-you', ({ age }) => age < 120],
  ['Piano', 'icon-piano', plays('piano')],
  ['Film, TV & Video Games', 'icon-videogameandtv', isGenre('Soundtrack')],
  ['Strings', 'icon-strings', plays(...getGroupInstruments('Strings'))],
  ['Woodwinds', 'icon-woodwinds', plays(...getGroupInstruments('Woodwinds'))],
  ['Saxophone', 'icon-saxophone', plays(...getGroupInstruments('Saxophones'))],
  ['Trumpet', 'icon-trumpet', plays('trumpet')],
  ['Guitar', 'icon-guitar', plays('guitar')],
  ['Voice', 'icon-voice', plays('voice')],
  ['Keyboard', 'icon-keyboard', plays(...getGroupInstruments('Keyboards'))],
  ['Percussion', 'icon-percussion', plays(...getGroupInstruments('Percussion'))],
  ['Marching Percussion', 'icon-marching-percussion', () => false],
  ['Brass', 'icon-brass', plays(...getGroupInstruments('Brass'))],
  ['Electronics', 'icon-electronics', plays('synthesizer')],
  ['Folk', 'icon-folk', isGenre('Folk', 'World Music')],
  ['For You', 'icon-selected-for-you', ({ stars }) => stars.average > 4.5],
  ['Rainy Days', 'icon-rain', ({ id }) => id % 9 === 0],
  ['Backstage', 'icon-piano', ({ id }) => id % 10 === 0],
];

export function getSeedHubs(scores: SeedScore[]): Hub[] {
  const createHub = (id: number, title: string, alias: string, icon: string, hubScores: SeedScore[]): Hub => ({
    id,
    title,
    alias,
    icon,
    visible: title !== 'Backstage',
    followers: 40 + ((id * 377) % 2400),
    scores: hubScores.map((score) => score.id),
  });
  const scoresSortedByViews = [...scores].sort((a, b) => b.views - a.views);
  return [
    ...rows.map(([title, icon, isIncluded], i) => {
      const alias = title.toLowerCase().replace(/[^a-z]+/g, '-');
      return createHub(i + 1, title, alias, icon, scoresSortedByViews.filter(isIncluded).slice(0, 45));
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
