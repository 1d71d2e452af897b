// node tools/bench/grade.mjs [part of a take's name]: checks the grades of takes whose mistakes are known.
import { fileURLToPath } from 'node:url';
import { runnerImport } from 'vite';
import { setPeakLevel, mixSamples, RATE, roundTo16Bits, applySoxEffects, synthesizeMidi } from './takes.mjs';

const resolvePath = (path) => fileURLToPath(new URL(`../../${path}`, import.meta.url));
const loadModule = async (path) => (await runnerImport(resolvePath(path))).module;
const { engrave, createMidiFile, createWavFile, readScoreFile } = await loadModule('platform/engine/files.ts');
const { gradeTake } = await loadModule('platform/engine/practice/grade.ts');
const { getBeats } = await loadModule('platform/engine/sound/beats.ts');
const { CLICK_KEYS } = await loadModule('platform/engine/sound/channels.ts');
const { readSeedScoreFile } = await loadModule('service/seed/scores.ts');

/** Ids of scores, with the index of the part to practice: piano, guitar, violin, flute, voice and choir. */
const PIECES = [
  [1001, 0],
  [2094, 0],
  [2229, 0],
  [2247, 0],
  [2179, 1],
  [2049, 0],
  [2146, 0],
  [2171, 0],
  [2225, 0],
  [2197, 0],
  [2006, 0],
  [2120, 0],
  [2032, 0],
  [2290, 0],
  [2295, 0],
  [2236, 1],
  [2195, 0],
  [2130, 1],
];
/** Length of the excerpts in seconds. */
const LENGTH = 16;
/** Time in seconds from the start of a recording to the first beat. */
const LEAD = 0.3;
const ROOM = 'reverb 50 50 60';
const PHONE = 'highpass 300 highpass 300 lowpass 3400 lowpass 3400';
/** Mean of accuracy and rhythm that earns the first star. */
const FIRST_STAR = 70;

const mean = (values) => values.reduce((sum, value) => sum + value, 0) / values.length;
const isGood = ({ accuracy, rhythm, worst }) => accuracy >= 95 && rhythm >= 90 && worst >= 80;
const isNearZero = ({ accuracy, rhythm }) => accuracy <= 20 && rhythm <= 20;
const hasNoStar = ({ best }) => best < FIRST_STAR - 0.5;
const hasAccuracyBetween =
  (min, max) =>
  ({ accuracy }) =>
    accuracy >= min && accuracy <= max;
const playWithChange = (change) => (piece) => play(piece, piece.notes.map(change));
const playLate = (getDelay) =>
  playWithChange((note) => ({ ...note, sec: note.sec + getDelay(note.sec), end: note.end + getDelay(note.sec) }));
/** Plays `wrongPerTen` out of every ten notes one to three semitones too high or too low. */
const playWrongNotes = (wrongPerTen) =>
  playWithChange((note, i) =>
    (i * 7) % 10 < wrongPerTen ? { ...note, pitch: note.pitch + [1, -2, 2, -1, 3, -3, 1][i % 7] } : note,
  );

/** Returns a piece for another instrument. `program` is its General MIDI number, counted from 0. */
const withInstrument = (program, { info, ...piece }) => ({
  ...piece,
  info: { ...info, parts: info.parts.map((part) => ({ ...part, program })) },
});
const [ROTATING_ORGAN, ORGAN, STRINGS] = [16, 19, 48];
/** Returns a single note with the most frequent pitch, which is held from the first beat to the end. */
function createHeldNote(piece) {
  const countNotes = (pitch) => piece.notes.filter((note) => note.pitch === pitch).length;
  const [note] = piece.notes.toSorted((a, b) => countNotes(b.pitch) - countNotes(a.pitch));
  return [{ ...note, sec: 0, end: LENGTH }];
}

/** Each take has a name, a check of its grade, a function that creates it, and a tempo if it isn't the piece's own. */
const TAKES = [
  ['correct', isGood, play],
  [
    'correct, in a room with a metronome',
    isGood,
    async (piece) => addRoomSound(await play(piece), await playMetronome(piece)),
  ],
  ["correct, in a phone's frequency range", isGood, async (piece) => applySoxEffects(await play(piece), PHONE)],
  ['correct, 30 cents flat', isGood, async (piece) => applySoxEffects(await play(piece), 'pitch -30')],
  ['correct, 45 cents sharp', isGood, async (piece) => applySoxEffects(await play(piece), 'pitch 45')],
  [
    'correct, in a room, by phone and flat',
    isGood,
    async (piece) =>
      applySoxEffects(await addRoomSound(await play(piece), await playMetronome(piece)), `${PHONE} pitch -30`),
  ],
  ['correct, at 180 bpm', isGood, async (piece) => mixSamples(await play(piece), await playMetronome(piece)), 180],
  ['correct, at -56 dB', isGood, async (piece) => setPeakLevel(await play(piece), -56)],
  [
    'correct, on an organ with longer notes',
    isGood,
    (piece) =>
      play(
        withInstrument(ORGAN, piece),
        piece.notes.map((note) => ({ ...note, end: note.end + 1 })),
      ),
  ],
  ['one note held throughout', isNearZero, (piece) => play(withInstrument(STRINGS, piece), createHeldNote(piece))],
  [
    '… through a rotating speaker',
    isNearZero,
    (piece) => play(withInstrument(ROTATING_ORGAN, piece), createHeldNote(piece)),
  ],
  [
    'sung an octave lower',
    hasAccuracyBetween(90, 100),
    (piece) =>
      piece.notes[0].isSung &&
      play(
        piece,
        piece.notes.map((note) => ({ ...note, pitch: note.pitch - 12 })),
      ),
  ],
  ['only noise', isNearZero, async () => setPeakLevel(await createNoise(), -25)],
  ['only the metronome in a room', isNearZero, async (piece) => addRoomSound(await playMetronome(piece))],
  ['a fifth too high', hasAccuracyBetween(0, 30), playWithChange((note) => ({ ...note, pitch: note.pitch + 7 }))],
  ['20 % wrong notes', hasAccuracyBetween(70, 89), playWrongNotes(2)],
  ['50 % wrong notes', hasAccuracyBetween(40, 65), playWrongNotes(5)],
  [
    'another piece',
    hasNoStar,
    (piece) =>
      play(
        piece,
        piece.otherPieceNotes.map((note) => ({ ...note, part: piece.part })),
      ),
  ],
  ['only the other parts', hasNoStar, (piece) => piece.otherPartNotes.length && play(piece, piece.otherPartNotes)],
  ['correct, but always 200 ms late', isGood, playLate(() => 0.2)],
  ['late by 50 to 350 ms', ({ rhythm }) => rhythm <= 50, playLate((sec) => 0.05 + 0.3 * ((sec * 3.7) % 1))],
];

async function readPiece([id, part]) {
  const { info, timeline } = await engrave(readScoreFile(await readSeedScoreFile(id)));
  return { info, timeline, part, name: `${info.title} (${info.parts[part].partName})` };
}

/** Returns the notes and beats of the excerpt at the given tempo, or at the piece's own. */
function createExcerpt(piece, bpm) {
  const beats = getBeats(piece.timeline, piece.info.meters);
  const speed = bpm ? ((beats[2].sec - beats[1].sec) * bpm) / 60 : 1;
  const notes = piece.timeline.notes
    .map((note) => ({
      ...note,
      isSung: piece.info.parts[note.part].isSung,
      sec: note.sec / speed,
      end: Math.min(LENGTH, note.end / speed),
    }))
    .filter(({ sec }) => sec < LENGTH - 0.5);
  return {
    ...piece,
    notes: notes.filter(({ part }) => part === piece.part),
    otherPartNotes: notes.filter(({ part }) => part !== piece.part),
    beats: beats.map((beat) => ({ ...beat, sec: beat.sec / speed })).filter(({ sec }) => sec < LENGTH),
  };
}

/** Creates a timeline in which a quarter note lasts one second. Delays all notes by `LEAD` seconds. */
const createTimeline = (notes) => ({
  bars: [],
  tempos: [{ quarter: 0, microsPerQuarter: 1e6, sec: 0 }],
  duration: LENGTH,
  notes: notes.map(({ sec, end, ...note }) => ({
    ...note,
    sec: sec + LEAD,
    end: end + LEAD,
    quarter: sec + LEAD,
    length: end - sec,
  })),
});

async function play({ info, notes: pieceNotes }, notes = pieceNotes) {
  const samples = await synthesizeMidi(createMidiFile({ info, timeline: createTimeline(notes) }));
  return mixSamples(new Float32Array((LENGTH + 1) * RATE), setPeakLevel(samples, -12));
}

/** Creates the clicks of the app's metronome, as loud as the music. */
async function playMetronome({ info, beats }) {
  const notes = beats.map(({ sec, isDownbeat }) => ({
    part: 0,
    pitch: isDownbeat ? CLICK_KEYS.strong : CLICK_KEYS.weak,
    velocity: 127,
    sec,
    end: sec + 0.05,
  }));
  const clickTrack = { info: { ...info, parts: [{ isDrum: true, volume: 100 }] }, timeline: createTimeline(notes) };
  const stereoSamples = new Int16Array((await createWavFile(clickTrack, { sampleRate: RATE })).buffer, 44);
  return setPeakLevel(
    Float32Array.from({ length: stereoSamples.length / 2 }, (_, i) => stereoSamples[2 * i]),
    -12,
  );
}

const createNoise = () => applySoxEffects(new Float32Array((LENGTH + 1) * RATE), 'synth pinknoise');
const addRoomSound = async (...sounds) =>
  mixSamples(await applySoxEffects(mixSamples(...sounds), ROOM), setPeakLevel(await createNoise(), -50));

const pieces = [];
for (const piece of PIECES) pieces.push(await readPiece(piece));
const [nameFilter = ''] = process.argv.slice(2);
for (const [name, isExpected, createTake, bpm] of TAKES.filter(([takeName]) => takeName.includes(nameFilter))) {
  const grades = [];
  for (const [i, fullPiece] of pieces.entries()) {
    const piece = {
      ...createExcerpt(fullPiece, bpm),
      otherPieceNotes: createExcerpt(pieces[i - (i % 3) + ((i + 1) % 3)]).notes,
    };
    const samples = await createTake(piece);
    if (!samples) continue;
    const recording = { samples: roundTo16Bits(samples), sampleRate: RATE, start: LEAD, fromSec: 0, speed: 1 };
    const { accuracy, rhythm } = gradeTake(
      recording,
      piece.notes,
      piece.beats.map(({ sec }) => sec),
    );
    grades.push({ accuracy, rhythm });
    if (nameFilter) console.log(`  ${piece.name.padEnd(64)}accuracy ${accuracy}, rhythm ${rhythm}`);
  }
  const result = {
    accuracy: mean(grades.map(({ accuracy }) => accuracy)),
    rhythm: mean(grades.map(({ rhythm }) => rhythm)),
    worst: Math.min(...grades.map(({ accuracy }) => accuracy)),
    best: Math.max(...grades.map(({ accuracy, rhythm }) => (accuracy + rhythm) / 2)),
  };
  const columns = Object.entries(result).map(([figure, value]) => `${figure} ${value.toFixed(0).padEnd(5)}`);
  console.log(`${name.padEnd(42)}${columns.join('')}${isExpected(result) ? 'passed' : 'FAILED'}`);
  if (!isExpected(result)) process.exitCode = 1;
}
