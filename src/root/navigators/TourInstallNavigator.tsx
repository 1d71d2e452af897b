import { wait } from '@/core';
import { marketingStorage } from '@/modules/marketing/marketingStorage';
import { tourInstallScreens } from '@/modules/navigation/screenNames';
import { type ScreenEntry, StackNavigator } from '@/modules/navigation/StackNavigator';
import { lazyScreen } from './lazyScreen';

const TourInstallScreen = lazyScreen(() => import('@/screens/tour/TourInstallScreen'), 'TourInstallScreen');
const ScreenNotifications = lazyScreen(() => import('@/screens/tour/ScreenNotifications'), 'ScreenNotifications');

const tourInstallStack: ScreenEntry[] = [
  { name: tourInstallScreens.tourInstall, component: TourInstallScreen },
  { name: tourInstallScreens.notifications, component: ScreenNotifications },
];

const screenOptions = { headerShown: false };

export const TourInstallNavigator = () => <StackNavigator screenOptions={screenOptions} screens={tourInstallStack} />;

/** Well after the welcome stands, and well before the network has had time to go. */
const lastScreenDelay = 3000;

/** A newcomer's first screen comes while the app is still starting. Should that fail, the screen asks again. */
export function preloadFirstTour() {
  if (marketingStorage.get('tourInstallshown')) return;
  TourInstallScreen.preload()
    .then(() => wait(lastScreenDelay))
    .then(ScreenNotifications.preload)
    .catch(() => {});
}
