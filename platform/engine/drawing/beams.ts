/** Verovio needs to know where each beam ends, and draws it over notes that aren't seen, too. */

import type { WrittenBar, WrittenNote } from '../score/writtenBars';
import type { XmlElement } from '../score/xml';

/** The notes of a part whose beams have to be told in another way, and how. */
export function repairBeams(bars: WrittenBar[]): Map<XmlElement, XmlElement> {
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

/** Many files don't tell where a beam ends: it does with the last note that continues it. */
function beamsIn(notes: WrittenNote[]): WrittenNote[][] {
  const beams: WrittenNote[][] = [];
  const open = new Map<string, WrittenNote[]>();
  for (const note of notes) {
    if (note.isInChord) continue;
    // Grace notes have beams of their own, also in the middle of another.
    const voice = `${note.voice} ${note.isGrace}`;
    const sign = signOf(note);
    let beam = open.get(voice);
    if (sign && (!beam || sign === 'begin')) {
      beams.push((beam = []));
      open.set(voice, beam);
    }
    if (sign) beam!.push(note);
    // Rests may stand under a beam without a sign.
    if (sign === 'end' || (!sign && note.pitch !== undefined)) open.delete(voice);
  }
  return beams;
}

/** The first one; the others tell how it is divided. */
const isBeam = ({ name, attributes }: XmlElement) => name === 'beam' && (attributes['number'] ?? '1') === '1';

const signOf = ({ source }: WrittenNote) => source.children.find(isBeam)?.text.trim() ?? '';

const isToldBy = (note: WrittenNote, sign: string) =>
  signOf(note) === sign && !(sign === 'end' && note.source.children.some(isContinued));

const isContinued = ({ name, text }: XmlElement) => name === 'beam' && text.trim() === 'continue';

/** Without a sign the note has flags. With the first one all others end, too. */
const withSign = (note: XmlElement, sign: string): XmlElement => ({
  ...note,
  children: sign
    ? note.children.map((inner) =>
        isBeam(inner) || (sign === 'end' && isContinued(inner)) ? { ...inner, text: sign } : inner,
      )
    : note.children.filter(({ name }) => name !== 'beam'),
});
