import { QUARTER_TOLERANCE, type WrittenNote } from './writtenBars';

export type TiedNote = Pick<WrittenNote, 'quarter' | 'length' | 'voice' | 'pitch' | 'startsTie' | 'endsTie'>;

/** Maximum gap in quarters between tied notes. For example, a broken chord can be tied to the chord after it. */
const WIDEST_GAP = 4;

/**
 * Maps each tied note to the earlier note that it continues. Ignores ties without a second note. `notes` are those of
 * one part, sorted by `quarter`, which must not start again from 0 in each bar.
 */
export function findTies<Note extends TiedNote>(notes: Note[]): Map<Note, Note> {
  const ties = new Map<Note, Note>();
  let open: Note[] = [];
  for (const note of notes) {
    const gapFrom = ({ quarter, length }: Note) => note.quarter - quarter - length;
    if (open.length) {
      open = open.filter((earlier) => gapFrom(earlier) < WIDEST_GAP);
      const alike = open.filter(
        ({ pitch, quarter, length }) => pitch === note.pitch && (quarter < note.quarter - QUARTER_TOLERANCE || !length),
      );
      const touching = alike.filter((earlier) => Math.abs(gapFrom(earlier)) < QUARTER_TOLERANCE);
      const from =
        touching.find(({ voice }) => voice === note.voice) ??
        (note.endsTie ? (touching[0] ?? alike.at(-1)) : undefined);
      if (from) {
        ties.set(note, from);
        open.splice(open.indexOf(from), 1);
      }
    }
    if (note.startsTie && note.pitch !== undefined) open.push(note);
  }
  return ties;
}
