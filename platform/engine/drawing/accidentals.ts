/** Some programs tell a note's pitch and leave its accidental to whoever draws it. Verovio would draw none. */

import type { WrittenBar, WrittenNote } from '../score/writtenBars';
import { findChild, element, getChildNumber, getChildText, type XmlElement } from '../score/xml';
import { keyOfStaff, getKeysByBar } from './keySignatures';

/** From two semitones down to two up. */
export const ACCIDENTAL_NAMES = ['flat-flat', 'flat', 'natural', 'sharp', 'double-sharp'];
/** The steps in the order in which keys sharpen them: each a fifth above the one before. */
export const ORDER_OF_SHARPS = 'FCGDAEB';

/** The `<accidental>` for each note of a part that would be misread without one. */
export function findMissingAccidentals(bars: WrittenBar[]): Map<WrittenNote, XmlElement> {
  const missing = new Map<WrittenNote, XmlElement>();
  const keys = getKeysByBar(bars);
  bars.forEach(({ notes }, bar) => {
    const altered = new Map<string, number>();
    for (const note of notes.toSorted((a, b) => a.quarter - b.quarter)) {
      const pitch = findChild(note.source, 'pitch');
      const fifths = getChildNumber(keyOfStaff(keys[bar]!, note.staff + 1), 'fifths');
      const isShown = !!findChild(note.source, 'accidental');
      const isHidden = note.source.attributes['print-object'] === 'no';
      if (!pitch || fifths === undefined || isHidden || (note.endsTie && !isShown)) continue;
      const [step, alter] = [getChildText(pitch, 'step'), getChildNumber(pitch, 'alter') ?? 0];
      const line = `${note.staff} ${step}${getChildText(pitch, 'octave')}`;
      const sign = ACCIDENTAL_NAMES[alter + 2];
      if (sign && !isShown && alter !== (altered.get(line) ?? alterInKey(step, fifths)))
        missing.set(note, element('accidental', sign));
      altered.set(line, alter);
    }
  });
  return missing;
}

const alterInKey = (step: string, fifths: number) => Math.ceil((fifths - ORDER_OF_SHARPS.indexOf(step)) / 7);
