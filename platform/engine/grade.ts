/**
 * Grades a recording against the notes that had to be played. It asks "is this pitch there, and when did it begin"
 * instead of which notes there are, so chords work too.
 */
import { Hearing } from './hearing';

export type Mistake = 'PITCH_WRONG' | 'NOTE_MISSED' | 'REST_MISSED' | 'ONSET_LATE' | 'ONSET_EARLY' | 'OFFSET_EARLY' | 'OFFSET_LATE';

export interface Recording {
  samples: Float32Array<ArrayBuffer>;
  sampleRate: number;
  /** Second of the recording at which the score's second `from` was played. */
  start: number;
  from: number;
  speed: number;
}

/** What had to be played, in seconds of the score. */
export interface WantedNote {
  pitch: number;
  sec: number;
  end: number;
}

/** As the app reads it from the take's text file: in spite of its name, the start is in seconds of the score. */
export interface Mark {
  startMiliSec: number;
  durationSec: number;
  /** Worst first. */
  mistakes: Mistake[];
}

export interface Grade {
  /** Percent of the pitches that were played. */
  accuracy: number;
  /** Percent of the notes and chords that began in time. */
  rhythm: number;
  marks: Mark[];
}

/** Seconds. Notes closer than this are one chord. */
const TOGETHER = 0.02;
const IN_TIME = 0.1;
/** When a voice or a bow begins is less certain. */
const SOFTLY_IN_TIME = 0.2;
/** What is shorter can't be judged by ear. */
const SHORT_NOTE = 0.2;
const SHORT_REST = 0.5;
/** Until the room is silent again. */
const FADE = 0.35;

/** Notes that begin together, in seconds of the recording. */
interface Chord {
  start: number;
  end: number;
  pitches: number[];
  /** Where the next one begins. */
  next: number;
  /** Nothing else may sound from the end to the next one. */
  isRestBehind: boolean;
}

export function gradeTake(recording: Recording, notes: WantedNote[], clicks: number[]): Grade {
  const { samples, sampleRate, start, from, speed } = recording;
  const toRecording = (sec: number) => (sec - from) / speed + start;
  const toScore = (time: number) => Math.round(((time - start) * speed + from) * 1000) / 1000;
  const hearing = new Hearing(samples, sampleRate, clicks.map(toRecording));
  const beginnings = hearing.beginnings();
  const chords = chordsOf(notes.map(({ pitch, sec, end }) => ({ pitch, sec: toRecording(sec), end: toRecording(end) })));

  const marks: Mark[] = [];
  const mark = (begin: number, end: number, mistakes: Mistake[]) => {
    if (mistakes.length) marks.push({ startMiliSec: toScore(begin), durationSec: toScore(end) - toScore(begin), mistakes });
  };
  let [pitches, inTime] = [0, 0];
  chords.forEach((chord, i) => {
    const { start: due, end, next } = chord;
    const span = nearTo(chord, chords[i - 1]);
    const sharp = nearest(beginnings, due, span);
    const right = rightPitches(chord, chords[i - 1], chords[i + 1], sharp ?? due, hearing);
    pitches += right.length;
    if (!right.length && sharp === undefined) {
      mark(due, end, ['NOTE_MISSED']);
      return;
    }
    // A pitch that goes on sounding may have been played again.
    const isTold = next - due >= SHORT_NOTE && !right.some((pitch) => chords[i - 1]?.pitches.includes(pitch));
    const begun = sharp ?? (isTold ? hearing.softBeginning(Math.max(...right), span) : due);
    const late = (begun ?? Infinity) - due;
    const mistakes: Mistake[] = right.length < chord.pitches.length ? ['PITCH_WRONG'] : [];
    if (Math.abs(late) <= (sharp === undefined ? SOFTLY_IN_TIME : IN_TIME)) inTime++;
    else mistakes.push(late > 0 ? 'ONSET_LATE' : 'ONSET_EARLY');
    const offset = offsetOf(chord, begun ?? due, hearing);
    mark(due, end, offset ? [...mistakes, offset] : mistakes);
    if (chord.isRestBehind && isRestMissed(chord, beginnings, hearing)) mark(end, next, ['REST_MISSED']);
  });
  const wanted = chords.reduce((sum, chord) => sum + chord.pitches.length, 0);
  return { accuracy: percent(pitches, wanted), rhythm: percent(inTime, chords.length), marks };
}

const percent = (part: number, whole: number) => (whole ? Math.round((100 * part) / whole) : 0);

function chordsOf(notes: WantedNote[]): Chord[] {
  const chords: Chord[] = [];
  let silentFrom = 0;
  for (const { pitch, sec, end } of notes) {
    const last = chords.at(-1);
    if (last && sec - last.start < TOGETHER) {
      last.pitches.push(pitch);
      last.end = Math.max(last.end, end);
    } else {
      if (last) Object.assign(last, { next: sec, isRestBehind: sec - silentFrom >= SHORT_REST && silentFrom === last.end });
      chords.push({ start: sec, end, pitches: [pitch], next: end + SHORT_REST, isRestBehind: false });
    }
    silentFrom = Math.max(silentFrom, end);
  }
  return chords;
}

type Span = readonly [from: number, to: number];

/** Where this chord may have begun: not nearer to its neighbours. */
const nearTo = ({ start, next }: Chord, last?: Chord): Span => [
  Math.max(start - 0.3, last ? (last.start + start) / 2 : 0),
  Math.min(start + 0.35, (start + next) / 2 + 0.02),
];

const nearest = (times: number[], goal: number, [from, to]: Span): number | undefined =>
  times.filter((time) => time > from && time < to).sort((a, b) => Math.abs(a - goal) - Math.abs(b - goal))[0];

/** The pitches that sound, also those that come late and into the next chord. */
function rightPitches(chord: Chord, last: Chord | undefined, following: Chord | undefined, begun: number, hearing: Hearing): number[] {
  const { end, next, pitches } = chord;
  const from = hearing.clearAfter(begun);
  const to = Math.max(from + 0.06, Math.min(end, next, from + FADE));
  const others = [...pitches, ...(last?.pitches ?? [])];
  const right = hearing.loudness(from, to) < hearing.silence ? [] : hearing.sounding(pitches, from, to, others);
  const missing = pitches.filter((pitch) => !right.includes(pitch) && !following?.pitches.includes(pitch));
  if (!missing.length || hearing.loudness(to, to + SHORT_NOTE) < hearing.silence) return right;
  return [...right, ...hearing.sounding(missing, to, to + SHORT_NOTE, others)];
}

/** Only before a rest can be heard when a note ends. One that dies away by itself hasn't ended early. */
function offsetOf({ end, isRestBehind }: Chord, begun: number, hearing: Hearing): Mistake | undefined {
  if (!isRestBehind || end - begun < 2 * SHORT_NOTE) return undefined;
  const held = hearing.loudness(begun + 0.05, begun + SHORT_NOTE);
  if (hearing.loudness(end + FADE, end + FADE + 0.1) > held / 2) return 'OFFSET_LATE';
  for (let time = begun + SHORT_NOTE; time < end - SHORT_NOTE; time += 0.05) {
    const isSilent = hearing.loudness(time, time + 0.05) < hearing.silence;
    if (isSilent) return hearing.loudness(time - 0.2, time - 0.15) > held / 2 ? 'OFFSET_EARLY' : undefined;
  }
  return undefined;
}

function isRestMissed({ end, next }: Chord, beginnings: number[], hearing: Hearing): boolean {
  return beginnings.some((time) => {
    if (time < end + 0.1 || time > next - 0.3) return false;
    const after = hearing.loudness(time + 0.03, time + 0.1);
    return after > hearing.silence && after > 2 * hearing.loudness(time - 0.1, time - 0.03);
  });
}
