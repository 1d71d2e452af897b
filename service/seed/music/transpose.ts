import { getChordText, transposeChord, readChord } from './chords';
import type { Instrument } from './instruments';
import type { Note, Piece, Voice } from './notation';
import { getIntervalBetween, type Interval, midi, transposePitch, readKey, readPitch } from './pitch';

const moveNote = (note: Note, interval: Interval): Note => ({
  ...note,
  pitches: note.pitches.map((pitch) => transposePitch(pitch, interval)),
  directions: note.directions.map((text) =>
    text.startsWith('"') ? `"${getChordText(transposeChord(readChord(text.slice(1, -1)), interval))}"` : text,
  ),
});
const moveVoice = (voice: Voice, interval: Interval) => voice.map((bar) => bar.map((note) => moveNote(note, interval)));

/** Transposes a piece to another key, up or down, whichever is closer. */
export function transposePiece(piece: Piece, key: string): Piece {
  const [from, to] = [readKey(piece.key), readKey(key)];
  const interval = getIntervalBetween(from.tonic, to.tonic);
  return {
    ...piece,
    key,
    fifths: to.fifths,
    bars: piece.bars.map((bar) => ({ ...bar, fifths: bar.fifths + to.fifths - from.fifths })),
    parts: piece.parts.map((part) => ({
      ...part,
      staves: part.staves.map((voices) => voices.map((voice) => moveVoice(voice, interval))),
    })),
    harmonies: piece.harmonies?.map((bar) => bar.map((harmony) => transposeChord(harmony, interval))),
  };
}

const MIDDLE_LINES = { G: 71, F: 50, C: 60 };

/** Returns the MIDI number of the note on the middle line of an instrument's staff, as it sounds. */
export function getMiddleLineNote({ clefs, higher }: Instrument): number {
  const [sign, , octaves = 0] = clefs[0]!;
  return MIDDLE_LINES[sign] + 12 * octaves - (higher?.[1] ?? 0);
}

export const getMidiRange = ({ range }: Instrument) =>
  range.map((pitch) => midi(readPitch(pitch))) as [low: number, high: number];

/** Moves a voice by octaves into the instrument's range, as close as possible to the MIDI number `around`. */
export function moveIntoRange(voice: Voice, player: Instrument, around = getMiddleLineNote(player)): Voice {
  const keys = voice.flat().flatMap(({ pitches }) => pitches.map(midi));
  const [low, high] = getMidiRange(player);
  const average = keys.reduce((sum, key) => sum + key, 0) / keys.length;
  const outside = (octaves: number) =>
    keys.filter((key) => key + 12 * octaves < low || key + 12 * octaves > high).length;
  const distance = (octaves: number) => outside(octaves) * 100 + Math.abs(average + 12 * octaves - around);
  const [best = 0] = [0, 1, -1, 2, -2, 3, -3].sort((a, b) => distance(a) - distance(b));
  return best ? moveVoice(voice, [7 * best, 12 * best]) : voice;
}
