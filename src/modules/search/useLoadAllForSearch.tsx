import { useEffect } from 'react';
import { useLoadStatus } from '@/api';
import { ListLoaderComponent, LoadingError } from '@/ui';

interface Options {
  isSearching: boolean;
  /** Whether all pages have loaded. */
  isComplete: boolean;
  /** Whether the list is still loading for another reason. The missing pages load after that. */
  isLoading: boolean;
  /** Loads the missing pages. Resolves to false if one of them fails. */
  loadRemaining: () => Promise<boolean | undefined>;
}

/**
 * Loads the missing pages of a list when the user searches it on the device. Until all have loaded, returns a spinner
 * or an error to show below the results, or instead of "nothing found". Don't load further pages yourself meanwhile.
 */
export function useLoadAllForSearch({ isSearching, isComplete, isLoading, loadRemaining }: Options) {
  const { load, hasFailed } = useLoadStatus(loadRemaining);
  const isSearchIncomplete = isSearching && !isComplete;
  const shouldLoad = isSearchIncomplete && !isLoading;
  useEffect(() => {
    if (shouldLoad) load();
  }, [shouldLoad, load]);
  if (isSearchIncomplete) return hasFailed ? <LoadingError onRetry={load} /> : <ListLoaderComponent />;
}
