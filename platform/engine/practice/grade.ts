/**
 * Compares a recording with the notes of the score. Instead of detecting which notes were played, it checks whether
 * each expected pitch sounds and when it starts. That way, chords work too.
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
  /** Time in the recording, in seconds, that corresponds to second `from` of the score. */
  start: number;
  from: number;
  speed: number;
}

/** A note that the user should play. Times are in seconds of the score. */
export interface WantedNote {
  pitch: number;
  sec: number;
  end: number;
  /** Whether the note is a quick grace note. Such notes aren't graded, so the user may leave them out. */
  isOrnament?: boolean;
  /** Whether the note is for a voice. It may be sung in another octave, for example if a man sings a soprano part. */
  isSung?: boolean;
}

/**
 * The mistakes in a chord or rest, as stored in the take's text file. Despite its name, `startMiliSec` is in seconds of
 * the score.
 */
export interface Mark {
  startMiliSec: number;
  durationSec: number;
  /** Worst first. */
  mistakes: Mistake[];
}

export interface Grade {
  /** Percentage of the expected pitches that were played. */
  accuracy: number;
  /** Percentage of the notes and chords that started in time. */
  rhythm: number;
  marks: Mark[];
}

/** Notes that start less than this many seconds apart are treated as one chord. */
const TOGETHER = 0.04;
/**
 * How early or late a note may start and still be in time, in seconds. The limit for late notes is higher, because
 * voices and bowed strings take a moment to be heard.
 */
const IN_TIME = { early: 0.1, late: 0.13 };
/**
 * Conditions for a constant delay, which is caused by the headphones and not by the user: more than this `share` of the
 * notes are late by the same time, give or take `spread` seconds. Delays below `least` seconds don't matter.
 */
const LAG = { least: 0.05, spread: 0.06, share: 0.8 };
/** How many seconds before and after the expected time the start of a note is searched for. */
const SOUGHT = { early: 0.26, late: 0.34 };
/** Octaves in which a part may be sung, in semitones from the written octave. */
const OCTAVES = [0, -12, 12, -24, 24];
/**
 * When to grade with transposed notes instead of the written ones: more than the share `heard` of the transposed notes
 * must sound, and this share must exceed that of the written notes by more than `ahead`.
 */
const MOVED = { heard: 0.6, ahead: 0.1 };
/** How much of a note is analyzed, in seconds. */
const LISTENED = { least: 0.08, most: 0.3 };
/**
 * If a pitch is missing at the start of a held chord, the chord is analyzed again at the interval `every`, up to `most`
 * seconds after its start.
 */
const HEARD_OUT = { every: 0.1, most: 1.2 };
/**
 * Share of the sound that must be new for a note to count as started. It's higher if the note would start out of time,
 * because the new sound could just be vibrato.
 */
const BEGUN = { inTime: 0.12, outOfTime: 0.3 };
/** Length of a short note in seconds. The end of a note is only graded if the note lasts at least twice as long. */
const SHORT_NOTE = 0.2;
/** Minimum length in seconds of a rest that is graded. */
const SHORT_REST = 0.5;
/** Seconds until a note has died away in the room. */
const FADE = 0.35;
/** Seconds that a note may sound past its end if the player tends to release notes late. */
const HELD_OVER = 1.5;
/** If more than this share of the notes sound past their end, the player tends to release notes late. */
const OFTEN_HELD = 0.45;
/** Share of correct pitches that the user can't reach by holding a single note. */
const BEYOND_LUCK = 0.7;

/** Notes that start together. Times are in seconds of the recording. */
interface Chord {
  start: number;
  end: number;
  pitches: number[];
  /** All pitches that may be heard: those of the chord, and others that are held, dying away or about to start. */
  expected: number[];
  /** Where to look for the start of the chord: at most halfway to other notes with the same pitch. */
  span: Span;
  /** Other pitches that start at about the same time. */
  neighbours: number[];
  /** Start of the next chord. */
  next: number;
  /** Whether a rest follows that is long enough to be graded, and in which no other note is held. */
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
  /** Number of correct pitches. */
  right: number;
  isInTime: boolean;
  mistakes: Mistake[];
  /** Whether the user played during the rest after the chord. */
  isRestMissed?: boolean;
}

interface Heard {
  /** Number of the chord's pitches that were heard. */
  right: number;
  /** How late the chord started, in seconds. Negative if it was early. */
  late: number;
}

interface Listened {
  /** Seconds that were added to all expected times. */
  lag: number;
  chords: Chord[];
  heard: Heard[];
}

/**
 * Corrects a constant delay, as caused by wireless headphones, which the soundcheck can't measure. A delay that varies
 * is the user's mistake and isn't corrected. Finds the delay in steps, because repeated notes can be mixed up until
 * the delay is known.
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

/**
 * Moves the expected notes to the octave that was sung. If the instrument is tuned halfway between two piano keys, also
 * tries the notes a semitone higher.
 */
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

/** Listens for each chord. If the user only held a single note throughout, none of the pitches count. */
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
 * Looks for a chord at the times when its pitches get louder, starting with the clearest one. Also tries the delay of
 * the previous chord, because a pitch that is still sounding may not get louder when it's played again.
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

  // Voices swell slowly and waver, so analyze a held note again if a pitch is missing. Most tries must find the pitch,
  // because a single one could find any pitch among the overtones of a choir.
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

/** Returns whether the player tends to release notes late, as on an organ. Ignores notes that are soon repeated. */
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

/** Returns the mistake if a chord before a rest ends early or late. Dying away doesn't count as ending early. */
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

/** Returns whether the user plays something during the rest after a chord. */
function isPlayedInto({ end, next }: Chord, hearing: Hearing): boolean {
  for (let time = end + 0.1; time <= next - 0.3; time += 0.02) {
    const after = hearing.loudness(time + 0.03, time + 0.1);
    const isLouder = after > hearing.silence && after > 2 * hearing.loudness(time - 0.1, time - 0.03);
    if (isLouder && !hearing.isUnderClick(time + 0.03, time + 0.1)) return true;
  }
  return false;
}
