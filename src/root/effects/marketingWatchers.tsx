import { memo, useEffect, useState } from 'react';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { marketingStoreChunk, tourId } from '@/modules/marketing/marketingStoreChunk';
import { marketingThunks } from '@/modules/marketing/marketingThunks';
import { store, useValues } from '@/store';

/** Finds out what this start is: the first one, the first of a new build, or one of many. */
export const CheckMarketingLogicContainer = memo(function CheckMarketingLogicContainer() {
  useEffect(() => store.dispatch(marketingThunks.checkStartMode()), []);
  return null;
});

/** Who has used the app signed in needs no tour of its news as a guest. */
export function SignOutWatcher() {
  const [isAuthorized] = useValues([getIsAuthorized]);
  const [wasAuthorized] = useState(isAuthorized);
  useEffect(() => {
    if (wasAuthorized && !isAuthorized) store.dispatch(marketingStoreChunk.actions.setTourUpdateId(tourId));
  }, [wasAuthorized, isAuthorized]);
  return null;
}
