import { useLayoutEffect, useState } from 'react';
import { useAppRoute } from '@/modules/navigation/navigationHooks';
import { useLoadTourInstallScreenStore } from '@/modules/tour/tourInstallScreenStoreChunk';
import { openTour, type TourParams } from '@/modules/tour/tourThunks';
import { useActions } from '@/store';
import { TourInstallFunctional } from './TourInstallFunctional';

/** The first-start tour, or the preferences update. No step shows before the route has said which. */
export function TourInstallScreen() {
  useLoadTourInstallScreenStore();
  const [params] = useState(useAppRoute<TourParams>());
  const [isPrepared, setIsPrepared] = useState(false);
  const { open } = useActions({ open: openTour });

  useLayoutEffect(() => {
    open(params);
    // oxlint-disable-next-line react/set-state-in-effect -- the steps may mount only after the store has changed
    setIsPrepared(true);
  }, [open, params]);

  return isPrepared ? <TourInstallFunctional /> : null;
}
