/**
 * Compares a recording with the notes of the score. Instead of detecting which notes were played, it checks whether
 * each expected pitch sounds and when it starts. That way, chords work too.
 */

import { type Segment, toClockTime, toScoreTime } from '../sound/timeline';
import { downsample } from './downsample';
import { isOneNoteHeldThroughout } from './heldSound';
import { RecordingAnalyzer, type Span } from './recordingAnalyzer';

export type Mistake =
  | 'PITCH_WRONG'
  | 'NOTE_MISSED'
  | 'REST_MISSED'
  | 'ONSET_LATE'
  | 'ONSET_EARLY'
  | 'OFFSET_EARLY'
  | 'OFFSET_LATE';

/** A recorded segment. Its clock starts with the recording. */
export interface Recording extends Segment {
  samples: Float32Array<ArrayBuffer>;
  sampleRate: number;
}

/** A note that the user should play. Times are in seconds of the score. */
export interface ExpectedNote {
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
const CHORD_TOLERANCE = 0.04;
/**
 * How early or late a note may start and still be in time, in seconds. The limit for late notes is higher, because
 * voices and bowed strings take a moment to be heard.
 */
const TIMING_TOLERANCE = { early: 0.1, late: 0.13 };
/**
 * Conditions for a constant delay, which is caused by the headphones and not by the user: more than this `share` of the
 * notes are late by the same time, give or take `spread` seconds. Delays below `min` seconds don't matter.
 */
const LAG = { min: 0.05, spread: 0.06, share: 0.8 };
/** How many seconds before and after the expected time the start of a note is searched for. */
const SEARCH_RANGE = { early: 0.26, late: 0.34 };
/** Octaves in which a part may be sung, in semitones from the written octave. */
const OCTAVES = [0, -12, 12, -24, 24];
/**
 * When to grade with transposed notes instead of the written ones: more than the share `minShare` of the transposed
 * notes must sound, and this share must exceed that of the written notes by more than `minLead`.
 */
const TRANSPOSITION = { minShare: 0.6, minLead: 0.1 };
/** How much of a note is analyzed, in seconds. */
const ANALYSIS_LENGTH = { min: 0.08, max: 0.3 };
/**
 * If a pitch is missing at the start of a held chord, the chord is analyzed again every `interval` seconds, up to
 * `maxDelay` seconds after its start.
 */
const RETRY = { interval: 0.1, maxDelay: 1.2 };
/**
 * Share of the sound that must be new for a note to count as started. It's higher if the note would start out of time,
 * because the new sound could just be vibrato.
 */
const MIN_GROWTH = { inTime: 0.12, outOfTime: 0.3 };
/** Length of a short note in seconds. The end of a note is only graded if the note lasts at least twice as long. */
const SHORT_NOTE = 0.2;
/** Minimum length in seconds of a rest that is graded. */
const MIN_REST = 0.5;
/** Seconds until a note has died away in the room. */
const FADE = 0.35;
/** Seconds that a note may sound past its end if the player tends to release notes late. */
const MAX_RELEASE_DELAY = 1.5;
/** If more than this share of the notes sound past their end, the player tends to release notes late. */
const LATE_RELEASE_SHARE = 0.45;
/** Share of correct pitches that the user can't reach by holding a single note. */
const MAX_SINGLE_NOTE_SHARE = 0.7;

/** Notes that start together. Times are in seconds of the recording. */
interface Chord {
  start: number;
  end: number;
  pitches: number[];
  /** All pitches that may be heard: those of the chord, and others that are held, dying away or about to start. */
  possiblePitches: number[];
  /** Where to look for the start of the chord: at most halfway to other notes with the same pitch. */
  searchSpan: Span;
  /** Other pitches that start at about the same time. */
  neighborPitches: number[];
  /** Start of the next chord. */
  nextStart: number;
  /** Whether a rest follows that is long enough to be graded, and in which no other note is held. */
  hasRestAfter: boolean;
}

export function gradeTake(recording: Recording, notes: ExpectedNote[], clickTimes: number[]): Grade {
  const { samples, sampleRate } = downsample(recording.samples, recording.sampleRate);
  const toRecordingTime = (sec: number) => toClockTime(sec, recording);
  const analyzer = new RecordingAnalyzer(samples, sampleRate, clickTimes.map(toRecordingTime));
  const { lag, chords, detections } = correctLag((delay) => {
    const toExpectedTime = (sec: number) => toRecordingTime(sec) + delay;
    const expectedNotes = notes.map((note) => ({
      ...note,
      sec: toExpectedTime(note.sec),
      end: toExpectedTime(note.end),
    }));
    const expectedChords = groupIntoChords(transposeToRecording(expectedNotes, analyzer), analyzer);
    return { lag: delay, chords: expectedChords, detections: detectChords(expectedChords, analyzer) };
  });
  const toMarkTime = (time: number) => Math.round(toScoreTime(time - lag, recording) * 1000) / 1000;
  const verdicts = detections.map((detection, i) => judgeChord(chords[i]!, detection, analyzer));

  const createMarks = (startTime: number, endTime: number, mistakes: Mistake[]): Mark[] =>
    mistakes.length
      ? [{ startMiliSec: toMarkTime(startTime), durationSec: toMarkTime(endTime) - toMarkTime(startTime), mistakes }]
      : [];
  return {
    accuracy: getPercentage(sum(verdicts.map(({ correctCount }) => correctCount)), countPitches(chords)),
    rhythm: getPercentage(verdicts.filter((verdict) => verdict.isInTime).length, chords.length),
    marks: chords.flatMap((chord, i) => {
      const { mistakes, isRestMissed } = verdicts[i]!;
      return [
        ...createMarks(chord.start, chord.end, mistakes),
        ...createMarks(chord.end, chord.nextStart, isRestMissed ? ['REST_MISSED'] : []),
      ];
    }),
  };
}

interface Verdict {
  /** Number of correct pitches. */
  correctCount: number;
  isInTime: boolean;
  mistakes: Mistake[];
  /** Whether the user played during the rest after the chord. */
  isRestMissed?: boolean;
}

interface Detection {
  /** Number of the chord's pitches that were heard. */
  correctCount: number;
  /** How late the chord started, in seconds. Negative if it was early. */
  delay: number;
}

interface Analysis {
  /** Seconds that were added to all expected times. */
  lag: number;
  chords: Chord[];
  detections: Detection[];
}

/**
 * Corrects a constant delay, as caused by wireless headphones, which the soundcheck can't measure. A delay that varies
 * is the user's mistake and isn't corrected. Finds the delay in steps, because repeated notes can be mixed up until
 * the delay is known.
 */
function correctLag(analyzeWithLag: (lag: number) => Analysis): Analysis {
  const firstAnalysis = analyzeWithLag(0);
  let analysis = firstAnalysis;
  for (let step = 0; step < 3; step++) {
    const { median, isSteady } = measureDelay(analysis.detections);
    if (Math.abs(median) < LAG.min) return isSteady ? analysis : firstAnalysis;
    analysis = analyzeWithLag(analysis.lag + median);
  }
  return firstAnalysis;
}

function measureDelay(detections: Detection[]) {
  const delays = detections.filter(({ correctCount }) => correctCount).map(({ delay }) => delay);
  const median = delays.sort((a, b) => a - b)[delays.length >> 1] ?? 0;
  const similarDelays = delays.filter((delay) => Math.abs(delay - median) < LAG.spread);
  return {
    median,
    isSteady: delays.length > detections.length / 2 && similarDelays.length > LAG.share * delays.length,
  };
}

/**
 * Moves the expected notes to the octave that was sung. If the instrument is tuned halfway between two piano keys, also
 * tries the notes a semitone higher.
 */
function transposeToRecording(notes: ExpectedNote[], analyzer: RecordingAnalyzer): ExpectedNote[] {
  const octaveShifts = notes.some(({ isSung }) => isSung) ? OCTAVES : [0];
  const transpositions = analyzer.isBetweenKeys ? octaveShifts.flatMap((shift) => [shift, shift + 1]) : octaveShifts;
  if (transpositions.length === 1) return notes;
  const variants = transpositions.map((semitones) => notes.map((note) => ({ ...note, pitch: note.pitch + semitones })));
  const heardShares = variants.map((variant) => {
    const heardNotes = variant.filter(({ pitch, sec, end }) => {
      const span = getMiddleSpan(sec, end);
      const overlappingNotes = variant.filter((other) => other.sec < span[1] && other.end > span[0]);
      return analyzer.getSoundingPitches([pitch], span, getPitches(overlappingNotes)).length;
    });
    return heardNotes.length / variant.length;
  });
  const bestShare = Math.max(...heardShares);
  const hasClearWinner = bestShare > TRANSPOSITION.minShare && bestShare > heardShares[0]! + TRANSPOSITION.minLead;
  return hasClearWinner ? variants[heardShares.indexOf(bestShare)]! : notes;
}

/** Listens for each chord. If the user only held a single note throughout, none of the pitches count. */
function detectChords(chords: Chord[], analyzer: RecordingAnalyzer): Detection[] {
  let previousDelay = 0;
  const detections = chords.map((chord) => {
    const detection = detectChord(chord, previousDelay, analyzer);
    if (detection.correctCount) previousDelay = detection.delay;
    return detection;
  });
  const correctShare = sum(detections.map(({ correctCount }) => correctCount)) / countPitches(chords);
  return correctShare < MAX_SINGLE_NOTE_SHARE && isOneNoteHeldThroughout(chords, analyzer)
    ? detections.map(() => ({ correctCount: 0, delay: 0 }))
    : detections;
}

/**
 * Looks for a chord at the times when its pitches get louder, starting with the clearest one. Also tries the delay of
 * the previous chord, because a pitch that is still sounding may not get louder when it's played again.
 */
function detectChord(chord: Chord, previousDelay: number, analyzer: RecordingAnalyzer): Detection {
  const { start, end, nextStart, pitches, possiblePitches, searchSpan } = chord;
  const analysisLength = Math.max(ANALYSIS_LENGTH.min, Math.min(ANALYSIS_LENGTH.max, end - start, nextStart - start));
  const candidateDelays = analyzer
    .findOnsets(pitches, searchSpan, chord.neighborPitches)
    .map(({ time, growth }) => ({
      delay: time - start,
      clarity: growth / (isInTime(time - start) ? MIN_GROWTH.inTime : MIN_GROWTH.outOfTime),
    }))
    .filter(({ clarity }) => clarity > 1)
    .sort((a, b) => b.clarity - a.clarity)
    .slice(0, 2)
    .map(({ delay }) => delay);
  const getAnalysisSpan = (delay: number): Span => [start + delay + 0.01, start + delay + 0.01 + analysisLength];
  let foundPitches: number[] = [];
  let detectedDelay: number | undefined;
  for (const delay of [...candidateDelays, previousDelay]) {
    const heardPitches =
      foundPitches.length < pitches.length
        ? analyzer.getSoundingPitches(pitches, getAnalysisSpan(delay), possiblePitches)
        : [];
    if (heardPitches.length) detectedDelay ??= delay;
    if (heardPitches.length > foundPitches.length) foundPitches = heardPitches;
  }
  const delay = detectedDelay ?? candidateDelays[0] ?? previousDelay;

  // Voices swell slowly and waver, so analyze a held note again if a pitch is missing. Most tries must find the pitch,
  // because a single one could find any pitch among the overtones of a choir.
  const missingPitches = pitches.filter((pitch) => !foundPitches.includes(pitch));
  const retryDuration = Math.min(RETRY.maxDelay, end - start, nextStart - start);
  const tries: number[][] = [];
  for (
    let retryDelay = RETRY.interval;
    missingPitches.length && retryDelay + analysisLength <= retryDuration;
    retryDelay += RETRY.interval
  )
    tries.push(analyzer.getSoundingPitches(missingPitches, getAnalysisSpan(delay + retryDelay), possiblePitches));
  const steadyPitches = missingPitches.filter(
    (pitch) => tries.filter((heardPitches) => heardPitches.includes(pitch)).length > tries.length / 2,
  );
  return { correctCount: foundPitches.length + steadyPitches.length, delay };
}

function judgeChord(chord: Chord, { correctCount, delay }: Detection, analyzer: RecordingAnalyzer): Verdict {
  const { start, end, pitches, hasRestAfter } = chord;
  if (!correctCount) {
    const hasTones = analyzer.hasTones([start + 0.05, Math.max(start + 0.15, Math.min(end, start + FADE))]);
    return { correctCount, isInTime: false, mistakes: [hasTones ? 'PITCH_WRONG' : 'NOTE_MISSED'] };
  }
  const isRestMissed = hasRestAfter && isPlayingDuringRest(chord, analyzer);
  const mistakes: Mistake[] = correctCount < pitches.length ? ['PITCH_WRONG'] : [];
  if (!isInTime(delay)) mistakes.push(delay > 0 ? 'ONSET_LATE' : 'ONSET_EARLY');
  if (hasRestAfter && !isRestMissed) mistakes.push(...findOffsetMistakes(chord, start + delay, analyzer));
  return { correctCount, isInTime: isInTime(delay), mistakes, isRestMissed };
}

const getMiddleSpan = (from: number, to: number): Span => {
  const halfLength = Math.min(ANALYSIS_LENGTH.max, to - from) / 2;
  return [(from + to) / 2 - halfLength, (from + to) / 2 + halfLength];
};
const isInTime = (delay: number) => delay >= -TIMING_TOLERANCE.early && delay <= TIMING_TOLERANCE.late;
const getPitches = (notes: ExpectedNote[]) => [...new Set(notes.map(({ pitch }) => pitch))];
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);
const countPitches = (chords: Chord[]) => sum(chords.map(({ pitches }) => pitches.length));
const getPercentage = (count: number, total: number) => (total ? Math.round((100 * count) / total) : 0);

/** Returns whether the player tends to release notes late, as on an organ. Ignores notes that are soon repeated. */
function hasLateReleases(notes: ExpectedNote[], analyzer: RecordingAnalyzer): boolean {
  const isolatedNotes = notes.filter(
    ({ pitch, sec, end }) =>
      !notes.some(
        (other) => other.pitch === pitch && other.sec !== sec && other.sec > sec - 1 && other.sec < end + FADE,
      ),
  );
  const heldNotes = isolatedNotes.filter(({ pitch, sec, end }) => analyzer.isHeld(pitch, [sec + 0.1, end + FADE]));
  return heldNotes.length > LATE_RELEASE_SHARE * isolatedNotes.length;
}

function groupIntoChords(notes: ExpectedNote[], analyzer: RecordingAnalyzer): Chord[] {
  const groups: ExpectedNote[][] = [];
  for (const note of notes.filter(({ isOrnament }) => !isOrnament)) {
    const lastGroup = groups.at(-1);
    if (lastGroup && note.sec - lastGroup[0]!.sec < CHORD_TOLERANCE) lastGroup.push(note);
    else groups.push([note]);
  }
  const releasesLate = hasLateReleases(notes, analyzer);
  let silentFrom = 0;
  return groups.map((group, i) => {
    const [start, end] = [group[0]!.sec, Math.max(...group.map((note) => note.end))];
    const pitches = getPitches(group);
    const nextStart = groups[i + 1]?.[0]!.sec;
    const nearbyNotes = notes.filter((note) => note.sec < start + SEARCH_RANGE.late * 2 && note.end > start - FADE);
    const midpoints = nearbyNotes
      .filter((note) => pitches.includes(note.pitch) && !group.includes(note))
      .map(({ sec }) => (sec + start) / 2);
    const lingeringNotes = notes.filter(
      (note) =>
        releasesLate &&
        note.end <= start - FADE &&
        note.end > start - MAX_RELEASE_DELAY &&
        analyzer.isHeld(note.pitch, [note.sec + 0.1, start]),
    );
    silentFrom = Math.max(silentFrom, end);
    return {
      start,
      end,
      pitches,
      possiblePitches: getPitches([
        ...lingeringNotes,
        ...nearbyNotes.filter(({ sec }) => sec < start + ANALYSIS_LENGTH.min * 2),
      ]),
      searchSpan: [
        Math.max(start - SEARCH_RANGE.early, ...midpoints.filter((time) => time < start)),
        Math.min(start + SEARCH_RANGE.late, ...midpoints.filter((time) => time > start)),
      ],
      neighborPitches: nearbyNotes
        .filter(({ sec, pitch }) => Math.abs(sec - start) < SEARCH_RANGE.late && !pitches.includes(pitch))
        .map(({ pitch }) => pitch),
      nextStart: nextStart ?? end + MIN_REST,
      hasRestAfter: nextStart !== undefined && nextStart - silentFrom >= MIN_REST && silentFrom === end,
    };
  });
}

/** Returns the mistake if a chord before a rest ends early or late. Dying away doesn't count as ending early. */
function findOffsetMistakes({ end }: Chord, start: number, analyzer: RecordingAnalyzer): Mistake[] {
  if (end - start < 2 * SHORT_NOTE) return [];
  const initialLoudness = analyzer.getLoudness(start + 0.05, start + SHORT_NOTE);
  if (analyzer.getLoudness(end + FADE, end + FADE + 0.1) > initialLoudness / 2) return ['OFFSET_LATE'];
  for (let time = start + SHORT_NOTE; time < end - SHORT_NOTE; time += 0.05) {
    const isSilent = analyzer.getLoudness(time, time + 0.05) < analyzer.silenceThreshold;
    if (isSilent) return analyzer.getLoudness(time - 0.2, time - 0.15) > initialLoudness / 2 ? ['OFFSET_EARLY'] : [];
  }
  return [];
}

/** Returns whether the user plays something during the rest after a chord. */
function isPlayingDuringRest({ end, nextStart }: Chord, analyzer: RecordingAnalyzer): boolean {
  for (let time = end + 0.1; time <= nextStart - 0.3; time += 0.02) {
    const loudness = analyzer.getLoudness(time + 0.03, time + 0.1);
    const isGettingLouder =
      loudness > analyzer.silenceThreshold && loudness > 2 * analyzer.getLoudness(time - 0.1, time - 0.03);
    if (isGettingLouder && !analyzer.isUnderClick(time + 0.03, time + 0.1)) return true;
  }
  return false;
}
