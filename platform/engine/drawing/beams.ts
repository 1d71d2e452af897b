/** Repairs beams. Verovio needs to know where each beam ends, and would even draw beams over hidden notes. */

import type { WrittenBar, WrittenNote } from '../score/writtenBars';
import type { XmlElement } from '../score/xml';

/** Maps each note with a wrong beam sign to a corrected copy. */
export function findBeamCorrections(bars: WrittenBar[]): Map<XmlElement, XmlElement> {
  const corrections = new Map<XmlElement, XmlElement>();
  for (const beam of groupNotesByBeam(bars.flatMap(({ notes }) => notes))) {
    const visibleNotes = beam.filter(({ source }) => source.attributes['print-object'] !== 'no');
    for (const note of beam) {
      const index = visibleNotes.length > 1 ? visibleNotes.indexOf(note) : -1;
      const sign = index < 0 ? '' : index === 0 ? 'begin' : index === visibleNotes.length - 1 ? 'end' : 'continue';
      if (!hasBeamSign(note, sign)) corrections.set(note.source, withSign(note.source, sign));
    }
  }
  return corrections;
}

/** Groups notes by beam. If its end isn't marked, a beam ends before the next note without a beam or with a new one. */
function groupNotesByBeam(notes: WrittenNote[]): WrittenNote[][] {
  const beams: WrittenNote[][] = [];
  const openBeams = new Map<string, WrittenNote[]>();
  for (const note of notes) {
    if (note.isInChord) continue;
    // Grace notes have their own beams, even in the middle of another beam.
    const voice = `${note.voice} ${note.isGrace}`;
    const sign = getBeamSign(note);
    let beam = openBeams.get(voice);
    if (sign && (!beam || sign === 'begin')) {
      beams.push((beam = []));
      openBeams.set(voice, beam);
    }
    if (sign) beam!.push(note);
    // A rest without a beam sign doesn't end the beam.
    if (sign === 'end' || (!sign && note.pitch !== undefined)) openBeams.delete(voice);
  }
  return beams;
}

/** Whether an element is the main beam. Beams with higher numbers only subdivide it. */
const isBeam = ({ name, attributes }: XmlElement) => name === 'beam' && (attributes['number'] ?? '1') === '1';

const getBeamSign = ({ source }: WrittenNote) => source.children.find(isBeam)?.text.trim() ?? '';

const hasBeamSign = (note: WrittenNote, sign: string) =>
  getBeamSign(note) === sign && !(sign === 'end' && note.source.children.some(isContinued));

const isContinued = ({ name, text }: XmlElement) => name === 'beam' && text.trim() === 'continue';

/** Sets the main beam's sign. An empty sign removes all beams. 'end' also ends the secondary beams that continue. */
const withSign = (note: XmlElement, sign: string): XmlElement => ({
  ...note,
  children: sign
    ? note.children.map((child) =>
        isBeam(child) || (sign === 'end' && isContinued(child)) ? { ...child, text: sign } : child,
      )
    : note.children.filter(({ name }) => name !== 'beam'),
});
