/** The tones in a stretch of a recording, and which notes they belong to. Pitches are MIDI keys, with fractions. */

import { spectrumOf } from './spectrum';

/** A peak that stands well above the spectrum around it: a note's fundamental or overtone, never noise. */
export interface Tone {
  pitch: number;
  strength: number;
}

/** Semitones from a fundamental to itself and its overtones. */
export const PARTIAL_INTERVALS = [1, 2, 3, 4, 5, 6, 7, 8].map((multiple) => 12 * Math.log2(multiple));

/** Hz. */
const HEARD = { lowest: 50, highest: 5000 };
/** Times the spectrum beside it. Noise has peaks too, but never a clear one: without that, none counts. */
const PROMINENCE = { least: 5, clear: 14 };
/** Widths of a peak to either side that are the spectrum beside it. */
const AROUND = 10;
/** Of the strongest tone: what is weaker is not being played. */
const FAINT = 0.04;
/** Semitones that a tone may be off. */
const IN_TUNE = 0.45;
const MIDDLE_C = 60;

const pitchOf = (hertz: number) => 69 + 12 * Math.log2(hertz / 440);
export const hertzOf = (pitch: number) => 440 * 2 ** ((pitch - 69) / 12);

export function detectTones(samples: Float32Array, sampleRate: number, at: number, size: number): Tone[] {
  const length = 2 ** Math.ceil(Math.log2(size * 1.5));
  const spectrum = spectrumOf(samples, at, size, length);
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
    // The top of a parabola through three bins.
    const [left, middle, right] = [-1, 0, 1].map((step) => Math.log(spectrum[i + step]! + Number.MIN_VALUE)) as [
      number,
      number,
      number,
    ];
    const shift = (left - right) / (2 * (left - 2 * middle + right));
    return { pitch: pitchOf((i + shift) * hertzPerBin), strength: spectrum[i]! };
  });
}

/** How high the spectrum is between its peaks, on the higher side of a bin: noise may end at an edge. */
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

/** Semitones by which the tones lie above the keys, as a whole: an instrument may be out of tune. */
export function tuningOf(tones: Tone[]): number {
  const sum = (wave: (angle: number) => number) =>
    tones.reduce((all, { pitch, strength }) => all + strength * wave(2 * Math.PI * pitch), 0);
  const tuning = Math.atan2(sum(Math.sin), sum(Math.cos)) / (2 * Math.PI);
  // Half-way between two keys it is rather flat than sharp: strings and voices sink.
  return tuning > 0.35 ? tuning - 1 : tuning;
}

/**
 * Whether the tones hold a note of that pitch. Other notes share its overtones: one a fifth higher every third, one an
 * octave higher every second, and one an octave or a twelfth lower all of them. `expected` are the notes that may sound.
 * `blur` is the Hz by which a tone can be misplaced.
 */
export function hasNote(tones: Tone[], pitch: number, expected: number[], blur: number): boolean {
  const at = (place: number) => {
    const reach = Math.max(IN_TUNE, pitchOf(hertzOf(place) + blur) - place);
    return (tone: Tone) => Math.abs(tone.pitch - place) < reach;
  };
  const atAny = (places: number[]) => {
    const tests = places.map(at);
    return (tone: Tone) => tests.some((isAt) => isAt(tone));
  };
  const own = PARTIAL_INTERVALS.map((step) => strongestOf(tones.filter(at(pitch + step))));
  const has = (multiple: number) => own[multiple - 1]! > strongestOf(tones) * FAINT;
  // A phone's microphone loses low fundamentals: two overtones in a row tell the pitch as well.
  const isThere = has(1) || (pitch < MIDDLE_C && [2, 3, 4].some((multiple) => has(multiple) && has(multiple + 1)));
  if (!isThere) return false;

  const isExpected = atAny(expected.flatMap((key) => PARTIAL_INTERVALS.map((step) => key + step)));
  const foreign = tones.filter((tone) => !isExpected(tone));
  const level = Math.max(...own.slice(0, 5));
  const below = foreign.filter(atAny(PARTIAL_INTERVALS.slice(1, 5).map((step) => pitch - step)));
  const isOvertone = strongestOf(below) > own[0]! * 0.4;
  // A wavering note brushes its neighbours.
  const isBrushed = strongestOf(foreign.filter((tone) => Math.abs(tone.pitch - pitch) < 1.5)) > level * 1.5;
  // In a melody, what is far weaker than a wrong note is left over from before. In a chord it may be an inner voice.
  const isLeftOver = expected.length < 4 && strongestOf(foreign) > level * 3;
  return !isOvertone && !isBrushed && !isLeftOver;
}

const strongestOf = (tones: Tone[]) => Math.max(0, ...tones.map(({ strength }) => strength));
