import { memo } from 'react';
import { UpdateSession } from '@/modules/ab/UpdateSession';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { CheckPushTokenContainer } from '@/modules/pushNotifications/CheckPushTokenContainer';
import { useValues } from '@/store';
import { AppStateContainer, OrientationContainer, useNetworkState } from '@/system';
import { AuthChangeContainer } from './AuthChangeContainer';
import { CheckMarketingLogicContainer, QuizAnswersLoader, SkipUpdateTourAfterSignOut } from './marketingWatchers';
import { UpdateAnalyticsStoreContainer } from './UpdateAnalyticsStoreContainer';

/** Keeps the network state in the store up to date. Reads it again after each sign-in and sign-out. */
function NetworkStateWatcher() {
  const [isAuthorized] = useValues([getIsAuthorized]);
  useNetworkState(isAuthorized);
  return null;
}

/** Keeps the store in sync with the device and the user. The effects start in this order. */
export const AppEffectsContainer = memo(function AppEffectsContainer() {
  return (
    <>
      <UpdateSession />
      <UpdateAnalyticsStoreContainer />
      <CheckMarketingLogicContainer />
      <SkipUpdateTourAfterSignOut />
      <AuthChangeContainer />
      <QuizAnswersLoader />
      <AppStateContainer />
      <OrientationContainer />
      <NetworkStateWatcher />
      <CheckPushTokenContainer />
    </>
  );
});
