/** Repairs beams. Verovio needs to know where each beam ends, and would even draw beams over hidden notes. */

import type { WrittenBar, WrittenNote } from '../score/writtenBars';
import type { XmlElement } from '../score/xml';

/** Maps each note with a wrong beam sign to a corrected copy. */
export function findBeamCorrections(bars: WrittenBar[]): Map<XmlElement, XmlElement> {
  const mended = new Map<XmlElement, XmlElement>();
  for (const beam of beamsIn(bars.flatMap(({ notes }) => notes))) {
    const seen = beam.filter(({ source }) => source.attributes['print-object'] !== 'no');
    for (const note of beam) {
      const place = seen.length > 1 ? seen.indexOf(note) : -1;
      const sign = place < 0 ? '' : place === 0 ? 'begin' : place === seen.length - 1 ? 'end' : 'continue';
      if (!isToldBy(note, sign)) mended.set(note.source, withSign(note.source, sign));
    }
  }
  return mended;
}

/** Groups notes by beam. If its end isn't marked, a beam ends before the next note without a beam or with a new one. */
function beamsIn(notes: WrittenNote[]): WrittenNote[][] {
  const beams: WrittenNote[][] = [];
  const open = new Map<string, WrittenNote[]>();
  for (const note of notes) {
    if (note.isInChord) continue;
    // Grace notes have their own beams, even in the middle of another beam.
    const voice = `${note.voice} ${note.isGrace}`;
    const sign = signOf(note);
    let beam = open.get(voice);
    if (sign && (!beam || sign === 'begin')) {
      beams.push((beam = []));
      open.set(voice, beam);
    }
    if (sign) beam!.push(note);
    // A rest without a beam sign doesn't end the beam.
    if (sign === 'end' || (!sign && note.pitch !== undefined)) open.delete(voice);
  }
  return beams;
}

/** Whether an element is the main beam. Beams with higher numbers only subdivide it. */
const isBeam = ({ name, attributes }: XmlElement) => name === 'beam' && (attributes['number'] ?? '1') === '1';

const signOf = ({ source }: WrittenNote) => source.children.find(isBeam)?.text.trim() ?? '';

const isToldBy = (note: WrittenNote, sign: string) =>
  signOf(note) === sign && !(sign === 'end' && note.source.children.some(isContinued));

const isContinued = ({ name, text }: XmlElement) => name === 'beam' && text.trim() === 'continue';

/** Sets the main beam's sign. An empty sign removes all beams. 'end' also ends the secondary beams that continue. */
const withSign = (note: XmlElement, sign: string): XmlElement => ({
  ...note,
  children: sign
    ? note.children.map((inner) =>
        isBeam(inner) || (sign === 'end' && isContinued(inner)) ? { ...inner, text: sign } : inner,
      )
    : note.children.filter(({ name }) => name !== 'beam'),
});
