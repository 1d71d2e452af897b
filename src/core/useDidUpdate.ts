import { type DependencyList, useEffect, useRef } from 'react';

/** Runs after each change of the dependencies, not after the first render. */
export function useDidUpdate(callback: () => void, dependencies: DependencyList) {
  const isMounted = useRef(false);
  useEffect(() => {
    if (isMounted.current) callback();
    isMounted.current = true;
    // oxlint-disable-next-line react/exhaustive-deps
  }, dependencies);
}
