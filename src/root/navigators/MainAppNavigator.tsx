import { strings } from '@/locale';
import { NavHeader } from '@/modules/navigation/NavHeader';
import { ebooksScreens, mainAppScreens as main } from '@/modules/navigation/screenNames';
import { type ScreenEntry, StackNavigator } from '@/modules/navigation/StackNavigator';
import { ComingScreen } from '@/screens/coming/ComingScreen';
import { lazyScreen } from './lazyScreen';
import { TabNavigator } from './TabNavigator';

const screenOptions = { headerShown: false };
const withoutSwipeBack = { gestureEnabled: false };
const withStackHeader = { headerShown: true };
const withNavHeader = { headerShown: true, header: () => <NavHeader noNotifications /> };
const songbookOrders = {
  headerShown: true,
  header: () => <NavHeader headerTitle={strings('screens_titles.songbook_screen')} noNotifications />,
};

const ScoreScreen = lazyScreen(async () => (await import('@/screens/score/ScoreScreenContainer')).ScoreScreenContainer);
const SongBookScreen = lazyScreen(async () => (await import('@/screens/library/SongBookScreen')).SongBookScreen);
const ScreenSettings = lazyScreen(
  async () => (await import('@/screens/profile/settings/ScreenSettingsContainer')).ScreenSettingsContainer,
);
const DebugScreen = lazyScreen(async () => (await import('@/screens/debug/DebugScreen')).DebugScreen);
const DebugAnalyticsScreen = lazyScreen(
  async () => (await import('@/screens/debug/DebugAnalyticsScreen')).DebugAnalyticsScreen,
);
const DebugEventScreen = lazyScreen(async () => (await import('@/screens/debug/DebugEventScreen')).DebugEventScreen);
const DebugApiScreen = lazyScreen(async () => (await import('@/screens/debug/DebugApiScreen')).DebugApiScreen);
const DebugRequestScreen = lazyScreen(
  async () => (await import('@/screens/debug/DebugRequestScreen')).DebugRequestScreen,
);

/** The tabs, and what opens above them. */
const mainAppStack: ScreenEntry[] = [
  { name: main.tabNavigator, component: TabNavigator },
  { name: main.activity, component: ComingScreen },
  { name: main.addSet, component: ComingScreen },
  { name: main.allHubs, component: ComingScreen },
  { name: main.artist, component: ComingScreen },
  { name: main.comments, component: ComingScreen },
  { name: main.courseMain, component: ComingScreen },
  { name: main.createEditSet, component: ComingScreen },
  { name: main.followers, component: ComingScreen },
  { name: main.hubMain, component: ComingScreen },
  { name: main.myProfileFavorites, component: ComingScreen },
  { name: main.mySheetmusic, component: ComingScreen },
  { name: main.profileMain, component: ComingScreen },
  { name: main.profileSet, component: ComingScreen },
  { name: main.profileSheetMusic, component: ComingScreen },
  { name: main.score, component: ScoreScreen, options: withoutSwipeBack },
  { name: main.scoreRecently, component: ComingScreen },
  { name: main.searchCourses, component: ComingScreen },
  { name: main.songBook, component: SongBookScreen },
  { name: main.songBookOrders, component: ComingScreen, options: songbookOrders },
  { name: main.songSheetmusic, component: ComingScreen },
  { name: main.userSetting, component: ScreenSettings },
  { name: main.debug, component: DebugScreen, options: withStackHeader },
  { name: main.debugAnalytics, component: DebugAnalyticsScreen, options: withStackHeader },
  { name: main.debugEvent, component: DebugEventScreen, options: withStackHeader },
  { name: main.debugApi, component: DebugApiScreen, options: withStackHeader },
  { name: main.debugRequest, component: DebugRequestScreen, options: withStackHeader },
  { name: main.pedalSettings, component: ComingScreen },
  { name: main.pedalFeedback, component: ComingScreen },
  { name: main.ebookCurrent, component: ComingScreen, options: withNavHeader },
  { name: main.ebookWebView, component: ComingScreen, options: withNavHeader },
  { name: main.autoGradeOnboardingScreen, component: ComingScreen, options: withoutSwipeBack },
  { name: main.autogradeScreen, component: ComingScreen, options: withoutSwipeBack },
  { name: ebooksScreens.ebookDetailsStack, component: ComingScreen },
  { name: ebooksScreens.ebooksCategoryMain, component: ComingScreen },
  { name: ebooksScreens.ebooksFavoriteScreen, component: ComingScreen },
  { name: ebooksScreens.ebooksSimilarScreen, component: ComingScreen },
  { name: ebooksScreens.ebooksDigitalPromo, component: ComingScreen, options: { animation: 'slide_from_bottom' } },
];

export const MainAppNavigator = () => <StackNavigator screenOptions={screenOptions} screens={mainAppStack} />;
