const isWhite = (pitch: number) => [0, 2, 4, 5, 7, 9, 11].includes(pitch % 12);

/** MIDI numbers of a piano's white keys, from A0 to C8. */
export const whiteKeysPitches = Array.from({ length: 88 }, (_, key) => key + 21).filter(isWhite);

/** MIDI number of the black key to the right of each white one, or 0 if there is none. */
export const blackKeysPitches = whiteKeysPitches.slice(0, 50).map((pitch) => (isWhite(pitch + 1) ? 0 : pitch + 1));

/** In `notesInfo`, each note has seven numbers: the third is its pitch, the last is 1 while it sounds. */
export function getSoundingPitches(notesInfo: number[] = []) {
  const pitches: number[] = [];
  for (let start = 0; start + 7 <= notesInfo.length; start += 7) {
    if (notesInfo[start + 6] === 1) pitches.push(notesInfo[start + 2]!);
  }
  return pitches;
}
