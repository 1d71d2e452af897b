/** Some programs tell a note's pitch and leave its accidental to whoever draws it. Verovio would draw none. */

import type { WrittenBar, WrittenNote } from '../score/writtenBars';
import { child, element, numberOf, textOf, type XmlElement } from '../score/xml';
import { keyOfStaff, keysOf } from './keySignatures';

/** From two semitones down to two up. */
export const SIGNS = ['flat-flat', 'flat', 'natural', 'sharp', 'double-sharp'];
/** The steps in the order in which keys sharpen them: each a fifth above the one before. */
export const SHARPS = 'FCGDAEB';

/** The `<accidental>` for each note of a part that would be misread without one. */
export function missingAccidentals(bars: WrittenBar[]): Map<WrittenNote, XmlElement> {
  const missing = new Map<WrittenNote, XmlElement>();
  const keys = keysOf(bars);
  bars.forEach(({ notes }, bar) => {
    const altered = new Map<string, number>();
    for (const note of notes.toSorted((a, b) => a.quarter - b.quarter)) {
      const pitch = child(note.source, 'pitch');
      const fifths = numberOf(keyOfStaff(keys[bar]!, note.staff + 1), 'fifths');
      const isShown = !!child(note.source, 'accidental');
      const isHidden = note.source.attributes['print-object'] === 'no';
      if (!pitch || fifths === undefined || isHidden || (note.endsTie && !isShown)) continue;
      const [step, alter] = [textOf(pitch, 'step'), numberOf(pitch, 'alter') ?? 0];
      const line = `${note.staff} ${step}${textOf(pitch, 'octave')}`;
      const sign = SIGNS[alter + 2];
      if (sign && !isShown && alter !== (altered.get(line) ?? alterInKey(step, fifths)))
        missing.set(note, element('accidental', sign));
      altered.set(line, alter);
    }
  });
  return missing;
}

const alterInKey = (step: string, fifths: number) => Math.ceil((fifths - SHARPS.indexOf(step)) / 7);
