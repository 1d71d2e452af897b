import type { Choice } from './choices';

/** Values that the course search can filter by. */

const createChoices = (names: string[]): Choice[] => names.map((name, i) => ({ id: String(i + 1), name }));

export const courseLevels = createChoices(['Beginner', 'Intermediate', 'Advanced', 'All levels']);

export const courseInstruments = createChoices([
  'Piano',
  'Violin',
  'Guitar',
  'Voice',
  'Flute',
  'Cello',
  'Trumpet',
  'Percussion',
  'Theory',
]);

/** Names of topics by the keywords in `courses.txt`. */
export const courseTopics = new Map(
  Object.entries({
    technique: 'Technique',
    reading: 'Reading music',
    theory: 'Music theory',
    listening: 'Ear training',
    practice: 'Practising well',
    style: 'Style',
    improvisation: 'Improvisation',
    ensemble: 'Playing together',
    recording: 'Recording',
  }),
);
