import { useSubmit } from '@/api';
import { checkConnectionSafely } from '@/system';

/** Returns the props for pull-to-refresh. The spinner is shown until `reload` has ended. */
export function usePullToRefresh(reload: () => Promise<unknown>) {
  const [refresh, refreshing] = useSubmit(reload);
  function onRefresh() {
    if (checkConnectionSafely()) refresh();
  }
  return { refreshing, onRefresh };
}
