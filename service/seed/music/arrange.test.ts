/*
 * Runs the transposer and the arranger on stored pieces and checks musical properties instead of
 * fixed output. The first two tests go through all names from `getPieceNames`, so a new piece is
 * covered without changes here. The last one takes a single melody and finds out which player got
 * it.
 */
import { expect, test } from 'vitest';
import { arrangeMelody } from './arrange';
import { getChordTones } from './chords';
import type { Voice } from './notation';
import { loadPiece, getPieceNames } from './pieces';
import { midi } from './pitch';
import { transposePiece } from './transpose';

test('transposing a piece to another key and back leaves it unchanged', () => {
  for (const name of getPieceNames()) {
    const piece = loadPiece(name);
    const [tonic, mode] = piece.key.split(' ');
    // The target key differs from the original in each case: E and Bb go to G, and the rest go to
    // E.
    const there = transposePiece(piece, `${tonic === 'E' || tonic === 'Bb' ? 'G' : 'E'} ${mode}`);
    expect(there.parts).not.toEqual(piece.parts);
    expect(transposePiece(there, piece.key)).toEqual(piece);
  }
});

test('in choir arrangements, almost every chord has its third, and no voice is below the bass', () => {
  // A note sounds from its start up to, but not including, its end. A rest or a gap gives an empty
  // list.
  const sounding = (voice: Voice, bar: number, at: number) => {
    const note = voice[bar]!.find((each) => each.at <= at && each.at + each.length > at);
    return note?.pitches.map(midi) ?? [];
  };
  let chords = 0;
  let thin = 0;
  for (const name of getPieceNames()) {
    const piece = loadPiece(name);
    if (!piece.harmonies) continue;
    const voices = arrangeMelody(piece, ['upper voices', 'lower voices'], 'hymn').parts.flatMap(
      ({ staves }) => staves[0]!,
    );
    piece.harmonies.forEach((bar, n) => {
      for (const harmony of bar) {
        const keys = voices.flatMap((voice) => sounding(voice, n, harmony.at));
        // Taking the remainder by 12 removes the octave, so an E matches in any voice.
        const third = midi({ ...getChordTones(harmony)[1]!, octave: 4 }) % 12;
        expect(Math.min(...keys), `${name}, bar ${n + 1}`).toBe(keys.at(-1));
        chords++;
        if (!keys.some((key) => key % 12 === third)) thin++;
      }
    });
  }
  expect(chords).toBeGreaterThan(1000);
  expect(thin).toBeLessThan(chords / 100);
});

test.each([
  [['piano', 'violin', 'cello'], 'violin'],
  [['accordion', 'contrabass'], 'accordion'],
  [['synthesizer', 'bass', 'percussion'], 'synthesizer'],
  [['trombone', 'tuba'], 'trombone'],
] as const)('in an arrangement for %o, the %s plays the melody', (names, leader) => {
  const piece = loadPiece('amazing-grace');
  const { parts } = arrangeMelody(piece, [...names]);
  // Compares only the note letters, because an arrangement may move the melody by octaves.
  const tune = (voice: Voice) =>
    voice
      .flat()
      .flatMap(({ pitches }) => pitches.map((pitch) => pitch.step))
      .join('');
  const melody = tune(piece.parts[0]!.staves[0]![0]!);
  expect(parts.filter(({ staves }) => tune(staves[0]![0]!) === melody).map(({ key }) => key)).toEqual([leader]);
});
