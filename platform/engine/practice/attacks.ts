/** Finds sharp sounds in a recording, such as clicks, by looking for sudden growth in the spectrum. */

import { computeSpectrum } from './spectrum';

/** Number of samples that are analyzed at once. */
const LOOK = 1024;
/** Number of samples from the start of one analysis to the next. */
const STEP = 441;

/**
 * Conditions for measuring the delay of the clicks, in seconds: more than half of the clicks must be heard within
 * `longest`, with delays that differ from the median by less than `spread`. After `longest`, a sound belongs to the
 * next click.
 */
const DELAY = { longest: 0.38, spread: 0.03 };

/** Returns the start times of sharp sounds, in seconds. */
export function detectOnsets(samples: Float32Array, sampleRate: number): number[] {
  const growth: number[] = [];
  let last: Float32Array | undefined;
  for (let at = 0; at + LOOK < samples.length; at += STEP) {
    // The logarithm gives faint clicks more weight.
    const next = computeSpectrum(samples, at, LOOK).map((strength) => Math.log1p(30 * strength));
    if (last) growth.push(growthOf(last, next));
    last = next;
  }
  return growth.flatMap((value, i) => {
    if (i < 3 || value !== Math.max(...growth.slice(i - 3, i + 4))) return [];
    const around = growth.slice(Math.max(0, i - 25), i + 25);
    if (value <= (around.reduce((sum, next) => sum + next, 0) / around.length) * 1.5 + 0.01) return [];
    return (i * STEP + LOOK / 2) / sampleRate;
  });
}

function growthOf(last: Float32Array, next: Float32Array): number {
  let sum = 0;
  for (let i = 2; i < next.length; i++) sum += Math.max(0, next[i]! - last[i]!);
  return sum / next.length / 2;
}

/**
 * Returns the delay in seconds with which the microphone hears the clicks. Undefined if the delays vary or few clicks
 * are heard, for example with headphones.
 */
export function measureClickDelay(clicks: number[], heard: number[]): number | undefined {
  const delays = clicks.flatMap((click) => {
    const answer = heard.find((time) => time > click && time < click + DELAY.longest);
    return answer === undefined ? [] : [answer - click];
  });
  const median = delays.sort((a, b) => a - b)[delays.length >> 1] ?? 0;
  const isSteady = delays.filter((delay) => Math.abs(delay - median) < DELAY.spread).length > clicks.length / 2;
  return isSteady ? median : undefined;
}
