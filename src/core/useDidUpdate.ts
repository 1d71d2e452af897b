import { type DependencyList, useEffect, useRef } from 'react';

/** Like `useEffect`, but doesn't run after the first render. */
export function useDidUpdate(callback: () => void, dependencies: DependencyList) {
  const isMounted = useRef(false);
  useEffect(() => {
    if (isMounted.current) callback();
    isMounted.current = true;
    // oxlint-disable-next-line react/exhaustive-deps
  }, dependencies);
}
