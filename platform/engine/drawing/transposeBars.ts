/** Transposes the bars of a part: notes, accidentals, chord symbols and key signatures. */

import type { WrittenBar } from '../score/writtenBars';
import { findChild, createXmlElement, getChildNumber, getChildText, type XmlElement } from '../score/xml';
import { ORDER_OF_SHARPS, ACCIDENTAL_NAMES } from './accidentals';
import { getKeyOfStaff, getKeysByBar } from './keySignatures';
import { replaceXmlInBar } from './replaceXmlInBar';

const STEPS = 'CDEFGAB';

/** `newKey` converts the fifths of an old key signature to those of the new one. */
export function transposeBars(bars: WrittenBar[], semitones: number, newKey: (fifths: number) => number): WrittenBar[] {
  const keys = getKeysByBar(bars);
  return bars.map((bar, index) => {
    const distance = (staff: number) => {
      const fifths = fifthsOf(getKeyOfStaff(keys[index]!, staff));
      return newKey(fifths) - fifths;
    };
    const notes = bar.notes.map(
      ({ source, staff }) => [source, movedNote(source, semitones, distance(staff + 1))] as const,
    );
    const chords = bar.marks
      .filter(({ source }) => source.name === 'harmony')
      .map(({ source }) => [source, movedChord(source, distance(getChildNumber(source, 'staff') ?? 1))] as const);
    const attributes = bar.source.children
      .filter(({ name }) => name === 'attributes')
      .map((source) => [source, withKeys(source, newKey)] as const);
    return replaceXmlInBar(new Map([...notes, ...chords, ...attributes]))(bar);
  });
}

/** Returns the fifths of a key. Non-traditional keys count as 0, so their notes get accidentals instead. */
const fifthsOf = (key: XmlElement) => getChildNumber(key, 'fifths') ?? 0;

const withKeys = (attributes: XmlElement, newKey: (fifths: number) => number): XmlElement => ({
  ...attributes,
  children: attributes.children.map((inner) =>
    inner.name === 'key'
      ? createXmlElement('key', [createXmlElement('fifths', newKey(fifthsOf(inner)))], inner.attributes)
      : inner,
  ),
});

interface Tone {
  step: string;
  alter: number;
}

/** Transposes a tone by a number of fifths. */
function movedTone({ step, alter }: Tone, fifths: number): Tone {
  const place = ORDER_OF_SHARPS.indexOf(step) + fifths;
  return { step: ORDER_OF_SHARPS.at(place % 7)!, alter: alter + Math.floor(place / 7) };
}

function movedNote(note: XmlElement, semitones: number, distance: number): XmlElement {
  const pitch = findChild(note, 'pitch');
  if (!pitch) return note;
  const tone = { step: getChildText(pitch, 'step'), alter: getChildNumber(pitch, 'alter') ?? 0 };
  const usual = movedTone(tone, distance).alter;
  // There is no accidental for three semitones, so use another spelling.
  const fifths = Math.abs(usual) < 3 ? distance : distance - Math.sign(usual) * 12;
  const { step, alter } = movedTone(tone, fifths);
  // A fifth is four steps, or seven semitones. The semitones that remain are octaves of seven steps each.
  const steps = 4 * fifths + (7 * (semitones - 7 * fifths)) / 12;
  const octave = Math.floor(((getChildNumber(pitch, 'octave') ?? 4) * 7 + STEPS.indexOf(tone.step) + steps) / 7);
  return {
    ...note,
    children: note.children.map((inner) => {
      if (inner === pitch)
        return createXmlElement('pitch', [
          createXmlElement('step', step),
          createXmlElement('alter', alter),
          createXmlElement('octave', octave),
        ]);
      return inner.name === 'accidental' && ACCIDENTAL_NAMES.includes(inner.text.trim())
        ? { ...inner, text: ACCIDENTAL_NAMES[alter + 2] ?? inner.text }
        : inner;
    }),
  };
}

const movedChord = (harmony: XmlElement, distance: number): XmlElement => ({
  ...harmony,
  children: harmony.children.map((inner) => {
    const { name } = inner;
    if (name !== 'root' && name !== 'bass') return inner;
    const tone = { step: getChildText(inner, `${name}-step`), alter: getChildNumber(inner, `${name}-alter`) ?? 0 };
    const { step, alter } = movedTone(tone, distance);
    return createXmlElement(name, [createXmlElement(`${name}-step`, step), createXmlElement(`${name}-alter`, alter)]);
  }),
});
