import { translate } from '@/locale';

/** Limits of a filter by the number of parts. Not used yet. */
export const MIN_PARTS_COUNT = 0;
export const MAX_PARTS_COUNT = 100;

// oxfmt-ignore
const categories = [
  'any_instrument', 'piano', 'harpsichord', 'keyboard', 'percussion', 'organ', 'accordion', 'harmonica', 'guitar',
  'bass', 'violin', 'viola', 'cello', 'contrabass', 'strings', 'harp', 'timpani', 'voice', 'trumpet', 'trombone',
  'tuba', 'french_horn', 'brass_ensemble', 'soprano_saxophone', 'alto_saxophone', 'tenor_saxophone',
  'baritone_saxophone', 'oboe', 'english_horn', 'bassoon', 'clarinet', 'piccolo', 'flute', 'recorder',
  'other_woodwinds', 'synthesizer', 'sound_effects', 'bagpipe',
] as const;

/** Categories of instruments. "Any instrument" has no code, so the codes start at 0 with the piano. Not used yet. */
export const musicalInstruments = categories.map((category, index) => ({
  key: String(index + 1).padStart(3, '0'),
  name: translate(`instrument.${category}`),
  code: index ? String(index - 1) : '',
}));
