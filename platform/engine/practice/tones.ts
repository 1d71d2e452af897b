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
const HEARD = { lowest: 50, highest: 5000 };
/** A peak must be `least` times as high as the spectrum around it. If none is `clear` times as high, all is noise. */
const PROMINENCE = { least: 5, clear: 14 };
/** How much of the spectrum a peak is compared with on each side, in widths of the peak. */
const AROUND = 10;
/** Tones with less than this share of the strongest tone's strength don't count as played. */
const FAINT = 0.04;
/** How far a tone may be out of tune, in semitones. */
const IN_TUNE = 0.45;
const MIDDLE_C = 60;

const pitchOf = (hertz: number) => 69 + 12 * Math.log2(hertz / 440);
export const pitchToHertz = (pitch: number) => 440 * 2 ** ((pitch - 69) / 12);

export function detectTones(samples: Float32Array, sampleRate: number, at: number, size: number): Tone[] {
  const length = 2 ** Math.ceil(Math.log2(size * 1.5));
  const spectrum = computeSpectrum(samples, at, size, length);
  const hertzPerBin = sampleRate / length;
  const floorAt = floorsOf(spectrum, Math.round((AROUND * 4 * length) / size));
  const peaks: number[] = [];
  let strongest = 0;
  for (let i = Math.ceil(HEARD.lowest / hertzPerBin); i < HEARD.highest / hertzPerBin; i++) {
    if (!(spectrum[i]! > spectrum[i - 1]! && spectrum[i]! >= spectrum[i + 1]!)) continue;
    peaks.push(i);
    strongest = Math.max(strongest, spectrum[i]!);
  }
  const prominences = peaks
    .filter((i) => spectrum[i]! > strongest * FAINT * 0.25)
    .map((i) => [i, spectrum[i]! / floorAt(i)] as const);
  if (!prominences.some(([, prominence]) => prominence > PROMINENCE.clear)) return [];
  return prominences.flatMap(([i, prominence]) => {
    if (prominence < PROMINENCE.least) return [];
    // Find the exact peak with a parabola through three bins.
    const [left, middle, right] = [-1, 0, 1].map((step) => Math.log(spectrum[i + step]! + Number.MIN_VALUE)) as [
      number,
      number,
      number,
    ];
    const shift = (left - right) / (2 * (left - 2 * middle + right));
    return { pitch: pitchOf((i + shift) * hertzPerBin), strength: spectrum[i]! };
  });
}

/**
 * Returns a function that estimates the noise level around a bin. It measures both sides of the bin and returns the
 * higher level, since noise can end abruptly.
 */
function floorsOf(spectrum: Float32Array, reach: number): (bin: number) => number {
  const floors: number[] = [];
  const floorFrom = (half: number) => {
    const stretch = () => spectrum.slice(Math.max(0, (half * reach) / 2), ((half + 2) * reach) / 2).sort();
    return (floors[half + 2] ??= quantile(stretch(), 0.3));
  };
  return (bin) => {
    const half = Math.round((2 * bin) / reach);
    return Math.max(floorFrom(half - 2), floorFrom(half));
  };
}

const quantile = (sorted: Float32Array, share: number) => sorted[Math.floor(sorted.length * share)] ?? 0;

/** Returns how far an instrument is out of tune, in semitones. Positive values are sharp. */
export function detectTuning(tones: Tone[]): number {
  const sum = (wave: (angle: number) => number) =>
    tones.reduce((all, { pitch, strength }) => all + strength * wave(2 * Math.PI * pitch), 0);
  const tuning = Math.atan2(sum(Math.sin), sum(Math.cos)) / (2 * Math.PI);
  // If the tuning is about halfway between two keys, assume that it's flat: strings and voices tend to sink.
  return tuning > 0.35 ? tuning - 1 : tuning;
}

/**
 * Returns whether the tones include a note of this pitch, and not only notes with the same overtones. A note an octave
 * lower, for example, has all overtones of this pitch. `expected` are the notes that may sound. `blur` is the possible
 * error of a tone in Hz.
 */
export function hasNote(tones: Tone[], pitch: number, expected: number[], blur: number): boolean {
  const at = (place: number) => {
    const reach = Math.max(IN_TUNE, pitchOf(pitchToHertz(place) + blur) - place);
    return (tone: Tone) => Math.abs(tone.pitch - place) < reach;
  };
  const atAny = (places: number[]) => {
    const tests = places.map(at);
    return (tone: Tone) => tests.some((isAt) => isAt(tone));
  };
  const own = OVERTONE_INTERVALS.map((step) => strongestOf(tones.filter(at(pitch + step))));
  const has = (multiple: number) => own[multiple - 1]! > strongestOf(tones) * FAINT;
  // Phone microphones lose low fundamentals. Two overtones in a row are enough to identify the pitch.
  const isThere = has(1) || (pitch < MIDDLE_C && [2, 3, 4].some((multiple) => has(multiple) && has(multiple + 1)));
  if (!isThere) return false;

  const isExpected = atAny(expected.flatMap((key) => OVERTONE_INTERVALS.map((step) => key + step)));
  const foreign = tones.filter((tone) => !isExpected(tone));
  const level = Math.max(...own.slice(0, 5));
  const below = foreign.filter(atAny(OVERTONE_INTERVALS.slice(1, 5).map((step) => pitch - step)));
  const isOvertone = strongestOf(below) > own[0]! * 0.4;
  // What sounds like this pitch may be the vibrato of a louder neighboring note.
  const isBrushed = strongestOf(foreign.filter((tone) => Math.abs(tone.pitch - pitch) < 1.5)) > level * 1.5;
  // In a melody, a pitch much weaker than a wrong note is left over from before. In a chord, it may be an inner voice.
  const isLeftOver = expected.length < 4 && strongestOf(foreign) > level * 3;
  return !isOvertone && !isBrushed && !isLeftOver;
}

const strongestOf = (tones: Tone[]) => Math.max(0, ...tones.map(({ strength }) => strength));
