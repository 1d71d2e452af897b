import { type DependencyList, useRef } from 'react';
import type { RecyclingListHandle } from '@platform';
import { useDidUpdate } from '@/core';
import { reportEvent } from '@/reporting';

/** Scrolls a list to the top when one of `dependencies` changes, such as the search text. Returns the list's `ref`. */
export function useScrollToTopOnChange(dependencies: DependencyList, { animated = false } = {}) {
  const listRef = useRef<RecyclingListHandle>(null);
  useDidUpdate(() => {
    listRef.current
      ?.scrollToOffset({ offset: 0, animated })
      .catch((error: unknown) => reportEvent('Dev: scroll to top', { error }));
  }, dependencies);
  return listRef;
}
