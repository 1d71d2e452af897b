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
import { openLinkAfterTour } from '@/modules/tour/leaveTour';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions } from '@/store';
import { colors } from '@/ui';
import { chooseStartNavigator } from './chooseStartNavigator';
import { openSpotlightResults } from './openSpotlightResults';

const theme = { ...DefaultTheme, colors: { ...DefaultTheme.colors, background: colors.white } };

/** Route names are the names of screens, but a screen may give itself a finer one. */
function getScreenName() {
  const { routeName, routeParams } = NavigationService.getEventSource();
  return (routeParams as { customScreenName?: string } | null)?.customScreenName || routeName;
}

let usedLink: string | null = null;

/** The link that launched the app opens once, not again when the app starts anew within the same run. */
async function takeLaunchLink() {
  const link = await Linking.getInitialURL();
  return link === usedLink ? null : (usedLink = link);
}

/** Follows links from the moment when the screens can be reached. */
function LinkFollower() {
  useEffect(() => {
    const unsubscribe = Linking.subscribe(openLinkAfterTour);
    void AppsFlyerService.startListeningDeepLinks();
    return unsubscribe;
  }, []);
  useEffect(() => (platform.isIos ? openSpotlightResults() : undefined), []);
  return null;
}

interface Props {
  link?: string;
  screenOptions?: NativeStackNavigationOptions;
  stack: ScreenEntry[];
}

/** Holds all navigators, and tells where the user is. */
export function RootNavigator({ link, screenOptions, stack }: Props) {
  const [launch, setLaunch] = useState<{ state: InitialState; isLink: boolean }>();
  const { setScreen } = useActions(navigationThunks);

  useEffect(() => {
    function open(url: string | null) {
      const linked = getStateFromLink(url);
      setLaunch({ state: linked ?? { routes: [{ name: chooseStartNavigator() }] }, isLink: !!linked });
    }
    if (link) open(link);
    else takeLaunchLink().then(open, () => open(null));
  }, [link]);

  useEffect(() => {
    const subscription = BackHandler.addEventListener('hardwareBackPress', NavigationService.goBack);
    return () => subscription.remove();
  }, []);

  function track() {
    reportEvent(AnalyticsEvents.VIEW_PAGE);
    const name = getScreenName();
    // Browse has a name for each of its states and sets it itself.
    if (name && name !== Screen.browseMain) void setScreen(name);
  }

  function onReady() {
    NavigationService.tellReady();
    // A link's screen has no page view of its own.
    if (!launch?.isLink) track();
  }

  if (!launch) return null;
  return (
    <>
      <NavigationContainer
        ref={NavigationService.setContainer}
        initialState={launch.state}
        onReady={onReady}
        onStateChange={track}
        theme={theme}
        documentTitle={{ enabled: false }}
        // The tabs are reached by their names from the screens above them.
        navigationInChildEnabled
      >
        <StackNavigator screenOptions={screenOptions} screens={stack} />
      </NavigationContainer>
      <LinkFollower />
    </>
  );
}
