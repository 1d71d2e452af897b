import type { ScorePart } from './scoreInfo';

/** The channel whose keys are drums. */
export const DRUMS = 9;

/** A channel for every part; drums share theirs. */
export function channelsOf(parts: readonly Pick<ScorePart, 'drum'>[]): number[] {
  let next = 0;
  return parts.map((part) => {
    if (part.drum) return DRUMS;
    if (next === DRUMS) next++;
    return next++;
  });
}
