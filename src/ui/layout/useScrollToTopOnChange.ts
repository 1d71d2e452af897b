import { type DependencyList, useEffect, useRef } from 'react';
import { useIsFocused } from '@react-navigation/native';
import type { RecyclingListHandle } from '@platform';
import { reportEvent } from '@/reporting';

/**
 * Scrolls a list to the top when one of `dependencies` changes, such as the search text. Returns the list's `ref`. If
 * another screen covers the list, waits until it's visible again, because a hidden list can't scroll.
 */
export function useScrollToTopOnChange(dependencies: DependencyList, { animated = false } = {}) {
  const listRef = useRef<RecyclingListHandle>(null);
  const isFocused = useIsFocused();
  const lastDependencies = useRef(dependencies);
  useEffect(() => {
    if (!isFocused || dependencies.every((value, i) => value === lastDependencies.current[i])) return;
    lastDependencies.current = dependencies;
    listRef.current
      ?.scrollToOffset({ offset: 0, animated })
      .catch((error: unknown) => reportEvent('Dev: scroll to top', { error }));
    // oxlint-disable-next-line react/exhaustive-deps
  }, [isFocused, ...dependencies]);
  return listRef;
}
