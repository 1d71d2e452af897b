import { useLayoutEffect, useState } from 'react';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import { useLoadTourInstallScreenStore } from '@/modules/tour/tourInstallScreenStoreChunk';
import { applyTourRouteParams, type TourParams } from '@/modules/tour/tourThunks';
import { TourInstallFunctional } from './TourInstallFunctional';

/** The first tour or the preferences update, depending on the route's params. Applies them before any step renders. */
export default function TourInstallScreen() {
  useLoadTourInstallScreenStore();
  const [params] = useState(useAppRoute<TourParams>());
  const [isPrepared, setIsPrepared] = useState(false);

  useLayoutEffect(() => {
    applyTourRouteParams(params);
    // oxlint-disable-next-line react/set-state-in-effect -- the steps may mount only after the store has changed
    setIsPrepared(true);
  }, [params]);

  return isPrepared ? <TourInstallFunctional /> : null;
}
