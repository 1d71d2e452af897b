/** Values that the score search can filter by. Instruments have names that clients can translate. */

export type Choice = { id: number | string; name: string; parent_id?: number };

/** Instruments by group, named as in the parts of scores. The piano belongs to no group. */
const groups: Record<string, string[]> = {
  Strings: ['violin', 'viola', 'cello', 'contrabass', 'harp'],
  'Guitars and basses': ['guitar', 'bass'],
  Woodwinds: ['flute', 'piccolo', 'recorder', 'oboe', 'english.horn', 'clarinet', 'bassoon'],
  Saxophones: ['soprano.saxophone', 'alto.saxophone', 'tenor.saxophone', 'baritone.saxophone'],
  Brass: ['trumpet', 'french.horn', 'trombone', 'tuba'],
  Keyboards: ['organ', 'harpsichord', 'accordion', 'synthesizer'],
  Voices: ['voice'],
  Percussion: ['percussion', 'timpani'],
};

const toTitle = (name: string) => {
  const nameWithSpaces = name.replaceAll('.', ' ');
  return nameWithSpaces.charAt(0).toUpperCase() + nameWithSpaces.slice(1);
};

export const instruments: (Choice & { key?: string })[] = [
  { id: 1, name: 'Piano', key: 'piano' },
  ...Object.entries(groups).flatMap(([groupName, names], i) => {
    const groupId = (i + 1) * 10;
    return [
      { id: groupId, name: groupName, parent_id: 0 },
      ...names.map((key, n) => ({ id: groupId + n + 1, name: toTitle(key), parent_id: groupId, key })),
    ];
  }),
];

const createChoices = (names: string[]): Choice[] => names.map((name, i) => ({ id: i + 1, name }));

export const genres = createChoices([
  'Classical',
  'Folk',
  'Jazz',
  'Pop',
  'Soundtrack',
  'Religious Music',
  'World Music',
  'Christmas',
  'Baroque',
  'Children',
  'Hymn',
  'Rock',
  'Electronic',
]);

export const ensembles = createChoices([
  'Solo',
  'Duet',
  'Trio',
  'Quartet',
  'String Quartet',
  'Brass Quintet',
  'Choir',
  'Marching Band',
  'Orchestra',
]);

/** Levels of difficulty. Their ids are the values of `complexity` in scores. */
export const difficultyLevels = createChoices(['Beginner', 'Intermediate', 'Advanced']);
