/** Finds sharp sounds in a recording, such as clicks, by looking for sudden growth in the spectrum. */

import { computeSpectrum } from './spectrum';

/** Number of samples that are analyzed at once. */
const WINDOW_SIZE = 1024;
/** Number of samples from the start of one analysis to the next. */
const HOP_SIZE = 441;

/**
 * Conditions for measuring the delay of the clicks, in seconds: more than half of the clicks must be heard within
 * `max`, with delays that differ from the median by less than `spread`. After `max`, a sound belongs to the
 * next click.
 */
const DELAY = { max: 0.38, spread: 0.03 };

/** Returns the start times of sharp sounds, in seconds. */
export function detectOnsets(samples: Float32Array, sampleRate: number): number[] {
  const growthByWindow: number[] = [];
  let previousSpectrum: Float32Array | undefined;
  for (let offset = 0; offset + WINDOW_SIZE < samples.length; offset += HOP_SIZE) {
    // The logarithm gives faint clicks more weight.
    const spectrum = computeSpectrum(samples, offset, WINDOW_SIZE).map((strength) => Math.log1p(30 * strength));
    if (previousSpectrum) growthByWindow.push(measureGrowth(previousSpectrum, spectrum));
    previousSpectrum = spectrum;
  }
  return growthByWindow.flatMap((value, i) => {
    if (i < 3 || value !== Math.max(...growthByWindow.slice(i - 3, i + 4))) return [];
    const nearbyValues = growthByWindow.slice(Math.max(0, i - 25), i + 25);
    if (value <= (nearbyValues.reduce((sum, next) => sum + next, 0) / nearbyValues.length) * 1.5 + 0.01) return [];
    return (i * HOP_SIZE + WINDOW_SIZE / 2) / sampleRate;
  });
}

function measureGrowth(previous: Float32Array, current: Float32Array): number {
  let sum = 0;
  for (let i = 2; i < current.length; i++) sum += Math.max(0, current[i]! - previous[i]!);
  return sum / current.length / 2;
}

/**
 * Returns the delay in seconds with which the microphone hears the clicks. Undefined if the delays vary or few clicks
 * are heard, for example with headphones.
 */
export function measureClickDelay(clickTimes: number[], onsets: number[]): number | undefined {
  const delays = clickTimes.flatMap((click) => {
    const onset = onsets.find((time) => time > click && time < click + DELAY.max);
    return onset === undefined ? [] : [onset - click];
  });
  const median = delays.sort((a, b) => a - b)[delays.length >> 1] ?? 0;
  const isSteady = delays.filter((delay) => Math.abs(delay - median) < DELAY.spread).length > clickTimes.length / 2;
  return isSteady ? median : undefined;
}
