/*
 * Pins down the key tables and the parsing of the player's note list, which the piano keyboard
 * relies on.
 */
import { expect, test } from 'vitest';
import { blackKeysPitches, getSoundingPitches, whiteKeysPitches } from './pianoKeys';

// Index 23 is middle C, with pitch 60. The black list has 50 slots, 14 of them 0, which leaves 36
// keys.
test('the keyboard has 52 white and 36 black keys with the right pitches', () => {
  expect([whiteKeysPitches.length, whiteKeysPitches[0], whiteKeysPitches[23], whiteKeysPitches[51]]).toEqual([
    52, 21, 60, 108,
  ]);
  expect(blackKeysPitches.filter(Boolean)).toHaveLength(36);
  expect(blackKeysPitches.slice(0, 10)).toEqual([22, 0, 25, 27, 0, 30, 32, 34, 0, 37]);
  expect([blackKeysPitches[23], blackKeysPitches[49]]).toEqual([61, 106]);
});

/**
 * Only the pitch and the last number matter to the parser; the others are filler.
 */
const createNote = (pitch: number, sounds: number) => [0, 0, pitch, 90, 1.5, 2, sounds];

// The cut-off case has 10 numbers. A second note would need 14, so it's skipped.
test.each([
  ['nothing for a missing list', undefined, []],
  ['only the notes that sound', [...createNote(60, 1), ...createNote(64, 0)], [60]],
  ['no note that is cut off at the end of the list', [...createNote(60, 1), 0, 0, 67], [60]],
])('getSoundingPitches returns %s', (_, notesInfo, pitches) => {
  expect(getSoundingPitches(notesInfo)).toEqual(pitches);
});
