import { whenScrollingStops } from '@platform';
import { useTimeout } from '@/core';
import { useValues } from '@/store';
import { getIsFirstContentLoading } from './firstContent';

/** Time for the first screen to draw what it has got. */
const drawingTime = 600;
/** A first screen that gets no answer holds nothing back for longer. */
const patience = 3600;

let release: () => void;

/** Code that the first screen doesn't need waits for this, and for whoever scrolls at once: it would make them stutter. */
export const afterFirstScreen = new Promise<void>((resolve) => (release = resolve));

const releaseSoon = () => whenScrollingStops(release);

export function FirstScreenWatcher() {
  const [isLoading] = useValues([getIsFirstContentLoading]);
  useTimeout(releaseSoon, drawingTime, !isLoading);
  useTimeout(releaseSoon, patience);
  return null;
}
