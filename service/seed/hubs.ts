import type { Hub, SeedScore } from '../records';
import { instruments } from './choices';

const groupOf = (group: string) => {
  const { id } = instruments.find(({ name }) => name === group)!;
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

type Row = [title: string, icon: string, holds: (score: SeedScore) => boolean];

/** Hubs with the conditions for their scores. The id of a hub is its position, starting from 1. */
const rows: Row[] = [
  ['Education', 'kivoclass', ({ id, complexity }) => id > 2000 && complexity > 0 && complexity < 3],
  ['New', 'icon-new-for-you', ({ age }) => age < 120],
  ['Piano', 'icon-piano', plays('piano')],
  ['Film, TV & Video Games', 'icon-videogameandtv', isGenre('Soundtrack')],
  ['Strings', 'icon-strings', plays(...groupOf('Strings'))],
  ['Woodwinds', 'icon-woodwinds', plays(...groupOf('Woodwinds'))],
  ['Saxophone', 'icon-saxophone', plays(...groupOf('Saxophones'))],
  ['Trumpet', 'icon-trumpet', plays('trumpet')],
  ['Guitar', 'icon-guitar', plays('guitar')],
  ['Voice', 'icon-voice', plays('voice')],
  ['Keyboard', 'icon-keyboard', plays(...groupOf('Keyboards'))],
  ['Percussion', 'icon-percussion', plays(...groupOf('Percussion'))],
  ['Marching Percussion', 'icon-marching-percussion', () => false],
  ['Brass', 'icon-brass', plays(...groupOf('Brass'))],
  ['Electronics', 'icon-electronics', plays('synthesizer')],
  ['Folk', 'icon-folk', isGenre('Folk', 'World Music')],
  ['For You', 'icon-selected-for-you', ({ stars }) => stars.average > 4.5],
  ['Rainy Days', 'icon-rain', ({ id }) => id % 9 === 0],
  ['Backstage', 'icon-piano', ({ id }) => id % 10 === 0],
];

export function getSeedHubs(scores: SeedScore[]): Hub[] {
  const hub = (id: number, title: string, alias: string, icon: string, held: SeedScore[]): Hub => ({
    id,
    title,
    alias,
    icon,
    visible: title !== 'Backstage',
    followers: 40 + ((id * 377) % 2400),
    scores: held.map((score) => score.id),
  });
  const byViews = [...scores].sort((a, b) => b.views - a.views);
  return [
    ...rows.map(([title, icon, holds], i) => {
      const alias = title.toLowerCase().replace(/[^a-z]+/g, '-');
      return hub(i + 1, title, alias, icon, byViews.filter(holds).slice(0, 45));
    }),
    // The service's list of hubs leaves out these two, since clients add them themselves.
    hub(111, 'Popular', 'top100view', 'icon-top-100-view', byViews.slice(0, 100)),
    {
      ...hub(
        538,
        'Selected for you',
        'selected-for-you',
        'icon-selected-for-you',
        scores.filter(({ id }) => id % 3 === 1),
      ),
      isMixed: true,
    },
  ];
}
