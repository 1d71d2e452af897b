import { asyncStorage, PerformanceTracerHelper } from '@/core';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { marketingStoreChunk, tourId, typeOfStart } from '@/modules/marketing/marketingStoreChunk';
import { appNavigators } from '@/modules/navigation/screenNames';
import { getStoreValue } from '@/store';

const { getStartMode, getTourUpdateId } = marketingStoreChunk.props;

/** Returns the first tour for new users, the tour of an update if it hasn't been shown, or the app. */
export function getNavigator() {
  if (!marketingStorage.get('tourInstallshown')) return appNavigators.tourInstall;
  const lastTourId = getStoreValue(getTourUpdateId);
  const wasAppUpdated = getStoreValue(getStartMode) === typeOfStart.UPDATE;
  return wasAppUpdated && lastTourId && lastTourId < tourId ? appNavigators.tourUpdate : appNavigators.app;
}

/** Reports how long the start took. The first start of an installation takes longer, so it's reported separately. */
async function stopStartTrace() {
  const hasStartedBefore = !!(await asyncStorage.getItem('@isStartedForOld'));
  await PerformanceTracerHelper.stopTrace('APP_START', hasStartedBefore);
  if (hasStartedBefore) return;
  await asyncStorage.setItem('@isStartedForOld', 'true');
  await asyncStorage.setItem('@isNewUser', 'true');
}

/** Returns the navigator that the user starts with, and reports how long the start took. */
export function chooseStartNavigator() {
  stopStartTrace().catch(() => {});
  return getNavigator();
}
