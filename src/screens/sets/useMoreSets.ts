import { useEffect, useRef } from 'react';
import { getIsLoading } from '@/legacy/users';
import { loadMoreSets } from '@/modules/sets/setsThunks';
import { useActions, useValues } from '@/store';

/** What a list of sets calls at its end. It may tell of that while the sets are read anew, and tells only once. */
export function useMoreSets(userId: number, hasRows: boolean) {
  const [isLoading] = useValues([getIsLoading]);
  const { loadMore } = useActions({ loadMore: loadMoreSets });
  const isWaiting = useRef(false);

  useEffect(() => {
    if (isLoading || !isWaiting.current) return;
    isWaiting.current = false;
    void loadMore(userId);
  }, [isLoading, loadMore, userId]);

  return () => {
    if (!hasRows) return;
    if (isLoading) isWaiting.current = true;
    else void loadMore(userId);
  };
}
