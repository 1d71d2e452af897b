import { wait } from '@/core';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { tourInstallScreens } from '@/modules/navigation/screenNames';
import { type ScreenEntry, StackNavigator } from '@/modules/navigation/StackNavigator';
import { createLazyScreen } from './createLazyScreen';

const TourInstallScreen = createLazyScreen(() => import('@/screens/tour/TourInstallScreen'), 'TourInstallScreen');
const ScreenNotifications = createLazyScreen(() => import('@/screens/tour/ScreenNotifications'), 'ScreenNotifications');

const tourInstallStack: ScreenEntry[] = [
  { name: tourInstallScreens.tourInstall, component: TourInstallScreen },
  { name: tourInstallScreens.notifications, component: ScreenNotifications },
];

const screenOptions = { headerShown: false };

export const TourInstallNavigator = () => <StackNavigator screenOptions={screenOptions} screens={tourInstallStack} />;

/** Delay in ms between preloading the tour's first and last screens. It's short, in case the network fails later. */
const lastScreenDelay = 3000;

/** Preloads the first tour for new users while the app is starting. If that fails, its screens load when they open. */
export function preloadFirstTour() {
  if (marketingStorage.get('tourInstallshown')) return;
  TourInstallScreen.preload()
    .then(() => wait(lastScreenDelay))
    .then(ScreenNotifications.preload)
    .catch(() => {});
}
