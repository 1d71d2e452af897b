/**
 * Grades a recording against the notes that had to be played. It asks "is this pitch there, and when did it begin"
 * instead of which notes there are, so chords work too.
 */

import { Hearing } from './hearing';

export type Mistake =
  | 'PITCH_WRONG'
  | 'NOTE_MISSED'
  | 'REST_MISSED'
  | 'ONSET_LATE'
  | 'ONSET_EARLY'
  | 'OFFSET_EARLY'
  | 'OFFSET_LATE';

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
const SOFTLY_IN_TIME = 0.25;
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
  const chords = chordsOf(
    notes.map(({ pitch, sec, end }) => ({ pitch, sec: toRecording(sec), end: toRecording(end) })),
  );
  const verdicts = chords.map((chord, i) =>
    judge(chord, { last: chords[i - 1], following: chords[i + 1] }, beginnings, hearing),
  );

  const mark = (begin: number, end: number, mistakes: Mistake[]): Mark[] =>
    mistakes.length ? [{ startMiliSec: toScore(begin), durationSec: toScore(end) - toScore(begin), mistakes }] : [];
  return {
    accuracy: percent(sum(verdicts.map(({ right }) => right)), sum(chords.map(({ pitches }) => pitches.length))),
    rhythm: percent(verdicts.filter(({ isInTime }) => isInTime).length, chords.length),
    marks: chords.flatMap((chord, i) => {
      const { mistakes, isRestMissed } = verdicts[i]!;
      return [
        ...mark(chord.start, chord.end, mistakes),
        ...mark(chord.end, chord.next, isRestMissed ? ['REST_MISSED'] : []),
      ];
    }),
  };
}

interface Verdict {
  /** How many pitches were right. */
  right: number;
  isInTime: boolean;
  mistakes: Mistake[];
  /** Of the rest behind the chord. */
  isRestMissed?: boolean;
}

interface Neighbours {
  last?: Chord;
  following?: Chord;
}

function judge(chord: Chord, neighbours: Neighbours, beginnings: number[], hearing: Hearing): Verdict {
  const { start, next, pitches, isRestBehind } = chord;
  const span = whereItMayBegin(chord, neighbours.last);
  const sharp = nearest(beginnings, start, span);
  const right = rightPitches(chord, neighbours, sharp ?? start, hearing);
  if (!right.length && sharp === undefined) return { right: 0, isInTime: false, mistakes: ['NOTE_MISSED'] };

  // A pitch that goes on sounding may have been played again.
  const isNew = next - start >= SHORT_NOTE && !right.some((pitch) => neighbours.last?.pitches.includes(pitch));
  const begun = sharp ?? (isNew ? hearing.softBeginning(Math.max(...right), span) : start);
  const late = (begun ?? Infinity) - start;
  const isInTime = Math.abs(late) <= (sharp === undefined ? SOFTLY_IN_TIME : IN_TIME);
  const isRestMissed = isRestBehind && isPlayedInto(chord, beginnings, hearing);
  const mistakes: Mistake[] = right.length < pitches.length ? ['PITCH_WRONG'] : [];
  if (!isInTime) mistakes.push(late > 0 ? 'ONSET_LATE' : 'ONSET_EARLY');
  if (isRestBehind && !isRestMissed) mistakes.push(...offsetOf(chord, begun ?? start, hearing));
  return { right: right.length, isInTime, mistakes, isRestMissed };
}

const sum = (values: number[]) => values.reduce((all, value) => all + value, 0);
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
      if (last)
        Object.assign(last, { next: sec, isRestBehind: sec - silentFrom >= SHORT_REST && silentFrom === last.end });
      chords.push({ start: sec, end, pitches: [pitch], next: end + SHORT_REST, isRestBehind: false });
    }
    silentFrom = Math.max(silentFrom, end);
  }
  return chords;
}

type Span = readonly [from: number, to: number];

/** Where this chord may have begun: not nearer to its neighbours. */
const whereItMayBegin = ({ start, next }: Chord, last?: Chord): Span => [
  Math.max(start - 0.3, last ? (last.start + start) / 2 : 0),
  Math.min(start + 0.35, (start + next) / 2 + 0.02),
];

const nearest = (times: number[], goal: number, [from, to]: Span): number | undefined =>
  times.filter((time) => time > from && time < to).sort((a, b) => Math.abs(a - goal) - Math.abs(b - goal))[0];

/** The pitches that sound, also those that come late and into the next chord. */
function rightPitches(chord: Chord, { last, following }: Neighbours, begun: number, hearing: Hearing): number[] {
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
function offsetOf({ end }: Chord, begun: number, hearing: Hearing): Mistake[] {
  if (end - begun < 2 * SHORT_NOTE) return [];
  const held = hearing.loudness(begun + 0.05, begun + SHORT_NOTE);
  if (hearing.loudness(end + FADE, end + FADE + 0.1) > held / 2) return ['OFFSET_LATE'];
  for (let time = begun + SHORT_NOTE; time < end - SHORT_NOTE; time += 0.05) {
    const isSilent = hearing.loudness(time, time + 0.05) < hearing.silence;
    if (isSilent) return hearing.loudness(time - 0.2, time - 0.15) > held / 2 ? ['OFFSET_EARLY'] : [];
  }
  return [];
}

/** Whether something begins in the rest behind a chord. */
function isPlayedInto({ end, next }: Chord, beginnings: number[], hearing: Hearing): boolean {
  return beginnings.some((time) => {
    if (time < end + 0.1 || time > next - 0.3) return false;
    const after = hearing.loudness(time + 0.03, time + 0.1);
    return after > hearing.silence && after > 2 * hearing.loudness(time - 0.1, time - 0.03);
  });
}
