import { asyncStorage, PerformanceTracerHelper } from '@/core';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { marketingStoreChunk, tourId, typeOfStart } from '@/modules/marketing/marketingStoreChunk';
import { appNavigators } from '@/modules/navigation/screenNames';
import { getStoreValue } from '@/store';

const { getStartMode, getTourUpdateId } = marketingStoreChunk.props;

/** Newcomers see the tour first; others the news of an update, once. */
function getNavigator() {
  if (!marketingStorage.get('tourInstallshown')) return appNavigators.tourInstall;
  const lastTour = getStoreValue(getTourUpdateId);
  const isUpdate = getStoreValue(getStartMode) === typeOfStart.UPDATE;
  return isUpdate && lastTour && lastTour < tourId ? appNavigators.tourUpdate : appNavigators.app;
}

/** The first start of an installation takes longer than others, so it's measured apart. */
async function stopStartTrace() {
  const wasStarted = !!(await asyncStorage.getItem('@isStartedForOld'));
  await PerformanceTracerHelper.stopTrace('APP_START', wasStarted);
  if (wasStarted) return;
  await asyncStorage.setItem('@isStartedForOld', 'true');
  await asyncStorage.setItem('@isNewUser', 'true');
}

/** Chooses the navigator that the user begins with. */
export function chooseStartNavigator() {
  stopStartTrace().catch(() => {});
  return getNavigator();
}
