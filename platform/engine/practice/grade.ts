/**
 * Compares a recording with the notes of the score. Instead of detecting which notes were played, it checks whether
 * each expected pitch sounds and when it starts. That way, chords work too.
 */

import { type Segment, toClockTime, toScoreTime } from '../sound/timeline';
import { downsample } from './downsample';
import { ANALYSIS_LENGTH, type ExpectedChord, type ExpectedNote, FADE, getExpectedChords } from './expectedChords';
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
/** Share of correct pitches that the user can't reach by holding a single note. */
const MAX_SINGLE_NOTE_SHARE = 0.7;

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
    const expectedChords = getExpectedChords(expectedNotes, analyzer);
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
  chords: ExpectedChord[];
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

/** Listens for each chord. If the user only held a single note throughout, none of the pitches count. */
function detectChords(chords: ExpectedChord[], analyzer: RecordingAnalyzer): Detection[] {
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
function detectChord(chord: ExpectedChord, previousDelay: number, analyzer: RecordingAnalyzer): Detection {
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

function judgeChord(chord: ExpectedChord, { correctCount, delay }: Detection, analyzer: RecordingAnalyzer): Verdict {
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

const isInTime = (delay: number) => delay >= -TIMING_TOLERANCE.early && delay <= TIMING_TOLERANCE.late;
const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);
const countPitches = (chords: ExpectedChord[]) => sum(chords.map(({ pitches }) => pitches.length));
const getPercentage = (count: number, total: number) => (total ? Math.round((100 * count) / total) : 0);

/** Returns the mistake if a chord before a rest ends early or late. Dying away doesn't count as ending early. */
function findOffsetMistakes({ end }: ExpectedChord, start: number, analyzer: RecordingAnalyzer): Mistake[] {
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
function isPlayingDuringRest({ end, nextStart }: ExpectedChord, analyzer: RecordingAnalyzer): boolean {
  for (let time = end + 0.1; time <= nextStart - 0.3; time += 0.02) {
    const loudness = analyzer.getLoudness(time + 0.03, time + 0.1);
    const isGettingLouder =
      loudness > analyzer.silenceThreshold && loudness > 2 * analyzer.getLoudness(time - 0.1, time - 0.03);
    if (isGettingLouder && !analyzer.isUnderClick(time + 0.03, time + 0.1)) return true;
  }
  return false;
}
