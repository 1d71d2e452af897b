import { memo, useEffect, useLayoutEffect, useState } from 'react';
import { BootSplash } from '@platform';
import { abStoreChunk, deviceConstants, platform, systemStoreChunk, useOnReconnect } from '@/core';
import { getExperiments } from '@/modules/ab/abThunks';
import { analyticsStoreChunk } from '@/modules/analytics/analyticsStoreChunk';
import { analyticsThunks } from '@/modules/analytics/analyticsThunks';
import { crashReporter } from '@/modules/analytics/crashReporter';
import { authThunks } from '@/modules/auth/authThunks';
import { marketingThunks } from '@/modules/marketing/marketingThunks';
import { store, useValues } from '@/store';
import { LoaderAppAnimation } from '@/ui';
import { AppVellora } from './AppVellora';
import { fetchLaunchScore } from './launchScore';

/** Renders the loader until its animation has ended and the experiments are ready. Then renders the app. */
export const MainAppContainer = memo(function MainAppContainer() {
  const [isAnimationFinished, setIsAnimationFinished] = useState(false);
  const [areExperimentsLoaded, network, trackingStatus] = useValues([
    abStoreChunk.props.getExperimentsLoaded,
    systemStoreChunk.props.getNetwork,
    analyticsStoreChunk.props.getTrackingTransparencyStatus,
  ]);

  // The whole app waits for the experiments, so request them in a layout effect, which runs before normal effects.
  useLayoutEffect(() => {
    crashReporter.initConfig();
    void store.dispatch(getExperiments(0));
    void store.dispatch(marketingThunks.loadDynamicFieldContentCount());
    void store.dispatch(authThunks.getServerValuesThunk());
    fetchLaunchScore().catch(() => {});
    if (platform.isIos) void BootSplash.hide({ fade: true });
  }, []);

  // Reload the service's settings when the network is back. Without them, a sign-up wouldn't ask for legal consents.
  useOnReconnect(() => void store.dispatch(authThunks.getServerValuesThunk()));

  const isConnected = network?.isConnected;
  useEffect(() => {
    if (areExperimentsLoaded && isConnected && trackingStatus !== null)
      store.dispatch(analyticsThunks.initAppsFlyerThunk());
  }, [areExperimentsLoaded, isConnected, trackingStatus]);

  if (areExperimentsLoaded && isAnimationFinished) return <AppVellora />;
  return <LoaderAppAnimation isTablet={deviceConstants.isTablet} setIsFinishAnimation={setIsAnimationFinished} />;
});
