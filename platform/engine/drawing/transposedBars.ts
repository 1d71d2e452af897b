/** The bars of a part in another key: its notes, their accidentals, chord symbols and key signatures. */

import type { WrittenBar } from '../score/writtenBars';
import { child, element, numberOf, textOf, type XmlElement } from '../score/xml';
import { SHARPS, SIGNS } from './accidentals';
import { withSources } from './barSources';
import { keyOfStaff, keysOf } from './keySignatures';

const STEPS = 'CDEFGAB';

/** `newKey` tells the new spelling of each key signature. */
export function transposedBars(
  bars: WrittenBar[],
  semitones: number,
  newKey: (fifths: number) => number,
): WrittenBar[] {
  const keys = keysOf(bars);
  return bars.map((bar, index) => {
    const distance = (staff: number) => {
      const fifths = fifthsOf(keyOfStaff(keys[index]!, staff));
      return newKey(fifths) - fifths;
    };
    const notes = bar.notes.map(
      ({ source, staff }) => [source, movedNote(source, semitones, distance(staff + 1))] as const,
    );
    const chords = bar.marks
      .filter(({ source }) => source.name === 'harmony')
      .map(({ source }) => [source, movedChord(source, distance(numberOf(source, 'staff') ?? 1))] as const);
    const attributes = bar.source.children
      .filter(({ name }) => name === 'attributes')
      .map((source) => [source, withKeys(source, newKey)] as const);
    return withSources(new Map([...notes, ...chords, ...attributes]))(bar);
  });
}

/** A key of the composer's own making is told by the accidentals of its notes. */
const fifthsOf = (key: XmlElement) => numberOf(key, 'fifths') ?? 0;

const withKeys = (attributes: XmlElement, newKey: (fifths: number) => number): XmlElement => ({
  ...attributes,
  children: attributes.children.map((inner) =>
    inner.name === 'key' ? element('key', [element('fifths', newKey(fifthsOf(inner)))], inner.attributes) : inner,
  ),
});

interface Tone {
  step: string;
  alter: number;
}

/** By so many fifths. */
function movedTone({ step, alter }: Tone, fifths: number): Tone {
  const place = SHARPS.indexOf(step) + fifths;
  return { step: SHARPS.at(place % 7)!, alter: alter + Math.floor(place / 7) };
}

function movedNote(note: XmlElement, semitones: number, distance: number): XmlElement {
  const pitch = child(note, 'pitch');
  if (!pitch) return note;
  const tone = { step: textOf(pitch, 'step'), alter: numberOf(pitch, 'alter') ?? 0 };
  const usual = movedTone(tone, distance).alter;
  // There are no signs for three semitones.
  const fifths = Math.abs(usual) < 3 ? distance : distance - Math.sign(usual) * 12;
  const { step, alter } = movedTone(tone, fifths);
  // A fifth is four steps and seven semitones; what is missing of the way are octaves of seven steps.
  const steps = 4 * fifths + (7 * (semitones - 7 * fifths)) / 12;
  const octave = Math.floor(((numberOf(pitch, 'octave') ?? 4) * 7 + STEPS.indexOf(tone.step) + steps) / 7);
  return {
    ...note,
    children: note.children.map((inner) => {
      if (inner === pitch)
        return element('pitch', [element('step', step), element('alter', alter), element('octave', octave)]);
      return inner.name === 'accidental' && SIGNS.includes(inner.text.trim())
        ? { ...inner, text: SIGNS[alter + 2] ?? inner.text }
        : inner;
    }),
  };
}

const movedChord = (harmony: XmlElement, distance: number): XmlElement => ({
  ...harmony,
  children: harmony.children.map((inner) => {
    const { name } = inner;
    if (name !== 'root' && name !== 'bass') return inner;
    const tone = { step: textOf(inner, `${name}-step`), alter: numberOf(inner, `${name}-alter`) ?? 0 };
    const { step, alter } = movedTone(tone, distance);
    return element(name, [element(`${name}-step`, step), element(`${name}-alter`, alter)]);
  }),
});
