import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { renderAudio } from '../export/renderAudio';
import { engrave } from '../files';
import { PIANO, sampleScore } from '../score/sampleScore';
import type { Timeline, TimelineNote } from '../sound/timeline';
import { gradeTake, type Mistake } from './grade';

const FLUTE = { name: 'Flute', program: 74, clefs: ['G2'] };
const START = 0.3;

/** A recording of somebody who plays `played` where `notes` stand. */
async function gradePlaying(notes: TimelineNote[], played: TimelineNote[], part = PIANO) {
  const { info, timeline } = await engrave(sampleScore({ bars: 1, parts: [part] }));
  const later = played.map((note) => ({ ...note, sec: note.sec + START, end: note.end + START }));
  const duration = Math.max(...notes.map(({ end }) => end)) + 1;
  const soundfont = new Uint8Array(readFileSync('assets/default_font.sf2')).buffer;
  const { channels, sampleRate } = await renderAudio(
    { ...timeline, notes: later, duration } satisfies Timeline,
    info,
    soundfont,
  );
  const samples = new Float32Array(channels[0]!);
  return gradeTake({ samples, sampleRate, start: START, from: 0, speed: 1 }, notes, []);
}

const { timeline: piece } = await engrave(sampleScore({ bars: 2, tempo: 60 }));
const everyFourth = (change: (note: TimelineNote) => TimelineNote) =>
  piece.notes.map((note, i) => (i % 4 ? note : change(note)));

test('a grade falls with wrong notes and with late ones, each in its own half', async () => {
  const perfect = await gradePlaying(piece.notes, piece.notes);
  const wrong = await gradePlaying(
    piece.notes,
    everyFourth((note) => ({ ...note, pitch: note.pitch + 1 })),
  );
  const isLate = ({ quarter }: TimelineNote) => Math.floor(quarter) % 4 === 0;
  const late = await gradePlaying(
    piece.notes,
    piece.notes.map((note) => (isLate(note) ? { ...note, sec: note.sec + 0.18, end: note.end + 0.18 } : note)),
  );
  expect(Math.min(perfect.accuracy, perfect.rhythm)).toBeGreaterThanOrEqual(95);
  expect(wrong.accuracy).toBeLessThan(85);
  expect(wrong.rhythm).toBeGreaterThanOrEqual(95);
  expect(late.rhythm).toBeLessThan(90);
  expect(late.accuracy).toBeGreaterThan(wrong.accuracy);
  expect(await gradePlaying(piece.notes, [])).toMatchObject({ accuracy: 0, rhythm: 0 });
}, 30_000);

/** A note of a second every two seconds; what is done to the second one, and the mark that it gets. */
const slow = [67, 72, 69, 74].map((pitch, i): TimelineNote => ({
  part: 0,
  staff: 0,
  pitch,
  velocity: 80,
  quarter: i * 4,
  length: 2,
  sec: i * 2,
  end: i * 2 + 1,
}));
test.each<[Mistake | 'nothing', (note: TimelineNote) => TimelineNote[], number?]>([
  ['nothing', (note) => [note]],
  ['PITCH_WRONG', (note) => [{ ...note, pitch: note.pitch + 1 }]],
  ['NOTE_MISSED', () => []],
  ['ONSET_LATE', (note) => [{ ...note, sec: note.sec + 0.2 }]],
  ['ONSET_EARLY', (note) => [{ ...note, sec: note.sec - 0.2 }]],
  ['OFFSET_EARLY', (note) => [{ ...note, end: note.sec + 0.4 }]],
  ['OFFSET_LATE', (note) => [{ ...note, end: note.end + 0.8 }]],
  ['REST_MISSED', (note) => [note, { ...note, pitch: 65, sec: note.end + 0.3, end: note.end + 0.5 }], 3],
])('marks %s', async (mistake, play, startMiliSec = 2) => {
  const { marks } = await gradePlaying(
    slow,
    slow.flatMap((note, i) => (i === 1 ? play(note) : [note])),
    FLUTE,
  );
  expect(marks).toEqual(mistake === 'nothing' ? [] : [{ startMiliSec, durationSec: 1, mistakes: [mistake] }]);
});
