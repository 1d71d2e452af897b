import { useEffect, useState } from 'react';
import { BackHandler } from 'react-native';
import { DefaultTheme, type InitialState, NavigationContainer } from '@react-navigation/native';
import type { NativeStackNavigationOptions } from '@react-navigation/native-stack';
import { platform } from '@/core';
import { AppsFlyerService } from '@/modules/links/AppsFlyerService';
import { getStateFromLink, Linking } from '@/modules/links/linking';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { navigationThunks } from '@/modules/navigation/navigationThunks';
import { Screen } from '@/modules/navigation/screenNames';
import { type ScreenEntry, StackNavigator } from '@/modules/navigation/StackNavigator';
import { openOrDeferLink } from '@/modules/tour/leaveTour';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { store } from '@/store';
import { colors } from '@/ui';
import { chooseStartNavigator } from './chooseStartNavigator';
import { listenToSpotlightResults } from './listenToSpotlightResults';

const theme = { ...DefaultTheme, colors: { ...DefaultTheme.colors, background: colors.white } };

/** Returns the name of the current route, or the more specific name that its screen has set. */
function getScreenName() {
  const { routeName, routeParams } = NavigationService.getEventSource();
  return (routeParams as { customScreenName?: string } | null)?.customScreenName || routeName;
}

let usedLink: string | null = null;

/** Returns the launch link only once, so that it isn't opened again when the app remounts. */
async function consumeLaunchLink() {
  const link = await Linking.getInitialURL();
  return link === usedLink ? null : (usedLink = link);
}

/** Opens new links, and those that had to wait. Rendered after the navigators, so that links find their screens. */
function LinkHandler() {
  useEffect(() => {
    const unsubscribe = Linking.subscribe(openOrDeferLink);
    void AppsFlyerService.startListeningDeepLinks();
    return unsubscribe;
  }, []);
  useEffect(() => (platform.isIos ? listenToSpotlightResults() : undefined), []);
  return null;
}

interface Props {
  link?: string;
  screenOptions?: NativeStackNavigationOptions;
  stack: ScreenEntry[];
}

/** Renders all navigators, handles the back button, and reports which screen the user is on. */
export function RootNavigator({ link, screenOptions, stack }: Props) {
  const [initialNavigation, setInitialNavigation] = useState<{ state: InitialState; isFromLink: boolean }>();

  useEffect(() => {
    function openInitialScreen(url: string | null) {
      const stateFromLink = getStateFromLink(url);
      setInitialNavigation({
        state: stateFromLink ?? { routes: [{ name: chooseStartNavigator() }] },
        isFromLink: !!stateFromLink,
      });
    }
    if (link) openInitialScreen(link);
    else consumeLaunchLink().then(openInitialScreen, () => openInitialScreen(null));
  }, [link]);

  useEffect(() => {
    const subscription = BackHandler.addEventListener('hardwareBackPress', NavigationService.goBack);
    return () => subscription.remove();
  }, []);

  function trackScreen() {
    reportEvent(AnalyticsEvents.VIEW_PAGE);
    const name = getScreenName();
    // The Browse screen has several names and sets the current one itself.
    if (name && name !== Screen.browseMain) void store.dispatch(navigationThunks.setScreen(name));
  }

  function onReady() {
    NavigationService.notifyReady();
    // The first screen isn't reported if it was opened by a link.
    if (!initialNavigation?.isFromLink) trackScreen();
  }

  if (!initialNavigation) return null;
  return (
    <>
      <NavigationContainer
        ref={NavigationService.setContainer}
        initialState={initialNavigation.state}
        onReady={onReady}
        onStateChange={trackScreen}
        theme={theme}
        documentTitle={{ enabled: false }}
        // Lets screens above the tabs open a tab by its name.
        navigationInChildEnabled
      >
        <StackNavigator screenOptions={screenOptions} screens={stack} />
      </NavigationContainer>
      <LinkHandler />
    </>
  );
}
