/** Reads, writes and transposes chords such as "Am" or "G7/B". */

import { throwError, type Interval, transposeTone, readTone, type Tone } from './pitch';

export type Harmony = {
  /** Start within the bar, in the same units as `length`. */
  at: number;
  length: number;
  root: Tone;
  kind: string;
  /** Note that the bass plays instead of the root. */
  bass?: Tone;
};

/** Kinds of chords, with their names in MusicXML and their intervals above the root. */
export const CHORD_KINDS: Record<string, [name: string, ...notes: Interval[]]> = {
  '': ['major', [2, 4], [4, 7]],
  m: ['minor', [2, 3], [4, 7]],
  7: ['dominant', [2, 4], [4, 7], [6, 10]],
  m7: ['minor-seventh', [2, 3], [4, 7], [6, 10]],
  maj7: ['major-seventh', [2, 4], [4, 7], [6, 11]],
  dim: ['diminished', [2, 3], [4, 6]],
  dim7: ['diminished-seventh', [2, 3], [4, 6], [6, 9]],
  m7b5: ['half-diminished', [2, 3], [4, 6], [6, 10]],
  sus4: ['suspended-fourth', [3, 5], [4, 7]],
};

export function readChord(text: string): Omit<Harmony, 'at' | 'length'> {
  const [, root = '', kind = '', bass] =
    /^([A-G][#b]?)([^/]*)(?:\/([A-G][#b]?))?$/.exec(text) ?? throwError(`Unknown chord: ${text}`);
  if (!CHORD_KINDS[kind]) throwError(`Unknown chord: ${text}`);
  return { root: readTone(root), kind, ...(bass && { bass: readTone(bass) }) };
}

const toneText = ({ step, alter }: Tone) => step + (['bb', 'b', '', '#', '##'][alter + 2] ?? '');
export const getChordText = ({ root, kind, bass }: Omit<Harmony, 'at' | 'length'>) =>
  toneText(root) + kind + (bass ? `/${toneText(bass)}` : '');

/** Returns the notes of a chord, starting with the root. */
export function getChordTones({ root, kind }: Harmony): Tone[] {
  const [, ...intervals] = CHORD_KINDS[kind]!;
  return [root, ...intervals.map((interval) => transposeTone(root, interval))];
}

export function transposeChord<Chord extends Omit<Harmony, 'at' | 'length'>>(chord: Chord, interval: Interval): Chord {
  return {
    ...chord,
    root: transposeTone(chord.root, interval),
    ...(chord.bass && { bass: transposeTone(chord.bass, interval) }),
  };
}

/** Reads chords such as "F | Bb C7 | -". They share a bar's beats: in 3/4, the first of two chords lasts two beats. */
export function readHarmonies(text: string, lengths: number[], beatType: number): Harmony[][] {
  const texts = text
    .split('|')
    .map((bar) => bar.trim())
    .filter(Boolean);
  if (texts.length !== lengths.length)
    throwError(`There are chords for ${texts.length} bars instead of ${lengths.length}`);
  const beat = beatType === 8 ? 36 : 96 / beatType;
  let before: string[] = [];
  return texts.map((bar, n) => {
    const names = bar === '%' ? before : bar.split(/\s+/).filter((name) => name !== '-');
    before = names;
    const beats = lengths[n]! / beat;
    let at = 0;
    return names.map((name, i) => {
      const end = i === names.length - 1 ? lengths[n]! : Math.ceil(((i + 1) * beats) / names.length) * beat;
      const harmony = { ...readChord(name), at, length: end - at };
      at = end;
      return harmony;
    });
  });
}
