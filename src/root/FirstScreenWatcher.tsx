import { whenScrollingStops } from '@platform';
import { useTimeout } from '@/core';
import { useValues } from '@/store';
import { getIsFirstContentLoading } from './firstContent';

/** Time in ms for the first screen to render its content after that has loaded. */
const drawingTime = 600;
/** Maximum time in ms to wait for the content of the first screen. */
const patience = 3600;

let release: () => void;

/** Resolves when the first screen has rendered and isn't being scrolled. Deferred code loads then, to avoid stutter. */
export const firstScreenPromise = new Promise<void>((resolve) => (release = resolve));

const releaseSoon = () => whenScrollingStops(release);

export function FirstScreenWatcher() {
  const [isLoading] = useValues([getIsFirstContentLoading]);
  useTimeout(releaseSoon, drawingTime, !isLoading);
  useTimeout(releaseSoon, patience);
  return null;
}
