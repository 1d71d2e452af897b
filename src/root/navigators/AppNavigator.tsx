import { appNavigators } from '@/modules/navigation/screenNames';
import type { ScreenEntry } from '@/modules/navigation/StackNavigator';
import { lazyScreen } from './lazyScreen';
import { MainAppNavigator } from './MainAppNavigator';
import { RootNavigator } from './RootNavigator';
import { StartScreen } from './StartScreen';
import { TourInstallNavigator } from './TourInstallNavigator';

const AuthStackScreen = lazyScreen(() => import('@/screens/auth/AuthStackScreen'), 'AuthStackScreen');
const TourUpdateScreen = lazyScreen(() => import('@/screens/tour/announcement/TourUpdateScreen'), 'TourUpdateScreen');

const appStack: ScreenEntry[] = [
  { name: appNavigators.start, component: StartScreen },
  { name: appNavigators.app, component: MainAppNavigator },
  {
    name: appNavigators.tourInstall,
    component: TourInstallNavigator,
    options: { gestureEnabled: false, animationDuration: 0 },
  },
  { name: appNavigators.tourUpdate, component: TourUpdateScreen },
  {
    name: appNavigators.AuthStackScreen,
    component: AuthStackScreen,
    options: { headerShown: false, presentation: 'transparentModal' },
  },
];

const screenOptions = { headerShown: false };

/** It opens where `link` leads, else where the app was launched to. */
export const AppNavigator = ({ link }: { link?: string }) => (
  <RootNavigator link={link} screenOptions={screenOptions} stack={appStack} />
);
