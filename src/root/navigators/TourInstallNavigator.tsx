import { wait } from '@/core';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { tourInstallScreens } from '@/modules/navigation/screenNames';
import { StackNavigator } from '@/modules/navigation/StackNavigator';
import { createScreen } from './createScreen';

const tourScreen = createScreen(tourInstallScreens.tourInstall, () => import('@/screens/tour/TourInstallScreen'));
const notificationsScreen = createScreen(
  tourInstallScreens.notifications,
  () => import('@/screens/tour/ScreenNotifications'),
);
const tourInstallStack = [tourScreen, notificationsScreen];

const screenOptions = { headerShown: false };

export const TourInstallNavigator = () => <StackNavigator screenOptions={screenOptions} screens={tourInstallStack} />;

/** Delay in ms between preloading the tour's first and last screens. It's short, in case the network fails later. */
const lastScreenDelay = 3000;

/** Preloads the first tour for new users while the app is starting. If that fails, its screens load when they open. */
export function preloadFirstTour() {
  if (marketingStorage.get('tourInstallshown')) return;
  tourScreen.component
    .preload()
    .then(() => wait(lastScreenDelay))
    .then(notificationsScreen.component.preload)
    .catch(() => {});
}
