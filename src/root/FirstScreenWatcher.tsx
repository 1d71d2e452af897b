import { whenScrollingStops } from '@platform';
import { useTimeout } from '@/core';
import { useValues } from '@/store';
import { getIsFirstContentLoading } from './firstContent';

/** Time in ms for the first screen to render its content after the content has loaded. */
const renderDelay = 600;
/** Maximum time in ms to wait for the content of the first screen. */
const loadTimeout = 3600;

let resolveFirstScreen: () => void;

/** Resolves once the first screen has rendered and nothing scrolls, or after a time limit. Other code waits for it. */
export const firstScreenPromise = new Promise<void>((resolve) => (resolveFirstScreen = resolve));

const resolveAfterScrolling = () => whenScrollingStops(resolveFirstScreen);

export function FirstScreenWatcher() {
  const [isLoading] = useValues([getIsFirstContentLoading]);
  useTimeout(resolveAfterScrolling, renderDelay, !isLoading);
  useTimeout(resolveAfterScrolling, loadTimeout);
  return null;
}
