import type { Hearing, Span } from './hearing';

/** Seconds. A voice wavers, and in so much time that evens out. */
const STRETCH = 1;
/** How alike all but a few stretches are, from 0 to 1. Music stays below 0.96. */
const SAME = 0.965;
const FEW = 0.1;

/** Whether one sound goes on through a span. Who holds a single note meets it wherever a tune comes back to it. */
export function isOneSound([from, to]: Span, hearing: Hearing): boolean {
  const count = Math.floor((to - from) / STRETCH);
  if (count < 2) return false;
  const stretches = Array.from({ length: count }, (_, i) =>
    hearing.soundIn([from + i * STRETCH, from + (i + 1) * STRETCH]),
  );
  const usual = stretches[0]!.map((_, key) => stretches.reduce((sum, sound) => sum + sound[key]!, 0) / count);
  const likeness = stretches.map((sound) => likenessOf(sound, usual)).sort((a, b) => a - b);
  return likeness[Math.floor(count * FEW)]! > SAME;
}

/** Louder is different too: who plays the note again and again does play. */
const likenessOf = (a: number[], b: number[]) => (2 * product(a, b)) / (product(a, a) + product(b, b));
const product = (a: number[], b: number[]) => a.reduce((sum, value, key) => sum + value * b[key]!, 0);
