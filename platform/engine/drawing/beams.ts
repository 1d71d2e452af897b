/** Repairs beams. Verovio needs to know where each beam ends, and would even draw beams over hidden notes. */

import type { WrittenBar, WrittenNote } from '../score/writtenBars';
import type { XmlElement } from '../score/xml';

/** Maps each note with a wrong beam type to a corrected copy. */
export function findBeamCorrections(bars: WrittenBar[]): Map<XmlElement, XmlElement> {
  const corrections = new Map<XmlElement, XmlElement>();
  for (const beam of groupNotesByBeam(bars.flatMap(({ notes }) => notes))) {
    const visibleNotes = beam.filter(({ element }) => element.attributes['print-object'] !== 'no');
    for (const note of beam) {
      const index = visibleNotes.length > 1 ? visibleNotes.indexOf(note) : -1;
      const beamType = index < 0 ? '' : index === 0 ? 'begin' : index === visibleNotes.length - 1 ? 'end' : 'continue';
      if (!hasBeamType(note, beamType)) corrections.set(note.element, withBeamType(note.element, beamType));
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
    const voiceId = `${note.voice} ${note.isGrace}`;
    const beamType = getBeamType(note);
    let beam = openBeams.get(voiceId);
    if (beamType && (!beam || beamType === 'begin')) {
      beams.push((beam = []));
      openBeams.set(voiceId, beam);
    }
    if (beamType) beam!.push(note);
    // A rest without a beam sign doesn't end the beam.
    if (beamType === 'end' || (!beamType && note.pitch !== undefined)) openBeams.delete(voiceId);
  }
  return beams;
}

/** Whether an element is the main beam. Beams with higher numbers only subdivide it. */
const isBeam = ({ name, attributes }: XmlElement) => name === 'beam' && (attributes['number'] ?? '1') === '1';

const getBeamType = ({ element }: WrittenNote) => element.children.find(isBeam)?.text.trim() ?? '';

const hasBeamType = (note: WrittenNote, beamType: string) =>
  getBeamType(note) === beamType && !(beamType === 'end' && note.element.children.some(isContinued));

const isContinued = ({ name, text }: XmlElement) => name === 'beam' && text.trim() === 'continue';

/** Sets the main beam's type. An empty type removes all beams. 'end' also ends the secondary beams that continue. */
const withBeamType = (note: XmlElement, beamType: string): XmlElement => ({
  ...note,
  children: beamType
    ? note.children.map((child) =>
        isBeam(child) || (beamType === 'end' && isContinued(child)) ? { ...child, text: beamType } : child,
      )
    : note.children.filter(({ name }) => name !== 'beam'),
});
