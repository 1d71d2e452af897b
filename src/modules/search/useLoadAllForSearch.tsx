import { useEffect } from 'react';
import { useLoad } from '@/api';
import { ListLoaderComponent, LoadingError } from '@/ui';

interface Options {
  isSearching: boolean;
  /** All pages are there. */
  isWhole: boolean;
  /** Its first page is under way. */
  isLoading: boolean;
  /** Answers false when a page doesn't come. */
  loadRemaining: () => Promise<boolean | undefined>;
}

/**
 * For a list that comes page by page and is searched on the device: a search loads the pages that are missing.
 * Answers what stands in place of "nothing found", or below what has been found, until then.
 */
export function useLoadAllForSearch({ isSearching, isWhole, isLoading, loadRemaining }: Options) {
  const { load, hasFailed } = useLoad(loadRemaining);
  const isPartial = isSearching && !isWhole;
  const isDue = isPartial && !isLoading;
  useEffect(() => {
    if (isDue) load();
  }, [isDue, load]);
  if (isPartial) return hasFailed ? <LoadingError onRetry={load} /> : <ListLoaderComponent />;
}
