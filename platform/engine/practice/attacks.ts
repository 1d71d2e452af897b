/** When something sharp begins in a recording, such as a click: peaks in the growth of the spectrum. */

import { spectrumOf } from './spectrum';

/** Samples of one look, and from one look to the next. */
const LOOK = 1024;
const STEP = 441;

/** Seconds after which an answer belongs to the next click, and by which answers may differ. */
const DELAY = { longest: 0.38, spread: 0.03 };

/** In seconds. */
export function detectAttacks(samples: Float32Array, sampleRate: number): number[] {
  const growth: number[] = [];
  let last: Float32Array | undefined;
  for (let at = 0; at + LOOK < samples.length; at += STEP) {
    // Small changes count for more than their size: a faint click begins as well.
    const next = spectrumOf(samples, at, LOOK).map((strength) => Math.log1p(30 * strength));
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

/** How late clicks are heard. Through headphones they aren't: whatever else sounds then has no steady delay. */
export function delayBetween(clicks: number[], heard: number[]): number | undefined {
  const delays = clicks.flatMap((click) => {
    const answer = heard.find((time) => time > click && time < click + DELAY.longest);
    return answer === undefined ? [] : [answer - click];
  });
  const median = delays.sort((a, b) => a - b)[delays.length >> 1] ?? 0;
  const isSteady = delays.filter((delay) => Math.abs(delay - median) < DELAY.spread).length > clicks.length / 2;
  return isSteady ? median : undefined;
}
