/*
 * Grades synthesized performances and checks that scores and marks land in the expected ranges. A
 * test alters a list of notes, createRecording renders it to samples, an effect may distort these,
 * and gradeTake compares the result with the notes that were expected. Both lists stay in seconds
 * of the score, because createRecording adds the lead-in itself. The engraved pieces are created
 * once and shared between tests, so notes must be copied, not changed in place.
 */
import { readFileSync } from 'node:fs';
import { expect, test } from 'vitest';
import { renderAudio } from '../export/renderAudio';
import { engrave } from '../files';
import { PIANO_INSTRUMENT, createSampleScoreXml } from '../score/sampleScore';
import type { Timeline, TimelineNote } from '../sound/timeline';
import { gradeTake, type Mistake } from './grade';

const FLUTE = { name: 'Flute', program: 74, clefs: ['G2'] };
/**
 * Lead-in in seconds. Onsets are searched for up to 0.26 seconds early, so the search for a first
 * note at 0 still begins inside the recording.
 */
const START = 0.3;

/** Synthesizes a recording of a user who plays `playedNotes` instead of `notes`. */
async function createRecording(notes: TimelineNote[], playedNotes: TimelineNote[], instrument = PIANO_INSTRUMENT) {
  // This score only supplies the instrument and the other timeline fields. Its notes and duration
  // are replaced below.
  const { info, timeline } = await engrave(createSampleScoreXml({ bars: 1, parts: [instrument] }));
  const delayedNotes = playedNotes.map((note) => ({ ...note, sec: note.sec + START, end: note.end + START }));
  // Uses the expected notes, so that a take in which nothing is played still has its full length.
  // Because of the lead-in, 0.7 seconds remain after the last expected end.
  const duration = Math.max(...notes.map(({ end }) => end)) + 1;
  // A Node buffer can be a view into a larger pool. Copying it makes `.buffer` hold exactly the
  // bytes of the file.
  const soundfont = new Uint8Array(readFileSync('assets/default_font.sf2')).buffer;
  const { channels, sampleRate } = await renderAudio(
    { ...timeline, notes: delayedNotes, duration } satisfies Timeline,
    info,
    soundfont,
  );
  return { samples: new Float32Array(channels[0]!), sampleRate, start: START, fromSec: 0, speed: 1 };
}

const gradePlaying = async (notes: TimelineNote[], playedNotes: TimelineNote[], instrument = PIANO_INSTRUMENT) =>
  gradeTake(await createRecording(notes, playedNotes, instrument), notes, []);

const { timeline: piece } = await engrave(createSampleScoreXml({ bars: 2, tempo: 60 }));
const changeEveryFourth = (changeNote: (note: TimelineNote) => TimelineNote) =>
  piece.notes.map((note, i) => (i % 4 ? note : changeNote(note)));

test('wrong notes lower the accuracy score, and late notes lower the rhythm score', async () => {
  const perfectGrade = await gradePlaying(piece.notes, piece.notes);
  const wrongNotesGrade = await gradePlaying(
    piece.notes,
    changeEveryFourth((note) => ({ ...note, pitch: note.pitch + 1 })),
  );
  // Selects by position and not by index, so that all notes of a chord move together. The delay of
  // 0.18 seconds exceeds the late limit of 0.13.
  const isLate = ({ quarter }: TimelineNote) => Math.floor(quarter) % 4 === 0;
  const lateNotesGrade = await gradePlaying(
    piece.notes,
    piece.notes.map((note) => (isLate(note) ? { ...note, sec: note.sec + 0.18, end: note.end + 0.18 } : note)),
  );
  expect(Math.min(perfectGrade.accuracy, perfectGrade.rhythm)).toBeGreaterThanOrEqual(95);
  // One note in four is wrong, so about 75 is expected.
  expect(wrongNotesGrade.accuracy).toBeLessThan(85);
  expect(wrongNotesGrade.rhythm).toBeGreaterThan(wrongNotesGrade.accuracy); // a chord with one right pitch is still in time
  expect(lateNotesGrade.rhythm).toBeLessThan(90);
  expect(lateNotesGrade.accuracy).toBeGreaterThan(wrongNotesGrade.accuracy);
  // Without any detected pitch, the list of delays is empty and the lag stays 0.
  expect(await gradePlaying(piece.notes, [])).toMatchObject({ accuracy: 0, rhythm: 0 });
});

const { timeline: tune } = await engrave(createSampleScoreXml({ bars: 4, tempo: 180, parts: [FLUTE] }));
/**
 * At tempo 180, a beat lasts a third of a second, so the last of the 16 clicks is at 5 seconds.
 */
const beats = Array.from({ length: 16 }, (_, beat) => beat / 3);
/** Returns noise that is the same in every test run. */
const getNoise = (time: number) => (Math.abs(Math.sin(time * 1e6) * 43758.5453) % 1) - 0.5;
/** Returns a sample of the metronome, whose clicks sound like short knocks that ring a little. */
function getClickSample(time: number): number {
  // Before the first beat, -1 stands in for the last one. At time 0, this gives 0.7 seconds since
  // the beat, when a click has long faded.
  const timeSinceBeat = time - START - (beats.findLast((beat) => beat <= time - START) ?? -1);
  // The decay leaves about 2% of the click after 0.05 seconds.
  return Math.exp(-timeSinceBeat * 80) * (getNoise(time) + Math.sin(2 * Math.PI * 2500 * timeSinceBeat));
}

type AudioEffect = (sample: number, time: number) => number;
const noEffect: AudioEffect = (sample) => sample;

// The number is how many semitones the played notes are shifted. Fifths and octaves are hard cases
// because their overtones coincide: the second harmonic of a note an octave too low is the written
// pitch itself. The quiet row keeps at most 50 levels on either side of zero for samples up to 1.
test.each<[string, number, AudioEffect, [min: number, max: number]]>([
  ['high for a fast tune under loud clicks', 0, (sample, time) => sample + getClickSample(time), [90, 100]],
  ['high for a quiet recording by a distant phone', 0, (sample) => Math.round(sample * 50) / 32767, [90, 100]],
  ['near zero for noise', 0, (_, time) => getNoise(time), [0, 10]],
  ['near zero if only the clicks are heard', 0, (_, time) => getClickSample(time), [0, 10]],
  ['low for a tune played a fifth too high', 7, noEffect, [0, 20]],
  ['low for a tune played an octave too low', -12, noEffect, [0, 20]],
])('the grade is %s', async (_, semitones, applyEffect, [min, max]) => {
  const playedNotes = tune.notes.map((note) => ({ ...note, pitch: note.pitch + semitones }));
  const recording = await createRecording(tune.notes, playedNotes, FLUTE);
  // The time passed here includes the lead-in, which getClickSample subtracts again.
  const samples = recording.samples.map((sample, i) => applyEffect(sample, i / recording.sampleRate));
  const { accuracy, rhythm } = gradeTake({ ...recording, samples }, tune.notes, beats);
  // Checking the lower score against the minimum and the higher one against the maximum puts both
  // in the range.
  expect(Math.min(accuracy, rhythm)).toBeGreaterThanOrEqual(min);
  expect(Math.max(accuracy, rhythm)).toBeLessThanOrEqual(max);
});

/** Returns the tune with each note delayed by the seconds that `getDelay` returns. */
const delayNotes = (getDelay: (note: TimelineNote, i: number) => number) =>
  tune.notes.map((note, i) => {
    const delay = getDelay(note, i);
    return { ...note, sec: note.sec + delay, end: note.end + delay };
  });

// A shared delay of 0.2 seconds is beyond the late limit, but correctLag measures it as the median
// and analyzes again with shifted times. The other rows have no such common delay: one varies
// between 0.05 and 0.35 seconds, the other grows from 0 to about a third of a second.
test.each<[string, TimelineNote[], [min: number, max: number]]>([
  ['high if all notes are equally late, as with wireless headphones', delayNotes(() => 0.2), [95, 100]],
  [
    'low if the notes are late by different amounts',
    delayNotes((_, i) => 0.05 + 0.3 * Math.abs(getNoise(i + 1) * 2)),
    [0, 60],
  ],
  ['low if the notes get later and later', delayNotes(({ sec }) => sec / 16), [0, 60]],
])('the grade for rhythm is %s', async (_, playedNotes, [min, max]) => {
  const { accuracy, rhythm } = await gradePlaying(tune.notes, playedNotes, FLUTE);
  expect(accuracy).toBeGreaterThanOrEqual(90);
  expect(rhythm).toBeGreaterThanOrEqual(min);
  expect(rhythm).toBeLessThanOrEqual(max);
});

// Only an instrument tuned between two keys gets the notes a semitone higher tried as well. A
// whole semitone lands on the keys again and must remain a mistake.
test.each([
  ['high if the instrument is half a semitone sharp', 0, 0.45, [95, 100]],
  ['high if the instrument is half a semitone flat', 0, -0.45, [95, 100]],
  ['low if the tune is played a semitone too high', 1, 0, [0, 20]],
] as const)('the grade is %s', async (_, semitones, pitchOffset, [min, max]) => {
  const playedNotes = tune.notes.map((note) => ({ ...note, pitch: note.pitch + semitones }));
  const recording = await createRecording(tune.notes, playedNotes, FLUTE);
  // Play the recording at another speed to change its pitch.
  const speed = 2 ** (pitchOffset / 12);
  // A higher sample rate shortens all times, so the lead-in and the speed must change with it. For
  // 0.45 semitones, the speed is about 1.026 and the lead-in about 0.292 seconds.
  const detunedRecording = { ...recording, sampleRate: recording.sampleRate * speed, start: START / speed, speed };
  const { accuracy, rhythm } = gradeTake(detunedRecording, tune.notes, []);
  expect(Math.min(accuracy, rhythm)).toBeGreaterThanOrEqual(min);
  expect(Math.max(accuracy, rhythm)).toBeLessThanOrEqual(max);
});

test('a note counts as correct even if it starts with noise, like a breath', async () => {
  const notes = [57, 62, 59, 64].map((pitch, i) => ({ ...tune.notes[0]!, pitch, sec: i, end: i + 1 }));
  const { samples, sampleRate, ...recording } = await createRecording(notes, notes, FLUTE);
  // Replace the start of each note with noise, like a breath.
  const breathySamples = samples.map((sample, i) =>
    (i / sampleRate - START) % 1 < 0.4 ? getNoise(i / sampleRate) : sample,
  );
  // An analysis of 0.3 seconds from the expected start hears only noise, so the pitch has to come
  // from the later tries in detectChord, which reach the tone after 0.4 seconds.
  expect(gradeTake({ ...recording, sampleRate, samples: breathySamples }, notes, []).accuracy).toBe(100);
});

const ORGAN = { name: 'Organ', program: 20, clefs: ['G2'] };
/** A tune with five notes per second, in which the same pitches keep coming back. */
const quickNotes = [76, 75, 76, 75, 76, 71, 74, 72, 69, 45, 52, 57, 60, 64, 69, 71].map((pitch, i) => ({
  ...tune.notes[0]!,
  pitch,
  sec: i / 5,
  end: (i + 1) / 5,
}));
const lowerNotes = quickNotes.map((note) => ({ ...note, pitch: note.pitch - 12 }));

// The held pitch occurs in 3 of the 16 notes, so it would earn points if detectChords didn't
// discard them. In the organ row, each note sounds 1.2 seconds too long, across the next six
// notes. The last two rows play the same notes and differ only in `isSung`.
test.each<[string, typeof PIANO_INSTRUMENT, TimelineNote[], [min: number, max: number], isSung?: boolean]>([
  ['zero if a single note is held throughout', FLUTE, [{ ...quickNotes[0]!, end: 3.2 }], [0, 0]],
  [
    'high if notes are held into the next ones',
    ORGAN,
    quickNotes.map((note) => ({ ...note, end: note.end + 1.2 })),
    [95, 100],
  ],
  ['low if played an octave lower', FLUTE, lowerNotes, [0, 20]],
  ['high if sung an octave lower', FLUTE, lowerNotes, [90, 100], true],
])('the grade for a quick tune is %s', async (_, instrument, playedNotes, [min, max], isSung) => {
  // Only the expected notes carry the flag, as it changes what is accepted and not what is played.
  const expectedNotes = quickNotes.map((note) => ({ ...note, isSung }));
  const { accuracy, rhythm } = gradeTake(await createRecording(quickNotes, playedNotes, instrument), expectedNotes, []);
  expect(Math.min(accuracy, rhythm)).toBeGreaterThanOrEqual(min);
  expect(Math.max(accuracy, rhythm)).toBeLessThanOrEqual(max);
});

test('a single held note gets a grade of zero even if its volume wavers, as with a rotating speaker', async () => {
  const { samples, sampleRate, ...recording } = await createRecording(
    quickNotes,
    [{ ...quickNotes[0]!, end: 3.2 }],
    FLUTE,
  );
  // The volume swings between 0.1 and 1.9 times the original about every 3.3 seconds, so the held
  // note swells without being played again.
  const waveringSamples = samples.map(
    (sample, i) => sample * (1 + 0.9 * Math.sin((2 * Math.PI * 0.3 * i) / sampleRate)),
  );
  expect(gradeTake({ ...recording, sampleRate, samples: waveringSamples }, quickNotes, [])).toMatchObject({
    accuracy: 0,
    rhythm: 0,
  });
});

/** Four notes that last a second each, with equally long rests between them. The test below changes `slowNotes[1]`. */
const slowNotes = [67, 72, 69, 74].map((pitch, i): TimelineNote => ({
  part: 0,
  staff: 0,
  pitch,
  velocity: 80,
  quarter: i * 4,
  length: 2,
  sec: i * 2,
  end: i * 2 + 1,
}));
// The changed note lasts from 2 to 3 and the next starts at 4, so a missed rest is marked at 3.
// Shifts of 0.2 seconds exceed both timing limits, but affect one note in four and don't pass for
// a constant lag.
test.each<[Mistake | 'nothing', (note: TimelineNote) => TimelineNote[], number?]>([
  ['nothing', (note) => [note]],
  ['PITCH_WRONG', (note) => [{ ...note, pitch: note.pitch + 1 }]],
  ['NOTE_MISSED', () => []],
  ['ONSET_LATE', (note) => [{ ...note, sec: note.sec + 0.2 }]],
  ['ONSET_EARLY', (note) => [{ ...note, sec: note.sec - 0.2 }]],
  ['OFFSET_EARLY', (note) => [{ ...note, end: note.sec + 0.4 }]],
  ['OFFSET_LATE', (note) => [{ ...note, end: note.end + 0.8 }]],
  ['REST_MISSED', (note) => [note, { ...note, pitch: 65, sec: note.end + 0.3, end: note.end + 0.5 }], 3],
])('the mistakes marked in a take are correct: %s', async (mistake, getPlayedNotes, startMiliSec = 2) => {
  // A row may return no note, one or two, which flatMap merges into the tune.
  const { marks } = await gradePlaying(
    slowNotes,
    slowNotes.flatMap((note, i) => (i === 1 ? getPlayedNotes(note) : [note])),
    FLUTE,
  );
  // Exact equality also rules out extra marks, such as a late start that is reported as a wrong
  // ending too.
  expect(marks).toEqual(mistake === 'nothing' ? [] : [{ startMiliSec, durationSec: 1, mistakes: [mistake] }]);
});
