/** Prepares a part's notes for Verovio: sets our ids, adds missing note values and accidentals, and repairs ties. */

import type { Score } from '../score/score';
import { getMeterAt } from '../score/scoreInfo';
import { findTies } from '../score/ties';
import type { WrittenBar, WrittenNote } from '../score/writtenBars';
import { findAllAtPath, createXmlElement, withoutElements, type XmlElement } from '../score/xml';
import { findMissingAccidentals } from './accidentals';
import { addToNote, addNoteValues } from './noteValues';

/** Maps the original element of each note to its replacement. */
export function prepareNotesForVerovio(bars: WrittenBar[], { barLengths, info }: Score): Map<XmlElement, XmlElement> {
  // Ties are found across all bars at once, because a tie can cross a barline.
  const tieTypes = getTieTypes(bars, barLengths);
  const accidentals = findMissingAccidentals(bars);
  const replacements = new Map<XmlElement, XmlElement>();
  bars.forEach(({ notes }, index) => {
    // A bar shorter than its meter counts as full length: with a bar length of 1 and a meter
    // length of 4, this passes 4. A longer bar keeps its own length.
    const fullLength = Math.max(barLengths[index]!, getMeterAt(info.meters, index).length);
    for (const [note, element] of addNoteValues(notes, fullLength)) {
      const accidental = accidentals.get(note);
      replacements.set(
        note.element,
        prepareNoteForVerovio(note, accidental ? addToNote(element, accidental) : element, tieTypes),
      );
    }
  });
  return replacements;
}

/** Maps the ids of tied notes to the types of their `<tied>` elements. */
function getTieTypes(bars: WrittenBar[], barLengths: number[]): Map<string, string[]> {
  let start = 0;
  // Note times count from the start of their bar, so copies get times from the start of the score.
  // After bars of 4 and 3 quarters, a note at 1 becomes 8. The passed notes stay unchanged.
  const notes = bars.flatMap((bar, i) => {
    const shiftedNotes = bar.notes.map((note) => ({ ...note, quarter: start + note.quarter }));
    start += barLengths[i]!;
    return shiftedNotes.sort((a, b) => a.quarter - b.quarter);
  });
  const types = new Map<string, string[]>();
  // For a chain A–B–C, the pair (B, A) gives B `stop`, then (C, B) adds `start`. The pairs must
  // come in this order, because setting `stop` replaces what the note had.
  for (const [to, from] of findTies(notes)) {
    types.set(to.id, ['stop']);
    types.set(from.id, [...(types.get(from.id) ?? []), 'start']);
  }
  return types;
}

function prepareNoteForVerovio(
  { id, startsTie, endsTie }: WrittenNote,
  element: XmlElement,
  tieTypes: Map<string, string[]>,
): XmlElement {
  const note = { ...element, attributes: { ...element.attributes, id } };
  const types = tieTypes.get(id) ?? [];
  // A note with a written tie but no partner continues, so that its `tied` elements are removed.
  if (!startsTie && !endsTie && !types.length) return note;
  const writtenTies = findAllAtPath(note, 'notations', 'tied');
  // Reuses a written `tied` element of the same type, which keeps its other attributes.
  const ties = types.map(
    (type) =>
      writtenTies.find(({ attributes }) => attributes['type'] === type) ?? createXmlElement('tied', [], { type }),
  );
  return addToNote(
    withoutElements(note, ({ name }) => name === 'tied'),
    createXmlElement('notations', ties),
  );
}
