import { useEffect } from 'react';
import { useLoadStatus } from '@/api';
import { ListLoaderComponent, LoadingError } from '@/ui';

interface Options {
  /** Whether the screen needs the whole list, to search or sort it on the device. */
  isNeeded: boolean;
  /** Whether all pages have loaded. */
  isComplete: boolean;
  /** Whether the list is still loading for another reason. The missing pages load after that. */
  isLoading: boolean;
  /** Loads the missing pages. Resolves to false if one of them fails. */
  loadRemaining: () => Promise<boolean | undefined>;
}

/**
 * Loads the missing pages of a list when the screen needs all of them. Until they have loaded, returns a spinner or an
 * error to show below the list, or instead of "nothing found". Don't load further pages yourself meanwhile.
 */
export function useLoadAllPages({ isNeeded, isComplete, isLoading, loadRemaining }: Options) {
  const { load, hasFailed } = useLoadStatus(loadRemaining);
  const arePagesMissing = isNeeded && !isComplete;
  const shouldLoad = arePagesMissing && !isLoading;
  useEffect(() => {
    if (shouldLoad) load();
  }, [shouldLoad, load]);
  if (arePagesMissing) return hasFailed ? <LoadingError onRetry={load} /> : <ListLoaderComponent />;
}
