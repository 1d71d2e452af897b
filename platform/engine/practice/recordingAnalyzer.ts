/**
 * Analyzes a recording: how loud it is, when a pitch starts and whether it sounds. Loudness is compared within the
 * recording, so the distance of the phone doesn't matter. Times are in seconds.
 */

import { computeSpectrum } from './spectrum';
import { pitchToHertz, hasNote, OVERTONE_INTERVALS, detectTones, detectTuning } from './tones';

export type Span = readonly [from: number, to: number];

export interface Onset {
  time: number;
  /** Share of the pitches' sound that is new at this time, from 0 to 1. */
  growth: number;
}

/** Length of a frame in seconds. A frame measures how strongly each piano key sounds at one time. */
const FRAME_LENGTH = 0.064;
/** Time from one frame to the next, in seconds. */
const FRAME_INTERVAL = 0.01;
const KEYS = { lowest: 28, count: 84 };
/**
 * Frames that are compared at a possible start of a pitch. The pitch must be stronger in all frames `from` to `to`
 * steps later than in the frame `before` steps earlier. A click is too short for that.
 */
const GROWTH = { before: 3, from: 2, to: 8 };
/** In seconds: how near a click must be to a note to disturb it, how long it's loud, and when it has died away. */
const CLICK = { near: 0.04, loud: 0.05, fade: 0.25 };
/** A pitch is held as long as it keeps more than this share of its strength. Otherwise, it's dying away. */
const MIN_HELD_SHARE = 0.9;
/** Minimum strength of a clear pitch, as a share of the loudest key's strength. */
const MIN_CLEAR_SHARE = 0.37;
/** Loudness of a silent recording, in which only the last bit of the samples changes. */
const MIN_LOUDNESS = 2e-5;

export class RecordingAnalyzer {
  /** Loudness below which nothing is being played. */
  readonly silenceThreshold: number;
  private readonly tuning: number;
  /** The strength of each key in the first frame, then in the second one, and so on. */
  private readonly frames: Float32Array;

  /** `clickTimes` are the times at which the metronome could be heard. */
  constructor(
    private readonly samples: Float32Array,
    private readonly sampleRate: number,
    private readonly clickTimes: number[],
  ) {
    const duration = samples.length / sampleRate;
    const getTimesEvery = (step: number) => Array.from({ length: Math.floor(duration / step) }, (_, i) => i * step);
    // Leave out the clicks, which can be louder than the music.
    const timesBetweenClicks = getTimesEvery(0.05).filter((time) => !this.isUnderClick(time, time + 0.05));
    const maxLoudness = timesBetweenClicks.reduce((max, time) => Math.max(max, this.getLoudness(time, time + 0.05)), 0);
    this.silenceThreshold = Math.max(MIN_LOUDNESS, maxLoudness * 0.04);
    this.tuning = detectTuning(
      getTimesEvery(Math.max(0.2, duration / 100)).flatMap((time) => this.getTones([time, time + 0.2])),
    );
    this.frames = this.computeFrames(getTimesEvery(FRAME_INTERVAL));
  }

  getLoudness(from: number, to: number): number {
    const samples = this.samples.subarray(this.getSampleIndex(from), this.getSampleIndex(to));
    let sum = 0;
    for (let i = 0; i < samples.length; i++) sum += samples[i]! ** 2;
    return samples.length ? Math.sqrt(sum / samples.length) : 0;
  }

  /** Returns whether a metronome click may sound during a span. It lasts at most half the time until the next click. */
  isUnderClick(from: number, to: number): boolean {
    const index = this.clickTimes.findLastIndex((click) => click < to);
    const click = this.clickTimes[index];
    return (
      click !== undefined && from < click + Math.min(CLICK.fade, ((this.clickTimes[index + 1] ?? Infinity) - click) / 2)
    );
  }

  /**
   * Finds the times in a span at which the pitches and their overtones get louder fastest, even if they start softly,
   * like a voice. Ignores overtones shared with `neighborPitches`, which start at about the same time, unless few
   * others are left.
   */
  findOnsets(pitches: number[], [from, to]: Span, neighborPitches: number[]): Onset[] {
    const neighborKeys = getOvertoneKeys(neighborPitches);
    const ownKeys = getOvertoneKeys(pitches).filter((key) => !neighborKeys.includes(key));
    const keys = new Set(ownKeys.length > 1 ? ownKeys : getOvertoneKeys(pitches));
    const firstFrameIndex = Math.round(from / FRAME_INTERVAL) - 1;
    const growthByFrame = Array.from({ length: Math.round(to / FRAME_INTERVAL) + 2 - firstFrameIndex }, (_, i) =>
      this.getGrowth(firstFrameIndex + i, keys),
    );
    const maxStrength = Math.max(...growthByFrame.map(({ strength }) => strength));
    return growthByFrame.flatMap(({ increase }, i) => {
      const nearbyGrowth = growthByFrame.slice(Math.max(0, i - 4), i + 5);
      const isPeak =
        i && i < growthByFrame.length - 1 && increase > 0 && nearbyGrowth.every((other) => other.increase <= increase);
      return isPeak ? { time: (firstFrameIndex + i) * FRAME_INTERVAL, growth: increase / maxStrength } : [];
    });
  }

  /** Whether the instrument is tuned about halfway between two piano keys. Its notes could belong to either one. */
  get isBetweenKeys(): boolean {
    return this.tuning < -0.45;
  }

  /** Returns whether anything is being played in a span. */
  hasTones(span: Span): boolean {
    return this.getLoudness(...span) > this.silenceThreshold && this.getTones(span).length > 0;
  }

  /** Returns the pitches that sound in a span. `possiblePitches` are all that may sound in it. */
  getSoundingPitches(pitches: number[], [start, to]: Span, possiblePitches: number[]): number[] {
    const click = this.clickTimes.find((time) => Math.abs(time - start) < CLICK.near);
    const analysisStart =
      click === undefined ? start : Math.max(start, Math.min(click + CLICK.loud, start + (to - start) / 5));
    if (this.getLoudness(analysisStart, to) < MIN_LOUDNESS) return [];
    const tones = this.getTones([analysisStart, to]).map(({ pitch, strength }) => ({
      pitch: pitch - this.tuning,
      strength,
    }));
    return pitches.filter((pitch) => hasNote(tones, pitch, possiblePitches, 0.4 / (to - analysisStart)));
  }

  /** Returns whether a pitch sounds clearly in a span without getting much weaker. */
  isHeld(pitch: number, [from, to]: Span): boolean {
    const frameIndexes = getFrameIndexes(from, to);
    const halfCount = frameIndexes.length >> 1;
    const sumStrength = (indexes: number[]) =>
      indexes.reduce((total, frameIndex) => total + this.getStrength(frameIndex, pitch - KEYS.lowest), 0);
    const maxStrengthSum = frameIndexes.reduce(
      (total, frameIndex) =>
        total + getMaxStrength(this.frames, { low: frameIndex * KEYS.count, high: (frameIndex + 1) * KEYS.count - 1 }),
      0,
    );
    return (
      sumStrength(frameIndexes) > MIN_CLEAR_SHARE * maxStrengthSum &&
      sumStrength(frameIndexes.slice(-halfCount)) > MIN_HELD_SHARE * sumStrength(frameIndexes.slice(0, halfCount))
    );
  }

  private getSampleIndex(time: number): number {
    return Math.max(0, Math.floor(time * this.sampleRate));
  }

  /** Detects the tones in a span. Rounds the span's length, because a window function is cached for each length. */
  private getTones([from, to]: Span) {
    return detectTones(
      this.samples,
      this.sampleRate,
      this.getSampleIndex(from),
      this.getSampleIndex(Math.round((to - from) * 100) / 100),
    );
  }

  private computeFrames(times: number[]): Float32Array {
    const { samples, sampleRate: rate } = this;
    const frameSize = Math.floor(FRAME_LENGTH * rate);
    const fftSize = 2 ** Math.ceil(Math.log2(frameSize));
    const getBin = (key: number) => Math.round((pitchToHertz(KEYS.lowest + key + this.tuning) * fftSize) / rate);
    const binRanges = Array.from({ length: KEYS.count }, (_, key) => ({
      low: getBin(key - 0.4),
      high: getBin(key + 0.4),
    }));
    const frames = new Float32Array(times.length * KEYS.count);
    let index = 0;
    for (const time of times) {
      const spectrum = computeSpectrum(samples, Math.round(time * rate - frameSize / 2), frameSize, fftSize);
      // The square root gives more weight to weak overtones. Often, only they distinguish a note from its neighbor.
      for (const binRange of binRanges) frames[index++] = Math.sqrt(getMaxStrength(spectrum, binRange));
    }
    return frames;
  }

  private getStrength(frameIndex: number, key: number): number {
    return key >= 0 && key < KEYS.count ? (this.frames[frameIndex * KEYS.count + key] ?? 0) : 0;
  }

  private getGrowth(frameIndex: number, keys: Set<number>) {
    let [increase, strength] = [0, 0];
    for (const key of keys) {
      let minStrength = Infinity;
      for (let i = frameIndex + GROWTH.from; i <= frameIndex + GROWTH.to; i++)
        minStrength = Math.min(minStrength, this.getStrength(i, key));
      increase += Math.max(0, minStrength - this.getStrength(frameIndex - GROWTH.before, key));
      strength += minStrength;
    }
    return { increase, strength };
  }
}

function getMaxStrength(spectrum: Float32Array, { low, high }: { low: number; high: number }): number {
  let maxStrength = 0;
  for (let bin = low; bin <= high && bin < spectrum.length; bin++)
    if (spectrum[bin]! > maxStrength) maxStrength = spectrum[bin]!;
  return maxStrength;
}

const getFrameIndexes = (from: number, to: number) =>
  Array.from(
    { length: Math.max(0, Math.round((to - from) / FRAME_INTERVAL)) },
    (_, i) => Math.round(from / FRAME_INTERVAL) + i,
  );

const getOvertoneKeys = (pitches: number[]) =>
  pitches.flatMap((pitch) => OVERTONE_INTERVALS.slice(0, 6).map((step) => Math.round(pitch + step) - KEYS.lowest));
