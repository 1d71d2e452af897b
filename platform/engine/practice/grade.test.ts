import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { renderAudio } from '../export/renderAudio';
import { engrave } from '../files';
import { PIANO, createSampleScore } from '../score/sampleScore';
import type { Timeline, TimelineNote } from '../sound/timeline';
import { gradeTake, type Mistake } from './grade';

const FLUTE = { name: 'Flute', program: 74, clefs: ['G2'] };
const START = 0.3;

/** What somebody sounds like who plays `played` where `notes` stand. */
async function record(notes: TimelineNote[], played: TimelineNote[], part = PIANO) {
  const { info, timeline } = await engrave(createSampleScore({ bars: 1, parts: [part] }));
  const later = played.map((note) => ({ ...note, sec: note.sec + START, end: note.end + START }));
  const duration = Math.max(...notes.map(({ end }) => end)) + 1;
  const soundfont = new Uint8Array(readFileSync('assets/default_font.sf2')).buffer;
  const { channels, sampleRate } = await renderAudio(
    { ...timeline, notes: later, duration } satisfies Timeline,
    info,
    soundfont,
  );
  return { samples: new Float32Array(channels[0]!), sampleRate, start: START, from: 0, speed: 1 };
}

const gradePlaying = async (notes: TimelineNote[], played: TimelineNote[], part = PIANO) =>
  gradeTake(await record(notes, played, part), notes, []);

const { timeline: piece } = await engrave(createSampleScore({ bars: 2, tempo: 60 }));
const everyFourth = (change: (note: TimelineNote) => TimelineNote) =>
  piece.notes.map((note, i) => (i % 4 ? note : change(note)));

test('a grade falls with wrong notes and with late ones', async () => {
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
  expect(wrong.rhythm).toBeGreaterThan(wrong.accuracy); // a chord with one right pitch is still in time
  expect(late.rhythm).toBeLessThan(90);
  expect(late.accuracy).toBeGreaterThan(wrong.accuracy);
  expect(await gradePlaying(piece.notes, [])).toMatchObject({ accuracy: 0, rhythm: 0 });
});

const { timeline: tune } = await engrave(createSampleScore({ bars: 4, tempo: 180, parts: [FLUTE] }));
const beats = Array.from({ length: 16 }, (_, beat) => beat / 3);
/** The same at every run. */
const noise = (time: number) => (Math.abs(Math.sin(time * 1e6) * 43758.5453) % 1) - 0.5;
/** A short knock that rings a little. */
function clickAt(time: number): number {
  const since = time - START - (beats.findLast((beat) => beat <= time - START) ?? -1);
  return Math.exp(-since * 80) * (noise(time) + Math.sin(2 * Math.PI * 2500 * since));
}

type Spoil = (sample: number, time: number) => number;
const plain: Spoil = (sample) => sample;

test.each<[string, number, Spoil, [least: number, most: number]]>([
  ['a fast tune under loud clicks', 0, (sample, time) => sample + clickAt(time), [90, 100]],
  ['a phone that lies far away', 0, (sample) => Math.round(sample * 50) / 32767, [90, 100]],
  ['noise', 0, (_, time) => noise(time), [0, 10]],
  ['the clicks alone', 0, (_, time) => clickAt(time), [0, 10]],
  ['a fifth too high', 7, plain, [0, 20]],
  ['an octave too low', -12, plain, [0, 20]],
])('the grade for %s', async (_, semitones, spoil, [least, most]) => {
  const played = tune.notes.map((note) => ({ ...note, pitch: note.pitch + semitones }));
  const recording = await record(tune.notes, played, FLUTE);
  const samples = recording.samples.map((sample, i) => spoil(sample, i / recording.sampleRate));
  const { accuracy, rhythm } = gradeTake({ ...recording, samples }, tune.notes, beats);
  expect(Math.min(accuracy, rhythm)).toBeGreaterThanOrEqual(least);
  expect(Math.max(accuracy, rhythm)).toBeLessThanOrEqual(most);
});

/** In place of the bar's own time, so many seconds later. */
const lateBy = (lateness: (note: TimelineNote, i: number) => number) =>
  tune.notes.map((note, i) => {
    const late = lateness(note, i);
    return { ...note, sec: note.sec + late, end: note.end + late };
  });

test.each<[string, TimelineNote[], [least: number, most: number]]>([
  ['that is late as a whole, as through wireless headphones', lateBy(() => 0.2), [95, 100]],
  ['that is late by more or less', lateBy((_, i) => 0.05 + 0.3 * Math.abs(noise(i + 1) * 2)), [0, 60]],
  ['that drags', lateBy(({ sec }) => sec / 16), [0, 60]],
])('the rhythm of a tune %s', async (_, played, [least, most]) => {
  const { accuracy, rhythm } = await gradePlaying(tune.notes, played, FLUTE);
  expect(accuracy).toBeGreaterThanOrEqual(90);
  expect(rhythm).toBeGreaterThanOrEqual(least);
  expect(rhythm).toBeLessThanOrEqual(most);
});

test.each([
  ['half a semitone sharp', 0, 0.45, [95, 100]],
  ['half a semitone flat', 0, -0.45, [95, 100]],
  ['a semitone too high', 1, 0, [0, 20]],
] as const)('an instrument that is %s', async (_, semitones, off, [least, most]) => {
  const played = tune.notes.map((note) => ({ ...note, pitch: note.pitch + semitones }));
  const recording = await record(tune.notes, played, FLUTE);
  // Whatever is played faster sounds higher.
  const speed = 2 ** (off / 12);
  const sharp = { ...recording, sampleRate: recording.sampleRate * speed, start: START / speed, speed };
  const { accuracy, rhythm } = gradeTake(sharp, tune.notes, []);
  expect(Math.min(accuracy, rhythm)).toBeGreaterThanOrEqual(least);
  expect(Math.max(accuracy, rhythm)).toBeLessThanOrEqual(most);
});

test('a voice that finds its pitch only after a while has sung the note', async () => {
  const notes = [57, 62, 59, 64].map((pitch, i) => ({ ...tune.notes[0]!, pitch, sec: i, end: i + 1 }));
  const { samples, sampleRate, ...recording } = await record(notes, notes, FLUTE);
  // Breath covers the beginning of each note.
  const breathy = samples.map((sample, i) => ((i / sampleRate - START) % 1 < 0.4 ? noise(i / sampleRate) : sample));
  expect(gradeTake({ ...recording, sampleRate, samples: breathy }, notes, []).accuracy).toBe(100);
});

const ORGAN = { name: 'Organ', program: 20, clefs: ['G2'] };
/** Five notes a second, which come back again and again. */
const quick = [76, 75, 76, 75, 76, 71, 74, 72, 69, 45, 52, 57, 60, 64, 69, 71].map((pitch, i) => ({
  ...tune.notes[0]!,
  pitch,
  sec: i / 5,
  end: (i + 1) / 5,
}));
const lower = quick.map((note) => ({ ...note, pitch: note.pitch - 12 }));

test.each<[string, typeof PIANO, TimelineNote[], [least: number, most: number], isSung?: boolean]>([
  ['one note held throughout', FLUTE, [{ ...quick[0]!, end: 3.2 }], [0, 0]],
  ['notes held into the next ones', ORGAN, quick.map((note) => ({ ...note, end: note.end + 1.2 })), [95, 100]],
  ['an octave lower', FLUTE, lower, [0, 20]],
  ['an octave lower, sung', FLUTE, lower, [90, 100], true],
])('a quick tune: %s', async (_, part, played, [least, most], isSung) => {
  const wanted = quick.map((note) => ({ ...note, isSung }));
  const { accuracy, rhythm } = gradeTake(await record(quick, played, part), wanted, []);
  expect(Math.min(accuracy, rhythm)).toBeGreaterThanOrEqual(least);
  expect(Math.max(accuracy, rhythm)).toBeLessThanOrEqual(most);
});

test('a held note earns nothing either when it comes out of a rotating speaker', async () => {
  const { samples, sampleRate, ...recording } = await record(quick, [{ ...quick[0]!, end: 3.2 }], FLUTE);
  const turning = samples.map((sample, i) => sample * (1 + 0.9 * Math.sin((2 * Math.PI * 0.3 * i) / sampleRate)));
  expect(gradeTake({ ...recording, sampleRate, samples: turning }, quick, [])).toMatchObject({
    accuracy: 0,
    rhythm: 0,
  });
});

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
