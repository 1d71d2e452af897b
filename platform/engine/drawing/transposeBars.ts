/** Transposes the bars of a part: notes, accidentals, chord symbols and key signatures. */

import type { WrittenBar } from '../score/writtenBars';
import { findChild, createXmlElement, getChildNumber, getChildText, type XmlElement } from '../score/xml';
import { ORDER_OF_SHARPS, ACCIDENTAL_NAMES } from './accidentals';
import { getKeyOfStaff, getKeysByBar } from './keySignatures';
import { replaceXmlInBar } from './replaceXmlInBar';

const STEPS = 'CDEFGAB';

/** `transposeKey` converts the fifths of an old key signature to those of the new one. */
export function transposeBars(
  bars: WrittenBar[],
  semitones: number,
  transposeKey: (fifths: number) => number,
): WrittenBar[] {
  const keysByBar = getKeysByBar(bars);
  return bars.map((bar, index) => {
    const getKeyDistance = (staffNumber: number) => {
      const fifths = getFifths(getKeyOfStaff(keysByBar[index]!, staffNumber));
      return transposeKey(fifths) - fifths;
    };
    const noteReplacements = bar.notes.map(
      ({ element, staff }) => [element, transposeNote(element, semitones, getKeyDistance(staff + 1))] as const,
    );
    const chordReplacements = bar.marks
      .filter(({ element }) => element.name === 'harmony')
      .map(
        ({ element }) =>
          [element, transposeChord(element, getKeyDistance(getChildNumber(element, 'staff') ?? 1))] as const,
      );
    const signatureReplacements = bar.element.children
      .filter(({ name }) => name === 'attributes')
      .map((element) => [element, transposeKeySignatures(element, transposeKey)] as const);
    return replaceXmlInBar(new Map([...noteReplacements, ...chordReplacements, ...signatureReplacements]))(bar);
  });
}

/** Returns the fifths of a key. Non-traditional keys count as 0, so their notes get accidentals instead. */
const getFifths = (key: XmlElement) => getChildNumber(key, 'fifths') ?? 0;

const transposeKeySignatures = (attributes: XmlElement, transposeKey: (fifths: number) => number): XmlElement => ({
  ...attributes,
  children: attributes.children.map((child) =>
    child.name === 'key'
      ? createXmlElement('key', [createXmlElement('fifths', transposeKey(getFifths(child)))], child.attributes)
      : child,
  ),
});

interface Tone {
  step: string;
  alter: number;
}

/** Transposes a tone by a number of fifths. */
function transposeTone({ step, alter }: Tone, fifths: number): Tone {
  const position = ORDER_OF_SHARPS.indexOf(step) + fifths;
  return { step: ORDER_OF_SHARPS.at(position % 7)!, alter: alter + Math.floor(position / 7) };
}

function transposeNote(note: XmlElement, semitones: number, distance: number): XmlElement {
  const pitch = findChild(note, 'pitch');
  if (!pitch) return note;
  const tone = { step: getChildText(pitch, 'step'), alter: getChildNumber(pitch, 'alter') ?? 0 };
  const defaultAlter = transposeTone(tone, distance).alter;
  // There is no accidental for three semitones, so use another spelling.
  const fifths = Math.abs(defaultAlter) < 3 ? distance : distance - Math.sign(defaultAlter) * 12;
  const { step, alter } = transposeTone(tone, fifths);
  // A fifth is four steps, or seven semitones. The semitones that remain are octaves of seven steps each.
  const steps = 4 * fifths + (7 * (semitones - 7 * fifths)) / 12;
  const octave = Math.floor(((getChildNumber(pitch, 'octave') ?? 4) * 7 + STEPS.indexOf(tone.step) + steps) / 7);
  return {
    ...note,
    children: note.children.map((child) => {
      if (child === pitch)
        return createXmlElement('pitch', [
          createXmlElement('step', step),
          createXmlElement('alter', alter),
          createXmlElement('octave', octave),
        ]);
      return child.name === 'accidental' && ACCIDENTAL_NAMES.includes(child.text.trim())
        ? { ...child, text: ACCIDENTAL_NAMES[alter + 2] ?? child.text }
        : child;
    }),
  };
}

const transposeChord = (harmony: XmlElement, distance: number): XmlElement => ({
  ...harmony,
  children: harmony.children.map((child) => {
    const { name } = child;
    if (name !== 'root' && name !== 'bass') return child;
    const tone = { step: getChildText(child, `${name}-step`), alter: getChildNumber(child, `${name}-alter`) ?? 0 };
    const { step, alter } = transposeTone(tone, distance);
    return createXmlElement(name, [createXmlElement(`${name}-step`, step), createXmlElement(`${name}-alter`, alter)]);
  }),
});
