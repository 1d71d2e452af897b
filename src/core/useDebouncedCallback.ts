import { useEffect, useLayoutEffect, useMemo, useRef } from 'react';

/** Time in ms without typing after which a search starts. */
export const typingDelays = { suggestions: 300, library: 500, courses: 1000 } as const;

/** Runs the latest `action` once `delay` ms have passed without another call. Unmounting cancels a pending call. */
export function useDebouncedCallback<Args extends unknown[]>(action: (...args: Args) => void, delay: number) {
  const latestAction = useRef(action);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useLayoutEffect(() => void (latestAction.current = action));

  const debouncedAction = useMemo(() => {
    const cancel = () => clearTimeout(timer.current);
    function call(...args: Args) {
      cancel();
      timer.current = setTimeout(() => latestAction.current(...args), delay);
    }
    return { call, cancel };
  }, [delay]);

  useEffect(() => debouncedAction.cancel, [debouncedAction]);
  return debouncedAction;
}
