/** Finds the tones in a recording and the notes that they belong to. Pitches are MIDI keys with fractions. */

import { computeSpectrum } from './spectrum';

/** A clear peak in the spectrum: the fundamental or an overtone of a note, but not noise. */
export interface Tone {
  pitch: number;
  strength: number;
}

/** Intervals from a fundamental to its overtones, in semitones. The first one is 0, for the fundamental itself. */
export const OVERTONE_INTERVALS = [1, 2, 3, 4, 5, 6, 7, 8].map((multiple) => 12 * Math.log2(multiple));

/** Range in which tones are detected, in Hz. */
const FREQUENCY_RANGE = { lowest: 50, highest: 5000 };
/** A peak must be `min` times as high as the spectrum around it. If none is `clear` times as high, all is noise. */
const PROMINENCE = { min: 5, clear: 14 };
/** How much of the spectrum a peak is compared with on each side, in widths of the peak. */
const NOISE_WINDOW = 10;
/** Tones with less than this share of the strongest tone's strength don't count as played. */
const MIN_STRENGTH = 0.04;
/** How far a tone may be out of tune, in semitones. */
const TUNING_TOLERANCE = 0.45;
const MIDDLE_C = 60;

const hertzToPitch = (hertz: number) => 69 + 12 * Math.log2(hertz / 440);
export const pitchToHertz = (pitch: number) => 440 * 2 ** ((pitch - 69) / 12);

export function detectTones(samples: Float32Array, sampleRate: number, offset: number, size: number): Tone[] {
  const fftSize = 2 ** Math.ceil(Math.log2(size * 1.5));
  const spectrum = computeSpectrum(samples, offset, size, fftSize);
  const hertzPerBin = sampleRate / fftSize;
  const getNoiseLevel = createNoiseEstimator(spectrum, Math.round((NOISE_WINDOW * 4 * fftSize) / size));
  const peaks: number[] = [];
  let maxStrength = 0;
  for (let i = Math.ceil(FREQUENCY_RANGE.lowest / hertzPerBin); i < FREQUENCY_RANGE.highest / hertzPerBin; i++) {
    if (!(spectrum[i]! > spectrum[i - 1]! && spectrum[i]! >= spectrum[i + 1]!)) continue;
    peaks.push(i);
    maxStrength = Math.max(maxStrength, spectrum[i]!);
  }
  const prominences = peaks
    .filter((i) => spectrum[i]! > maxStrength * MIN_STRENGTH * 0.25)
    .map((i) => [i, spectrum[i]! / getNoiseLevel(i)] as const);
  if (!prominences.some(([, prominence]) => prominence > PROMINENCE.clear)) return [];
  return prominences.flatMap(([i, prominence]) => {
    if (prominence < PROMINENCE.min) return [];
    // Find the exact peak with a parabola through three bins.
    const [left, middle, right] = [-1, 0, 1].map((step) => Math.log(spectrum[i + step]! + Number.MIN_VALUE)) as [
      number,
      number,
      number,
    ];
    const shift = (left - right) / (2 * (left - 2 * middle + right));
    return { pitch: hertzToPitch((i + shift) * hertzPerBin), strength: spectrum[i]! };
  });
}

/**
 * Returns a function that estimates the noise level around a bin. It measures both sides of the bin and returns the
 * higher level, since noise can end abruptly.
 */
function createNoiseEstimator(spectrum: Float32Array, windowSize: number): (bin: number) => number {
  const levels: number[] = [];
  const getLevel = (halfWindowIndex: number) => {
    const getSortedValues = () =>
      spectrum.slice(Math.max(0, (halfWindowIndex * windowSize) / 2), ((halfWindowIndex + 2) * windowSize) / 2).sort();
    return (levels[halfWindowIndex + 2] ??= getQuantile(getSortedValues(), 0.3));
  };
  return (bin) => {
    const halfWindowIndex = Math.round((2 * bin) / windowSize);
    return Math.max(getLevel(halfWindowIndex - 2), getLevel(halfWindowIndex));
  };
}

const getQuantile = (sortedValues: Float32Array, share: number) =>
  sortedValues[Math.floor(sortedValues.length * share)] ?? 0;

/** Returns how far an instrument is out of tune, in semitones. Positive values are sharp. */
export function detectTuning(tones: Tone[]): number {
  const sumWeightedBy = (wave: (angle: number) => number) =>
    tones.reduce((total, { pitch, strength }) => total + strength * wave(2 * Math.PI * pitch), 0);
  const tuning = Math.atan2(sumWeightedBy(Math.sin), sumWeightedBy(Math.cos)) / (2 * Math.PI);
  // If the tuning is about halfway between two keys, assume that it's flat: strings and voices tend to sink.
  return tuning > 0.35 ? tuning - 1 : tuning;
}

/**
 * Returns whether the tones include a note of this pitch, and not only notes with the same overtones. A note an octave
 * lower, for example, has all overtones of this pitch. `possiblePitches` are those that may sound. `hertzTolerance` is
 * the possible error of a tone in Hz.
 */
export function hasNote(tones: Tone[], pitch: number, possiblePitches: number[], hertzTolerance: number): boolean {
  const createPitchTest = (target: number) => {
    const tolerance = Math.max(TUNING_TOLERANCE, hertzToPitch(pitchToHertz(target) + hertzTolerance) - target);
    return (tone: Tone) => Math.abs(tone.pitch - target) < tolerance;
  };
  const createAnyPitchTest = (targets: number[]) => {
    const tests = targets.map(createPitchTest);
    return (tone: Tone) => tests.some((matches) => matches(tone));
  };
  const overtoneStrengths = OVERTONE_INTERVALS.map((step) =>
    getMaxStrength(tones.filter(createPitchTest(pitch + step))),
  );
  const hasOvertone = (multiple: number) => overtoneStrengths[multiple - 1]! > getMaxStrength(tones) * MIN_STRENGTH;
  // Phone microphones lose low fundamentals. Two overtones in a row are enough to identify the pitch.
  const hasEnoughOvertones =
    hasOvertone(1) ||
    (pitch < MIDDLE_C && [2, 3, 4].some((multiple) => hasOvertone(multiple) && hasOvertone(multiple + 1)));
  if (!hasEnoughOvertones) return false;

  const isExpected = createAnyPitchTest(possiblePitches.flatMap((key) => OVERTONE_INTERVALS.map((step) => key + step)));
  const unexpectedTones = tones.filter((tone) => !isExpected(tone));
  const pitchStrength = Math.max(...overtoneStrengths.slice(0, 5));
  const possibleFundamentals = unexpectedTones.filter(
    createAnyPitchTest(OVERTONE_INTERVALS.slice(1, 5).map((step) => pitch - step)),
  );
  const isOvertone = getMaxStrength(possibleFundamentals) > overtoneStrengths[0]! * 0.4;
  // What sounds like this pitch may be the vibrato of a louder neighboring note.
  const isVibrato =
    getMaxStrength(unexpectedTones.filter((tone) => Math.abs(tone.pitch - pitch) < 1.5)) > pitchStrength * 1.5;
  // In a melody, a pitch much weaker than a wrong note is left over from before. In a chord, it may be an inner voice.
  const isLeftOver = possiblePitches.length < 4 && getMaxStrength(unexpectedTones) > pitchStrength * 3;
  return !isOvertone && !isVibrato && !isLeftOver;
}

const getMaxStrength = (tones: Tone[]) => Math.max(0, ...tones.map(({ strength }) => strength));
