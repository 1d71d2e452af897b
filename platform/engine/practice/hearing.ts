/**
 * What there is to hear in a recording: how loud it is, when a pitch begins, and whether it sounds. Everything is
 * measured against the recording itself, so it doesn't matter how far away the phone lies. Times in seconds.
 */

import { spectrumOf } from './spectrum';
import { hertzOf, hasNote, PARTIAL_INTERVALS, detectTones, tuningOf } from './tones';

export type Span = readonly [from: number, to: number];

export interface Beginning {
  time: number;
  /** The share of the pitches' sound that is new there, 0 to 1. */
  growth: number;
}

/** One look at how strong each key is, and the time to the next. */
const LOOK = 0.064;
const STEP = 0.01;
const KEYS = { lowest: 28, count: 84 };
/** In looks: a beginning is what is stronger for a while after it than it was before. A click is over by then. */
const GROWTH = { before: 3, from: 2, to: 8 };
/** Seconds that a click covers everything else, and that it needs to die away. */
const CLICK = { near: 0.04, loud: 0.05, fade: 0.25 };
/** Of its strength: what sinks lower is dying away. */
const HELD = 0.9;
/** Of the loudest key. */
const CLEAR = 0.37;
/** Loudness of nothing but the last bit of a recording. */
const FAINTEST = 2e-5;

export class Hearing {
  /** Below this loudness nothing is played. */
  readonly silence: number;
  private readonly tuning: number;
  /** One look after the other: how strong it is around each key. */
  private readonly looks: Float32Array;

  /** `clicks`: when the metronome could be heard. */
  constructor(
    private readonly samples: Float32Array,
    private readonly sampleRate: number,
    private readonly clicks: number[],
  ) {
    const duration = samples.length / sampleRate;
    const times = (step: number) => Array.from({ length: Math.floor(duration / step) }, (_, i) => i * step);
    // The metronome alone is no music, however loud it comes out of the loudspeaker.
    const between = times(0.05).filter((time) => !this.isUnderClick(time, time + 0.05));
    const loudest = between.reduce((most, time) => Math.max(most, this.loudness(time, time + 0.05)), 0);
    this.silence = Math.max(FAINTEST, loudest * 0.04);
    this.tuning = tuningOf(times(Math.max(0.2, duration / 100)).flatMap((time) => this.tones([time, time + 0.2])));
    this.looks = this.looksAt(times(STEP));
  }

  loudness(from: number, to: number): number {
    const part = this.samples.subarray(this.sampleAt(from), this.sampleAt(to));
    let sum = 0;
    for (let i = 0; i < part.length; i++) sum += part[i]! ** 2;
    return part.length ? Math.sqrt(sum / part.length) : 0;
  }

  /** The faster the beat, the less of it is given up to its click. */
  isUnderClick(from: number, to: number): boolean {
    const last = this.clicks.findLastIndex((click) => click < to);
    const click = this.clicks[last];
    return (
      click !== undefined && from < click + Math.min(CLICK.fade, ((this.clicks[last + 1] ?? Infinity) - click) / 2)
    );
  }

  /**
   * Where the pitches and their overtones grow most, within a span: finds voices and bows as well as hammers. What they
   * share with `neighbours`, which begin in it too, tells nothing.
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

  /** Whether what sounds like flat notes may as well be sharp ones of the keys below. */
  get isBetweenKeys(): boolean {
    return this.tuning < -0.45;
  }

  /** Whether anything is being played. */
  hasTones(span: Span): boolean {
    return this.loudness(...span) > this.silence && this.tones(span).length > 0;
  }

  /** Those of the pitches that sound in a span. `expected` are all that may. */
  sounding(pitches: number[], [begin, to]: Span, expected: number[]): number[] {
    const click = this.clicks.find((time) => Math.abs(time - begin) < CLICK.near);
    const from = click === undefined ? begin : Math.max(begin, Math.min(click + CLICK.loud, begin + (to - begin) / 5));
    if (this.loudness(from, to) < FAINTEST) return [];
    const tones = this.tones([from, to]).map(({ pitch, strength }) => ({ pitch: pitch - this.tuning, strength }));
    return pitches.filter((pitch) => hasNote(tones, pitch, expected, 0.4 / (to - from)));
  }

  /** Whether a pitch sounds clearly through a span, and hardly weaker at its end than at its beginning. */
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

  /** Lengths are rounded, as a window is kept for each. */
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
    const binOf = (key: number) => Math.round((hertzOf(KEYS.lowest + key + this.tuning) * length) / rate);
    const bands = Array.from({ length: KEYS.count }, (_, key) => ({ low: binOf(key - 0.4), high: binOf(key + 0.4) }));
    const looks = new Float32Array(times.length * KEYS.count);
    let filled = 0;
    for (const time of times) {
      const spectrum = spectrumOf(samples, Math.round(time * rate - size / 2), size, length);
      // The root lets weak overtones have a say: they are often all that tells a note from its neighbour.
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
  pitches.flatMap((pitch) => PARTIAL_INTERVALS.slice(0, 6).map((step) => Math.round(pitch + step) - KEYS.lowest));
