/**
 * Analyzes a recording: how loud it is, when a pitch starts and whether it sounds. Loudness is compared within the
 * recording, so the distance of the phone doesn't matter. Times are in seconds.
 */

import { computeSpectrum } from './spectrum';
import { pitchToHertz, hasNote, OVERTONE_INTERVALS, detectTones, detectTuning } from './tones';

export type Span = readonly [from: number, to: number];

export interface Beginning {
  time: number;
  /** Share of the pitches' sound that is new at this time, from 0 to 1. */
  growth: number;
}

/** Length of a look in seconds. A look measures how strongly each piano key sounds at one time. */
const LOOK = 0.064;
/** Time from one look to the next, in seconds. */
const STEP = 0.01;
const KEYS = { lowest: 28, count: 84 };
/**
 * Looks that are compared at a possible start of a pitch. The pitch must be stronger in all looks `from` to `to` steps
 * later than in the look `before` steps earlier. A click is too short for that.
 */
const GROWTH = { before: 3, from: 2, to: 8 };
/** In seconds: how near a click must be to a note to disturb it, how long it's loud, and when it has died away. */
const CLICK = { near: 0.04, loud: 0.05, fade: 0.25 };
/** A pitch is held as long as it keeps more than this share of its strength. Otherwise, it's dying away. */
const HELD = 0.9;
/** Minimum strength of a clear pitch, as a share of the loudest key's strength. */
const CLEAR = 0.37;
/** Loudness of a silent recording, in which only the last bit of the samples changes. */
const FAINTEST = 2e-5;

export class Hearing {
  /** Loudness below which nothing is being played. */
  readonly silence: number;
  private readonly tuning: number;
  /** The strength of each key in the first look, then in the second one, and so on. */
  private readonly looks: Float32Array;

  /** `clicks` are the times at which the metronome could be heard. */
  constructor(
    private readonly samples: Float32Array,
    private readonly sampleRate: number,
    private readonly clicks: number[],
  ) {
    const duration = samples.length / sampleRate;
    const times = (step: number) => Array.from({ length: Math.floor(duration / step) }, (_, i) => i * step);
    // Leave out the clicks, which can be louder than the music.
    const between = times(0.05).filter((time) => !this.isUnderClick(time, time + 0.05));
    const loudest = between.reduce((most, time) => Math.max(most, this.loudness(time, time + 0.05)), 0);
    this.silence = Math.max(FAINTEST, loudest * 0.04);
    this.tuning = detectTuning(times(Math.max(0.2, duration / 100)).flatMap((time) => this.tones([time, time + 0.2])));
    this.looks = this.looksAt(times(STEP));
  }

  loudness(from: number, to: number): number {
    const part = this.samples.subarray(this.sampleAt(from), this.sampleAt(to));
    let sum = 0;
    for (let i = 0; i < part.length; i++) sum += part[i]! ** 2;
    return part.length ? Math.sqrt(sum / part.length) : 0;
  }

  /** Returns whether a metronome click may sound during a span. It lasts at most half the time until the next click. */
  isUnderClick(from: number, to: number): boolean {
    const last = this.clicks.findLastIndex((click) => click < to);
    const click = this.clicks[last];
    return (
      click !== undefined && from < click + Math.min(CLICK.fade, ((this.clicks[last + 1] ?? Infinity) - click) / 2)
    );
  }

  /**
   * Finds the times in a span at which the pitches and their overtones get louder fastest, even if they start softly,
   * like a voice. Ignores overtones shared with `neighbours`, which start at about the same time, unless few others are
   * left.
   */
  beginnings(pitches: number[], [from, to]: Span, neighbours: number[]): Beginning[] {
    const shared = keysOf(neighbours);
    const own = keysOf(pitches).filter((key) => !shared.includes(key));
    const keys = new Set(own.length > 1 ? own : keysOf(pitches));
    const first = Math.round(from / STEP) - 1;
    const sums = Array.from({ length: Math.round(to / STEP) + 2 - first }, (_, i) => this.growthAt(first + i, keys));
    const level = Math.max(...sums.map(({ held }) => held));
    return sums.flatMap(({ grown }, i) => {
      const around = sums.slice(Math.max(0, i - 4), i + 5);
      const isPeak = i && i < sums.length - 1 && grown > 0 && around.every((other) => other.grown <= grown);
      return isPeak ? { time: (first + i) * STEP, growth: grown / level } : [];
    });
  }

  /** Whether the instrument is tuned about halfway between two piano keys. Its notes could belong to either one. */
  get isBetweenKeys(): boolean {
    return this.tuning < -0.45;
  }

  /** Returns whether anything is being played in a span. */
  hasTones(span: Span): boolean {
    return this.loudness(...span) > this.silence && this.tones(span).length > 0;
  }

  /** Returns the pitches that sound in a span. `expected` are all pitches that may sound in it. */
  sounding(pitches: number[], [begin, to]: Span, expected: number[]): number[] {
    const click = this.clicks.find((time) => Math.abs(time - begin) < CLICK.near);
    const from = click === undefined ? begin : Math.max(begin, Math.min(click + CLICK.loud, begin + (to - begin) / 5));
    if (this.loudness(from, to) < FAINTEST) return [];
    const tones = this.tones([from, to]).map(({ pitch, strength }) => ({ pitch: pitch - this.tuning, strength }));
    return pitches.filter((pitch) => hasNote(tones, pitch, expected, 0.4 / (to - from)));
  }

  /** Returns whether a pitch sounds clearly in a span without getting much weaker. */
  isHeld(pitch: number, [from, to]: Span): boolean {
    const looks = looksBetween(from, to);
    const half = looks.length >> 1;
    const own = (part: number[]) => part.reduce((all, look) => all + this.strength(look, pitch - KEYS.lowest), 0);
    const loudest = looks.reduce(
      (all, look) => all + highestIn(this.looks, { low: look * KEYS.count, high: (look + 1) * KEYS.count - 1 }),
      0,
    );
    return own(looks) > CLEAR * loudest && own(looks.slice(-half)) > HELD * own(looks.slice(0, half));
  }

  private sampleAt(time: number): number {
    return Math.max(0, Math.floor(time * this.sampleRate));
  }

  /** Detects the tones in a span. Rounds the span's length, because a window function is cached for each length. */
  private tones([from, to]: Span) {
    return detectTones(
      this.samples,
      this.sampleRate,
      this.sampleAt(from),
      this.sampleAt(Math.round((to - from) * 100) / 100),
    );
  }

  private looksAt(times: number[]): Float32Array {
    const { samples, sampleRate: rate } = this;
    const size = Math.floor(LOOK * rate);
    const length = 2 ** Math.ceil(Math.log2(size));
    const binOf = (key: number) => Math.round((pitchToHertz(KEYS.lowest + key + this.tuning) * length) / rate);
    const bands = Array.from({ length: KEYS.count }, (_, key) => ({ low: binOf(key - 0.4), high: binOf(key + 0.4) }));
    const looks = new Float32Array(times.length * KEYS.count);
    let filled = 0;
    for (const time of times) {
      const spectrum = computeSpectrum(samples, Math.round(time * rate - size / 2), size, length);
      // The square root gives more weight to weak overtones. Often, only they distinguish a note from its neighbor.
      for (const band of bands) looks[filled++] = Math.sqrt(highestIn(spectrum, band));
    }
    return looks;
  }

  private strength(look: number, key: number): number {
    return key >= 0 && key < KEYS.count ? (this.looks[look * KEYS.count + key] ?? 0) : 0;
  }

  private growthAt(look: number, keys: Set<number>) {
    let [grown, held] = [0, 0];
    for (const key of keys) {
      let least = Infinity;
      for (let i = look + GROWTH.from; i <= look + GROWTH.to; i++) least = Math.min(least, this.strength(i, key));
      grown += Math.max(0, least - this.strength(look - GROWTH.before, key));
      held += least;
    }
    return { grown, held };
  }
}

function highestIn(spectrum: Float32Array, { low, high }: { low: number; high: number }): number {
  let highest = 0;
  for (let bin = low; bin <= high && bin < spectrum.length; bin++)
    if (spectrum[bin]! > highest) highest = spectrum[bin]!;
  return highest;
}

const looksBetween = (from: number, to: number) =>
  Array.from({ length: Math.max(0, Math.round((to - from) / STEP)) }, (_, i) => Math.round(from / STEP) + i);

const keysOf = (pitches: number[]) =>
  pitches.flatMap((pitch) => OVERTONE_INTERVALS.slice(0, 6).map((step) => Math.round(pitch + step) - KEYS.lowest));
