import { useEffect, useRef } from 'react';
import { getIsLoading } from '@/legacy/users';
import { loadMoreSets } from '@/modules/sets/setsThunks';
import { useActions, useValues } from '@/store';

/**
 * What a list of sets calls at its end. A list tells of its end only once, while each focus cuts the sets back to their
 * first page: so when that has loaded, a list that has been at its end asks for the next one by itself.
 */
export function useMoreSets(userId: number, hasRows: boolean) {
  const [isLoading] = useValues([getIsLoading]);
  const { loadMore } = useActions({ loadMore: loadMoreSets });
  const hasReachedEnd = useRef(false);

  useEffect(() => {
    if (!isLoading && hasReachedEnd.current) void loadMore(userId);
  }, [isLoading, loadMore, userId]);

  return () => {
    if (!hasRows) return;
    hasReachedEnd.current = true;
    if (!isLoading) void loadMore(userId);
  };
}
