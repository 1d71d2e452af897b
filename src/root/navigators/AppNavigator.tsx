import { appNavigators } from '@/modules/navigation/screenNames';
import type { ScreenEntry } from '@/modules/navigation/StackNavigator';
import { SkippedTour } from '@/screens/tour/SkippedTour';
import { lazyScreen } from './lazyScreen';
import { MainAppNavigator } from './MainAppNavigator';
import { RootNavigator } from './RootNavigator';
import { StartScreen } from './StartScreen';

const AuthStackScreen = lazyScreen(() => import('@/screens/auth/AuthStackScreen'), 'AuthStackScreen');

const appStack: ScreenEntry[] = [
  { name: appNavigators.start, component: StartScreen },
  { name: appNavigators.app, component: MainAppNavigator },
  { name: appNavigators.tourInstall, component: SkippedTour, options: { gestureEnabled: false, animationDuration: 0 } },
  { name: appNavigators.tourUpdate, component: SkippedTour },
  {
    name: appNavigators.AuthStackScreen,
    component: AuthStackScreen,
    options: { headerShown: false, presentation: 'transparentModal' },
  },
];

const screenOptions = { headerShown: false };

export const AppNavigator = () => <RootNavigator screenOptions={screenOptions} stack={appStack} />;
