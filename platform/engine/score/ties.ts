import { QUARTER_TOLERANCE, type WrittenNote } from './writtenBars';

/** Maximum gap in quarters between tied notes. For example, a broken chord can be tied to the chord after it. */
const MAX_GAP = 4;

/**
 * Maps each tied note to the earlier note that it continues. Ignores ties without a second note. `notes` are those of
 * one part, sorted by `quarter`, which must not start again from 0 in each bar.
 */
export function findTies<Note extends WrittenNote>(notes: Note[]): Map<Note, Note> {
  const tieStartByNote = new Map<Note, Note>();
  let openTieStarts: Note[] = [];
  for (const note of notes) {
    const getGapAfter = ({ quarter, length }: Note) => note.quarter - quarter - length;
    if (openTieStarts.length) {
      openTieStarts = openTieStarts.filter((earlier) => getGapAfter(earlier) < MAX_GAP);
      const candidates = openTieStarts.filter(
        ({ pitch, quarter, length }) => pitch === note.pitch && (quarter < note.quarter - QUARTER_TOLERANCE || !length),
      );
      const adjacentNotes = candidates.filter((earlier) => Math.abs(getGapAfter(earlier)) < QUARTER_TOLERANCE);
      const startNote =
        adjacentNotes.find(({ voice }) => voice === note.voice) ??
        (note.endsTie ? (adjacentNotes[0] ?? candidates.at(-1)) : undefined);
      if (startNote) {
        tieStartByNote.set(note, startNote);
        openTieStarts.splice(openTieStarts.indexOf(startNote), 1);
      }
    }
    if (note.startsTie && note.pitch !== undefined) openTieStarts.push(note);
  }
  return tieStartByNote;
}
