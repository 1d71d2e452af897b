/*
 * Returns one string of beam tags for each note of a bar, which is empty if the note keeps its
 * flags. Each note first gets a group from its position and a number of flags from its type.
 * Neighbours are then joined level by level if they share a group and both have enough flags.
 */
import { getTotalLength, type Note, type Piece, QUARTER } from './notation';
import { tag } from './xml';

const FLAGS: Record<string, number> = { eighth: 1, '16th': 2, '32nd': 3 };

/** Connects eighths and shorter notes with one beam per beat. In 2/4 and 4/4, four eighths in two beats share one. */
export function writeBeams(notes: Note[], { beats, beatType, barLength }: Piece, bar: number): string[] {
  const isCompound = beatType === 8;
  // In 4/4, a pickup of one quarter is shifted by three, so it counts as the last beat.
  const shift = bar === 0 ? barLength - getTotalLength(notes) : 0; // a pickup bar is the end of a full one
  const half = ({ at }: Note) => Math.floor((at + shift) / (2 * QUARTER));
  const isPlainHalf = (note: Note) => {
    const neighbours = notes.filter((other) => half(other) === half(note));
    return (
      neighbours.length === 4 && neighbours.every(({ length, pitches }) => length === QUARTER / 2 && pitches.length)
    );
  };
  const groups = notes.map((note) =>
    !isCompound && beats % 2 === 0 && isPlainHalf(note)
      ? `half ${half(note)}`
      : `beat ${Math.floor((note.at + shift) / (isCompound ? 1.5 * QUARTER : QUARTER))}`,
  );
  const flags = notes.map(({ pitches, type }) => (pitches.length ? (FLAGS[type] ?? 0) : 0));
  // Indexes before the first and after the last note count as zero flags, so nothing is joined
  // across a barline.
  const areJoined = (a: number, b: number, depth: number) =>
    (flags[a] ?? 0) >= depth && (flags[b] ?? 0) >= depth && groups[a] === groups[b];

  return notes.map((_, i) => {
    if (!areJoined(i - 1, i, 1) && !areJoined(i, i + 1, 1)) return '';
    return Array.from({ length: flags[i]! }, (__, level) => {
      const left = areJoined(i - 1, i, level + 1);
      const right = areJoined(i, i + 1, level + 1);
      // In a dotted eighth and a 16th, the second level has no partner, so the 16th gets a
      // backward hook.
      const hook = areJoined(i - 1, i, 1) ? 'backward hook' : 'forward hook';
      const kind = (left && right && 'continue') || (left && 'end') || (right && 'begin') || hook;
      return tag('beam', kind, `number="${level + 1}"`);
    }).join('');
  });
}
