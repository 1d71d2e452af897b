import { NetInfo } from '@platform';
import { getIsOffline, useOnReconnect } from '@/core';
import { translate } from '@/locale';
import { useValues } from '@/store';
import { PageMessage } from './PageMessage';

/** Message for a page that couldn't be loaded, with a retry button. Also retries when the network is back. */
export function LoadingError({ onRetry }: { onRetry: () => void }) {
  const [isOffline] = useValues([getIsOffline]);
  useOnReconnect(onRetry);
  function retry() {
    void NetInfo.fetch(); // also ends the offline state if the browser hasn't noticed that the network is back
    onRetry();
  }

  return (
    <PageMessage
      icon={isOffline ? 'ic_offline' : 'ic_problem'}
      title={translate(isOffline ? 'offline_indicator.title' : 'alerts.something_went_wrong')}
      text={translate(isOffline ? 'offline_indicator.message' : 'alertNotifications.tooManyRequests')}
      action={{ text: translate('actions.try_again'), onPress: retry }}
    />
  );
}
