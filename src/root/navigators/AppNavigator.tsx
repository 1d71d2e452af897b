/*
 * Puts the app's top-level screens into one stack and hands it, with an optional link, to
 * RootNavigator, which picks the first route and renders the stack.
 */
import { appNavigators } from '@/modules/navigation/screenNames';
import type { ScreenEntry } from '@/modules/navigation/StackNavigator';
import { createScreen } from './createScreen';
import { MainAppNavigator } from './MainAppNavigator';
import { RootNavigator } from './RootNavigator';
import { StartScreen } from './StartScreen';
import { TourInstallNavigator } from './TourInstallNavigator';

/**
 * chooseStartNavigator can return tourInstall, tourUpdate or app, but not start: StartScreen calls
 * it to decide where to reset to, so it would end up at itself.
 */
const appStack: ScreenEntry[] = [
  { name: appNavigators.start, component: StartScreen },
  { name: appNavigators.app, component: MainAppNavigator },
  {
    name: appNavigators.tourInstall,
    component: TourInstallNavigator,
    options: { gestureEnabled: false, animationDuration: 0 },
  },
  createScreen(appNavigators.tourUpdate, () => import('@/screens/tour/announcement/TourUpdateScreen')),
  createScreen(appNavigators.AuthStackScreen, () => import('@/screens/auth/AuthStackScreen'), {
    headerShown: false,
    presentation: 'transparentModal',
  }),
];

const screenOptions = { headerShown: false };

/** Opens `link` or, by default, the link that launched the app, if there is one. */
export const AppNavigator = ({ link }: { link?: string }) => (
  <RootNavigator link={link} screenOptions={screenOptions} stack={appStack} />
);
