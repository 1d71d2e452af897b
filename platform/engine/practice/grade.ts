/**
 * Grades a recording against the notes that had to be played. It asks "is this pitch there, and when did it begin"
 * instead of which notes there are, so chords work too.
 */

import { downsample } from './downsample';
import { Hearing, type Span } from './hearing';
import { isOneNoteHeldThroughout } from './heldSound';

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
  /** May be played, and isn't judged. */
  isOrnament?: boolean;
  /** Counts in any octave: a man sings a soprano's tune lower. */
  isSung?: boolean;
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
const TOGETHER = 0.04;
/** A voice or a bow takes a moment to be heard. */
const IN_TIME = { early: 0.1, late: 0.13 };
/** Seconds, and a share: when so many notes are late alike, it's the headphones. Less than the least harms nobody. */
const LAG = { least: 0.05, spread: 0.06, share: 0.8 };
/** How far from its place a note is still taken for that note. */
const SOUGHT = { early: 0.26, late: 0.34 };
/** Semitones to the octaves that a voice may sing in. */
const OCTAVES = [0, -12, 12, -24, 24];
/** Another height than the written one needs so many of the notes, and so many more. */
const MOVED = { heard: 0.6, ahead: 0.1 };
/** How long a note is listened to. */
const LISTENED = { least: 0.08, most: 0.3 };
/** How often it is listened to again while it is held and a pitch is missing, and for how long. */
const HEARD_OUT = { every: 0.1, most: 1.2 };
/** The share of a note's sound that has to be new where it begins. A vibrato swells too: a blame needs more. */
const BEGUN = { inTime: 0.12, outOfTime: 0.3 };
/** What is shorter can't be judged by ear. */
const SHORT_NOTE = 0.2;
const SHORT_REST = 0.5;
/** Until the room is silent again. */
const FADE = 0.35;
/** How much longer than written a note may be held. */
const HELD_OVER = 1.5;
/** The share of the notes that go on after their end when somebody lets go of them late. */
const OFTEN_HELD = 0.45;
/** The share of the pitches that nobody gets right by holding a single one. */
const BEYOND_LUCK = 0.7;

/** Notes that begin together, in seconds of the recording. */
interface Chord {
  start: number;
  end: number;
  pitches: number[];
  /** These, and all others that may be heard with them: held ones and those that die away. */
  expected: number[];
  /** Where it may have begun: not nearer to another note of the same pitch. */
  span: Span;
  /** Other pitches that begin about then. */
  neighbours: number[];
  /** Where the next one begins. */
  next: number;
  /** Nothing else may sound from the end to the next one. */
  isRestBehind: boolean;
}

export function gradeTake(recording: Recording, notes: WantedNote[], clicks: number[]): Grade {
  const { start, from, speed } = recording;
  const { samples, sampleRate } = downsample(recording.samples, recording.sampleRate);
  const toRecording = (sec: number) => (sec - from) / speed + start;
  const hearing = new Hearing(samples, sampleRate, clicks.map(toRecording));
  const { lag, chords, heard } = withoutLag((late) => {
    const toTake = (sec: number) => toRecording(sec) + late;
    const wanted = notes.map((note) => ({ ...note, sec: toTake(note.sec), end: toTake(note.end) }));
    const expected = chordsOf(asHighAsPlayed(wanted, hearing), hearing);
    return { lag: late, chords: expected, heard: hearAll(expected, hearing) };
  });
  const toScore = (time: number) => Math.round(((time - lag - start) * speed + from) * 1000) / 1000;
  const verdicts = heard.map((one, i) => judge(chords[i]!, one, hearing));

  const mark = (begin: number, end: number, mistakes: Mistake[]): Mark[] =>
    mistakes.length ? [{ startMiliSec: toScore(begin), durationSec: toScore(end) - toScore(begin), mistakes }] : [];
  return {
    accuracy: percent(sum(verdicts.map(({ right }) => right)), countOf(chords)),
    rhythm: percent(verdicts.filter((verdict) => verdict.isInTime).length, chords.length),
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

interface Heard {
  /** How many of the chord's pitches. */
  right: number;
  /** Seconds; below 0 when it came early. */
  late: number;
}

interface Listened {
  /** Seconds by which everything was expected later. */
  lag: number;
  chords: Chord[];
  heard: Heard[];
}

/**
 * Who hears the metronome through wireless headphones plays as late as they are, which no soundcheck can measure. A
 * player alone is late by more or less. Notes that come again soon are mistaken for each other until the lag is known, so
 * it's found step by step.
 */
function withoutLag(listen: (lag: number) => Listened): Listened {
  const first = listen(0);
  let listened = first;
  for (let step = 0; step < 3; step++) {
    const { median, isSteady } = latenessOf(listened.heard);
    if (Math.abs(median) < LAG.least) return isSteady ? listened : first;
    listened = listen(listened.lag + median);
  }
  return first;
}

function latenessOf(heard: Heard[]) {
  const lates = heard.filter(({ right }) => right).map(({ late }) => late);
  const median = lates.sort((a, b) => a - b)[lates.length >> 1] ?? 0;
  const alike = lates.filter((late) => Math.abs(late - median) < LAG.spread);
  return { median, isSteady: lates.length > heard.length / 2 && alike.length > LAG.share * lates.length };
}

/** A voice has an octave of its own, and what sounds half-way between two keys may be meant as either. */
function asHighAsPlayed(notes: WantedNote[], hearing: Hearing): WantedNote[] {
  const octaves = notes.some(({ isSung }) => isSung) ? OCTAVES : [0];
  const steps = hearing.isBetweenKeys ? octaves.flatMap((octave) => [octave, octave + 1]) : octaves;
  if (steps.length === 1) return notes;
  const moved = steps.map((semitones) => notes.map((note) => ({ ...note, pitch: note.pitch + semitones })));
  const shares = moved.map((all) => {
    const heard = all.filter(({ pitch, sec, end }) => {
      const span = middleOf(sec, end);
      const others = all.filter((other) => other.sec < span[1] && other.end > span[0]);
      return hearing.sounding([pitch], span, pitchesOf(others)).length;
    });
    return heard.length / all.length;
  });
  const best = Math.max(...shares);
  const isClear = best > MOVED.heard && best > shares[0]! + MOVED.ahead;
  return isClear ? moved[shares.indexOf(best)]! : notes;
}

/** A single note held all the time is right wherever the tune comes back to it, which counts for nothing. */
function hearAll(chords: Chord[], hearing: Hearing): Heard[] {
  let late = 0;
  const heard = chords.map((chord) => {
    const one = listenTo(chord, late, hearing);
    if (one.right) late = one.late;
    return one;
  });
  const share = sum(heard.map(({ right }) => right)) / countOf(chords);
  return share < BEYOND_LUCK && isOneNoteHeldThroughout(chords, hearing)
    ? heard.map(() => ({ right: 0, late: 0 }))
    : heard;
}

/**
 * Tries the places where the chord's pitches grow, the clearest first. A pitch that goes on sounding may
 * have been played again without a trace: it is taken to be as late as the chord before.
 */
function listenTo(chord: Chord, lateBefore: number, hearing: Hearing): Heard {
  const { start, end, next, pitches, expected, span } = chord;
  const length = Math.max(LISTENED.least, Math.min(LISTENED.most, end - start, next - start));
  const places = hearing
    .beginnings(pitches, span, chord.neighbours)
    .map(({ time, growth }) => ({
      late: time - start,
      clarity: growth / (isInTime(time - start) ? BEGUN.inTime : BEGUN.outOfTime),
    }))
    .filter(({ clarity }) => clarity > 1)
    .sort((a, b) => b.clarity - a.clarity)
    .slice(0, 2)
    .map(({ late }) => late);
  const spanAt = (late: number): Span => [start + late + 0.01, start + late + 0.01 + length];
  let found: number[] = [];
  let begun: number | undefined;
  for (const late of [...places, lateBefore]) {
    const heard = found.length < pitches.length ? hearing.sounding(pitches, spanAt(late), expected) : [];
    if (heard.length) begun ??= late;
    if (heard.length > found.length) found = heard;
  }
  const late = begun ?? places[0] ?? lateBefore;

  // Voices swell slowly while the chord before still rings, and waver about their pitch: a held note is heard out. One
  // of many tries finds any pitch among a choir's overtones, so most of them must.
  const missing = pitches.filter((pitch) => !found.includes(pitch));
  const held = Math.min(HEARD_OUT.most, end - start, next - start);
  const tries: number[][] = [];
  for (let on = HEARD_OUT.every; missing.length && on + length <= held; on += HEARD_OUT.every)
    tries.push(hearing.sounding(missing, spanAt(late + on), expected));
  const steady = missing.filter((pitch) => tries.filter((heard) => heard.includes(pitch)).length > tries.length / 2);
  return { right: found.length + steady.length, late };
}

function judge(chord: Chord, { right, late }: Heard, hearing: Hearing): Verdict {
  const { start, end, pitches, isRestBehind } = chord;
  if (!right) {
    const isPlayed = hearing.hasTones([start + 0.05, Math.max(start + 0.15, Math.min(end, start + FADE))]);
    return { right, isInTime: false, mistakes: [isPlayed ? 'PITCH_WRONG' : 'NOTE_MISSED'] };
  }
  const isRestMissed = isRestBehind && isPlayedInto(chord, hearing);
  const mistakes: Mistake[] = right < pitches.length ? ['PITCH_WRONG'] : [];
  if (!isInTime(late)) mistakes.push(late > 0 ? 'ONSET_LATE' : 'ONSET_EARLY');
  if (isRestBehind && !isRestMissed) mistakes.push(...offsetOf(chord, start + late, hearing));
  return { right, isInTime: isInTime(late), mistakes, isRestMissed };
}

const middleOf = (from: number, to: number): Span => {
  const half = Math.min(LISTENED.most, to - from) / 2;
  return [(from + to) / 2 - half, (from + to) / 2 + half];
};
const isInTime = (late: number) => late >= -IN_TIME.early && late <= IN_TIME.late;
const pitchesOf = (notes: WantedNote[]) => [...new Set(notes.map(({ pitch }) => pitch))];
const sum = (values: number[]) => values.reduce((all, value) => all + value, 0);
const countOf = (chords: Chord[]) => sum(chords.map(({ pitches }) => pitches.length));
const percent = (part: number, whole: number) => (whole ? Math.round((100 * part) / whole) : 0);

/** Whether notes go on after their end: an organist may let go of them late. Those that come again soon tell nothing. */
function areHeldOver(notes: WantedNote[], hearing: Hearing): boolean {
  const alone = notes.filter(
    ({ pitch, sec, end }) =>
      !notes.some(
        (other) => other.pitch === pitch && other.sec !== sec && other.sec > sec - 1 && other.sec < end + FADE,
      ),
  );
  const held = alone.filter(({ pitch, sec, end }) => hearing.isHeld(pitch, [sec + 0.1, end + FADE]));
  return held.length > OFTEN_HELD * alone.length;
}

function chordsOf(notes: WantedNote[], hearing: Hearing): Chord[] {
  const groups: WantedNote[][] = [];
  for (const note of notes.filter(({ isOrnament }) => !isOrnament)) {
    const last = groups.at(-1);
    if (last && note.sec - last[0]!.sec < TOGETHER) last.push(note);
    else groups.push([note]);
  }
  const isLettingGoLate = areHeldOver(notes, hearing);
  let silentFrom = 0;
  return groups.map((group, i) => {
    const [start, end] = [group[0]!.sec, Math.max(...group.map((note) => note.end))];
    const pitches = pitchesOf(group);
    const next = groups[i + 1]?.[0]!.sec;
    const near = notes.filter((note) => note.sec < start + SOUGHT.late * 2 && note.end > start - FADE);
    const halfways = near
      .filter((note) => pitches.includes(note.pitch) && !group.includes(note))
      .map(({ sec }) => (sec + start) / 2);
    const before = notes.filter(
      (note) =>
        isLettingGoLate &&
        note.end <= start - FADE &&
        note.end > start - HELD_OVER &&
        hearing.isHeld(note.pitch, [note.sec + 0.1, start]),
    );
    silentFrom = Math.max(silentFrom, end);
    return {
      start,
      end,
      pitches,
      expected: pitchesOf([...before, ...near.filter(({ sec }) => sec < start + LISTENED.least * 2)]),
      span: [
        Math.max(start - SOUGHT.early, ...halfways.filter((time) => time < start)),
        Math.min(start + SOUGHT.late, ...halfways.filter((time) => time > start)),
      ],
      neighbours: near
        .filter(({ sec, pitch }) => Math.abs(sec - start) < SOUGHT.late && !pitches.includes(pitch))
        .map(({ pitch }) => pitch),
      next: next ?? end + SHORT_REST,
      isRestBehind: next !== undefined && next - silentFrom >= SHORT_REST && silentFrom === end,
    };
  });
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
function isPlayedInto({ end, next }: Chord, hearing: Hearing): boolean {
  for (let time = end + 0.1; time <= next - 0.3; time += 0.02) {
    const after = hearing.loudness(time + 0.03, time + 0.1);
    const isLouder = after > hearing.silence && after > 2 * hearing.loudness(time - 0.1, time - 0.03);
    if (isLouder && !hearing.isUnderClick(time + 0.03, time + 0.1)) return true;
  }
  return false;
}
