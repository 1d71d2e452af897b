import { whenScrollingStops } from '@platform';
import { useTimeout } from '@/core';
import { useValues } from '@/store';
import { getIsFirstContentLoading } from './firstContent';

/** Time in ms that the first screen gets to render its content once this has loaded. */
const drawingTime = 600;
/** Maximum time in ms to wait for the content of the first screen. */
const patience = 3600;

let release: () => void;

/** Resolves when the first screen has rendered and isn't scrolling, or takes too long. Deferred code waits for it. */
export const firstScreenPromise = new Promise<void>((resolve) => (release = resolve));

const releaseSoon = () => whenScrollingStops(release);

export function FirstScreenWatcher() {
  const [isLoading] = useValues([getIsFirstContentLoading]);
  useTimeout(releaseSoon, drawingTime, !isLoading);
  useTimeout(releaseSoon, patience);
  return null;
}
