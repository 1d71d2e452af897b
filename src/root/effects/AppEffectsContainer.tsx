import { memo } from 'react';
import { UpdateSession } from '@/modules/ab/UpdateSession';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { CheckPushTokenContainer } from '@/modules/pushNotifications/CheckPushTokenContainer';
import { useValues } from '@/store';
import { AppStateContainer, OrientationContainer, useNetworkState } from '@/system';
import { AuthChangeContainer } from './AuthChangeContainer';
import { CheckMarketingLogicContainer, QuizAnswersLoader, SignOutWatcher } from './marketingWatchers';
import { UpdateAnalyticsStoreContainer } from './UpdateAnalyticsStoreContainer';

/** The network is asked again whenever somebody signs in or out. */
function NetworkStateWatcher() {
  const [isAuthorized] = useValues([getIsAuthorized]);
  useNetworkState(isAuthorized);
  return null;
}

/** Keeps the store in step with the device and the user. Effects start in this order. */
export const AppEffectsContainer = memo(function AppEffectsContainer() {
  return (
    <>
      <UpdateSession />
      <UpdateAnalyticsStoreContainer />
      <CheckMarketingLogicContainer />
      <SignOutWatcher />
      <AuthChangeContainer />
      <QuizAnswersLoader />
      <AppStateContainer />
      <OrientationContainer />
      <NetworkStateWatcher />
      <CheckPushTokenContainer />
    </>
  );
});
