import { useTimeout } from '@/core';
import { getIsExploreLoading } from '@/modules/explore/exploreSelectors';
import { useValues } from '@/store';

/** Time for the first screen to draw what it has got. */
const drawingTime = 1000;
/** A first screen that gets no answer holds nothing back for longer. */
const patience = 4000;

let release: () => void;

/** Code that the first screen doesn't need waits for this. */
export const afterFirstScreen = new Promise<void>((resolve) => (release = resolve));

export function FirstScreenWatcher() {
  const [isLoading] = useValues([getIsExploreLoading]);
  useTimeout(release, drawingTime, !isLoading);
  useTimeout(release, patience);
  return null;
}
