import { type DependencyList, useRef } from 'react';
import type { RecyclingListHandle } from '@platform';
import { useDidUpdate } from '@/core';
import { reportEvent } from '@/reporting';

/** The `ref` for a list that shows the answer to another question (term, filters, order) from its top. */
export function useScrollToTop(question: DependencyList, { animated = false } = {}) {
  const list = useRef<RecyclingListHandle>(null);
  useDidUpdate(() => {
    list.current
      ?.scrollToOffset({ offset: 0, animated })
      .catch((error: unknown) => reportEvent('Dev: scroll to top', { error }));
  }, question);
  return list;
}
