/** When something sharp begins in a recording, such as a click: peaks in the growth of the spectrum. */

import { spectrumOf } from './spectrum';

/** Samples of one look, and from one look to the next. */
const LOOK = 1024;
const STEP = 441;

/** In seconds. */
export function attacksIn(samples: Float32Array, sampleRate: number): number[] {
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
