import { useEffect, useLayoutEffect, useMemo, useRef } from 'react';

/** In ms: who pauses this long while typing waits for an answer. */
export const typingDelays = { suggestions: 300, library: 500, courses: 1000 } as const;

/** Calls the newest `action` when so many ms have passed without another call. What waits goes with the component. */
export function useDebouncedCallback<Args extends unknown[]>(action: (...args: Args) => void, delay: number) {
  const newest = useRef(action);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useLayoutEffect(() => void (newest.current = action));

  const debounced = useMemo(() => {
    const cancel = () => clearTimeout(timer.current);
    function call(...args: Args) {
      cancel();
      timer.current = setTimeout(() => newest.current(...args), delay);
    }
    return { call, cancel };
  }, [delay]);

  useEffect(() => debounced.cancel, [debounced]);
  return debounced;
}
