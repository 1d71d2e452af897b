/** What there is to hear in a recording: how loud it is, when something begins, and whether a pitch sounds. Times in seconds. */

import { spectrumOf } from './spectrum';

/** Samples of one look for a beginning, and from one look to the next. */
const LOOK = 1024;
const STEP = 441;
/** Samples looked at for a pitch, and how finely they are divided. */
const LONGEST = 8192;
const FINE = 16384;
/** Seconds around a click: what belongs to it, where it covers everything else, and until it has died away. */
const CLICK = { near: 0.03, before: 0.05, after: 0.09, fade: 0.25 };
/** Loudness of a quiet room. */
const FAINTEST = 0.002;
/** Looks for the beginning of a soft note: every so many seconds, against so many looks later. */
const SOFT = { every: 0.02, later: 3 };

export class Hearing {
  /** Below this loudness nothing is played. */
  readonly silence: number;

  /** `clicks`: when the metronome could be heard. */
  constructor(
    private readonly samples: Float32Array,
    private readonly sampleRate: number,
    private readonly clicks: number[],
  ) {
    // The metronome alone is no music, however loud it comes out of the loudspeaker.
    let loudest = 0;
    for (let time = 0; time < samples.length / sampleRate; time += 0.1) {
      if (!clicks.some((click) => time > click - 0.1 && time < click + CLICK.fade))
        loudest = Math.max(loudest, this.loudness(time, time + 0.1));
    }
    this.silence = loudest < FAINTEST ? Infinity : Math.max(FAINTEST, loudest * 0.04);
  }

  loudness(from: number, to: number): number {
    const part = this.samples.subarray(this.sampleAt(from), this.sampleAt(to));
    let sum = 0;
    for (const value of part) sum += value * value;
    return part.length ? Math.sqrt(sum / part.length) : 0;
  }

  /** When something new begins: peaks in the growth of the spectrum. The clicks themselves don't count. */
  beginnings(): number[] {
    const growth: number[] = [];
    let last: Float32Array | undefined;
    for (let at = 0; at + LOOK < this.samples.length; at += STEP) {
      const next = this.colours(at);
      if (last) growth.push(growthOf(last, next));
      last = next;
    }
    return growth.flatMap((value, i) => {
      if (i < 3 || value !== Math.max(...growth.slice(i - 3, i + 4))) return [];
      const around = growth.slice(Math.max(0, i - 25), i + 25);
      if (value <= (around.reduce((sum, next) => sum + next, 0) / around.length) * 1.5 + 0.01) return [];
      const time = (i * STEP + LOOK / 2) / this.sampleRate;
      const click = this.clickAt(time);
      return click === undefined || this.isMoreThanClick(click) ? [time] : [];
    });
  }

  /** When a pitch grows most: finds voices and bows that begin without an attack. */
  softBeginning(pitch: number, [from, to]: readonly [number, number]): number | undefined {
    const strengths: number[] = [];
    for (let time = from; time < to; time += SOFT.every) {
      strengths.push(this.strength(spectrumOf(this.samples, this.sampleAt(time), LOOK * 2), pitch));
    }
    const rises = strengths.map((strength, i) => (strengths[i + SOFT.later] ?? strength) - strength);
    const steepest = Math.max(...rises);
    if (steepest < Math.max(...strengths) * 0.2) return undefined;
    return from + (rises.indexOf(steepest) + SOFT.later / 2) * SOFT.every + LOOK / this.sampleRate;
  }

  /** When a note that begins at `time` can be heard: a click hides its first moment. */
  clearAfter(time: number): number {
    const click = this.clickAt(time);
    return click === undefined ? time + 0.015 : click + CLICK.after;
  }

  /** Those of the pitches that sound: their overtones are stronger than those of their neighbours, unless these sound too. */
  sounding(pitches: number[], from: number, to: number, others: number[]): number[] {
    const size = Math.min(LONGEST, Math.floor((to - from) * this.sampleRate));
    const spectrum = spectrumOf(this.samples, this.sampleAt(from), size, FINE);
    return pitches.filter((pitch) => {
      const neighbours = [-2, -1, 1, 2].map((step) => pitch + step).filter((key) => !others.includes(key));
      const own = this.strength(spectrum, pitch);
      return neighbours.every((key) => own > this.strength(spectrum, key) * 1.02);
    });
  }

  private sampleAt(time: number): number {
    return Math.max(0, Math.floor(time * this.sampleRate));
  }

  private clickAt(time: number): number | undefined {
    return this.clicks.find((click) => Math.abs(click - time) < CLICK.near);
  }

  /** Small changes count for more than their size: a soft note begins as well. */
  private colours(at: number): Float32Array {
    return spectrumOf(this.samples, at, LOOK).map((strength) => Math.log1p(30 * strength));
  }

  private isMoreThanClick(click: number): boolean {
    const before = this.colours(this.sampleAt(click - CLICK.before) - LOOK);
    return growthOf(before, this.colours(this.sampleAt(click + CLICK.after))) > 0.02;
  }

  private strength(spectrum: Float32Array, pitch: number): number {
    const frequency = 440 * 2 ** ((pitch - 69) / 12);
    let sum = 0;
    for (let overtone = 1; overtone <= 5; overtone++) {
      const place = (frequency * overtone * spectrum.length * 2) / this.sampleRate;
      const width = Math.max(1, place * 0.012);
      const near = spectrum.subarray(Math.floor(place - width), Math.ceil(place + width) + 1);
      sum += Math.sqrt(Math.max(0, ...near) / overtone);
    }
    return sum;
  }
}

function growthOf(last: Float32Array, next: Float32Array): number {
  let sum = 0;
  for (let i = 2; i < next.length; i++) sum += Math.max(0, next[i]! - last[i]!);
  return sum / next.length / 2;
}
