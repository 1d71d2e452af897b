import { useSubmit } from '@/api';
import { checkConnectionSafely } from '@/system';

/** Returns the props for pull-to-refresh. The spinner is shown until `reload` has ended. */
export function usePullToRefresh(reload: () => Promise<unknown>) {
  const [onRefresh, refreshing] = useSubmit(async () => {
    if (await checkConnectionSafely()) await reload();
  });
  return { refreshing, onRefresh };
}
