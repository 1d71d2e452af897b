/** Some programs tell a note's pitch and leave its accidental to whoever draws it. Verovio would draw none. */

import type { WrittenBar, WrittenNote } from '../score/writtenBars';
import { all, child, element, numberIn, numberOf, textOf, type XmlElement } from '../score/xml';

/** From two semitones down to two up. */
const SIGNS = ['flat-flat', 'flat', 'natural', 'sharp', 'double-sharp'];
const SHARPS = 'FCGDAEB';

/** The `<accidental>` for each note of a part that would be misread without one. */
export function missingAccidentals(bars: WrittenBar[]): Map<WrittenNote, XmlElement> {
  const missing = new Map<WrittenNote, XmlElement>();
  /** Fifths by staff, `undefined` standing for all others. A key of the composer's own making has none. */
  const keys = new Map<number | undefined, number | undefined>([[undefined, 0]]);
  for (const { source: bar, notes } of bars) {
    const fifthsAt = new Map<XmlElement, number | undefined>();
    for (const inner of bar.children) {
      const staff = numberOf(inner, 'staff') ?? 1;
      if (inner.name === 'note') fifthsAt.set(inner, keys.get(keys.has(staff) ? staff : undefined));
      if (inner.name !== 'attributes') continue;
      for (const key of all(inner, 'key')) {
        const number = numberIn(key.attributes['number']);
        if (number === undefined) keys.clear();
        keys.set(number, numberOf(key, 'fifths'));
      }
    }

    const altered = new Map<string, number>();
    for (const note of notes.toSorted((a, b) => a.quarter - b.quarter)) {
      const [pitch, fifths] = [child(note.source, 'pitch'), fifthsAt.get(note.source)];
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
  }
  return missing;
}

const alterInKey = (step: string, fifths: number) => Math.ceil((fifths - SHARPS.indexOf(step)) / 7);
