/** Finds missing accidentals. Some files only contain the pitches, and Verovio would then draw no accidentals. */

import type { WrittenBar, WrittenNote } from '../score/writtenBars';
import { findChild, createXmlElement, getChildNumber, getChildText, type XmlElement } from '../score/xml';
import { getKeyOfStaff, getKeysByBar } from './keySignatures';

/** MusicXML's names for accidentals, from two semitones down to two semitones up. */
export const ACCIDENTAL_NAMES = ['flat-flat', 'flat', 'natural', 'sharp', 'double-sharp'];
/** Note names in the order in which key signatures add sharps, each a fifth above the previous one. */
export const ORDER_OF_SHARPS = 'FCGDAEB';

/** Finds the notes of a part that lack an accidental, and maps them to the `<accidental>` to add. */
export function findMissingAccidentals(bars: WrittenBar[]): Map<WrittenNote, XmlElement> {
  const missingAccidentals = new Map<WrittenNote, XmlElement>();
  const keysByBar = getKeysByBar(bars);
  bars.forEach(({ notes }, barIndex) => {
    const alterByPosition = new Map<string, number>();
    for (const note of notes.toSorted((a, b) => a.quarter - b.quarter)) {
      const pitch = findChild(note.element, 'pitch');
      const fifths = getChildNumber(getKeyOfStaff(keysByBar[barIndex]!, note.staff + 1), 'fifths');
      const hasAccidental = !!findChild(note.element, 'accidental');
      const isHidden = note.element.attributes['print-object'] === 'no';
      if (!pitch || fifths === undefined || isHidden || (note.endsTie && !hasAccidental)) continue;
      const [step, alter] = [getChildText(pitch, 'step'), getChildNumber(pitch, 'alter') ?? 0];
      const staffPosition = `${note.staff} ${step}${getChildText(pitch, 'octave')}`;
      const accidentalName = ACCIDENTAL_NAMES[alter + 2];
      if (
        accidentalName &&
        !hasAccidental &&
        alter !== (alterByPosition.get(staffPosition) ?? getAlterInKey(step, fifths))
      )
        missingAccidentals.set(note, createXmlElement('accidental', accidentalName));
      alterByPosition.set(staffPosition, alter);
    }
  });
  return missingAccidentals;
}

const getAlterInKey = (step: string, fifths: number) => Math.ceil((fifths - ORDER_OF_SHARPS.indexOf(step)) / 7);
