import { useSubmit } from '@/api';
import { checkConnectionSafely } from '@/system';

/** For a list from the service: its indicator shows until `reload` has ended. */
export function usePullToRefresh(reload: () => Promise<unknown>) {
  const [refresh, refreshing] = useSubmit(reload);
  function onRefresh() {
    if (checkConnectionSafely()) refresh();
  }
  return { refreshing, onRefresh };
}
