import { translate } from '@/locale';
import { NavHeader } from '@/modules/navigation/NavHeader';
import { ebooksScreens, mainAppScreens as main } from '@/modules/navigation/screenNames';
import { type ScreenEntry, StackNavigator } from '@/modules/navigation/StackNavigator';
import { communityScreens } from './communityScreens';
import { createLazyScreenBelowHeader, createLazyScreen } from './createLazyScreen';
import { TabNavigator } from './TabNavigator';

const screenOptions = { headerShown: false };
const withoutSwipeBack = { gestureEnabled: false };
const withStackHeader = (title: string) => ({ headerShown: true, title });
const withNavHeader = { headerShown: true, header: () => <NavHeader noNotifications /> };
const songbookOrders = {
  headerShown: true,
  header: () => <NavHeader headerTitle={translate('screens_titles.songbook_screen')} noNotifications />,
};

const score: ScreenEntry[] = [
  {
    name: main.score,
    component: createLazyScreen(() => import('@/screens/score/ScoreScreenContainer'), 'ScoreScreenContainer'),
    options: withoutSwipeBack,
  },
];

const browse: ScreenEntry[] = [
  { name: main.allHubs, component: createLazyScreen(() => import('@/screens/explore/hubs/ScreenHubs'), 'ScreenHubs') },
  { name: main.hubMain, component: createLazyScreen(() => import('@/screens/explore/hubs/ScreenHub'), 'ScreenHub') },
  {
    name: main.scoreRecently,
    component: createLazyScreen(
      () => import('@/screens/explore/recentlyViewed/ScreenScoreRecentlyContainer'),
      'ScreenScoreRecentlyContainer',
    ),
  },
  {
    name: main.artist,
    component: createLazyScreen(() => import('@/screens/artist/ArtistScreenContainer'), 'ArtistScreenContainer'),
  },
  {
    name: main.songSheetmusic,
    component: createLazyScreen(
      () => import('@/screens/artist/CompositionScreenContainer'),
      'CompositionScreenContainer',
    ),
  },
];

const library: ScreenEntry[] = [
  {
    name: main.myProfileFavorites,
    component: createLazyScreen(() => import('@/screens/library/ScreenFavorites'), 'ScreenFavorites'),
  },
  {
    name: main.mySheetmusic,
    component: createLazyScreen(() => import('@/screens/library/ScreenMyScores'), 'ScreenMyScores'),
  },
  {
    name: main.songBook,
    component: createLazyScreen(() => import('@/screens/library/SongBookScreenFunc'), 'SongBookScreenFunc'),
  },
  {
    name: main.songBookOrders,
    component: createLazyScreenBelowHeader(
      () => import('@/screens/library/SongbookOrdersScreen'),
      'SongbookOrdersScreen',
    ),
    options: songbookOrders,
  },
  {
    name: main.profileSet,
    component: createLazyScreen(() => import('@/screens/sets/UserSetsScreenContainer'), 'UserSetsScreenContainer'),
  },
  {
    name: main.profileSheetMusic,
    component: createLazyScreen(() => import('@/screens/sets/UserSetScreenContainer'), 'UserSetScreenContainer'),
  },
  {
    name: main.addSet,
    component: createLazyScreen(() => import('@/screens/sets/UserAddSetContainer'), 'UserAddSetContainer'),
  },
  {
    name: main.createEditSet,
    component: createLazyScreen(
      () => import('@/screens/sets/UserCreateEditSetContainer'),
      'UserCreateEditSetContainer',
    ),
  },
];

const courses: ScreenEntry[] = [
  {
    name: main.courseMain,
    component: createLazyScreen(() => import('@/screens/courses/course/ScreenCourse'), 'ScreenCourse'),
  },
  {
    name: main.searchCourses,
    component: createLazyScreen(() => import('@/screens/courses/ScreenSearchCourses'), 'ScreenSearchCourses'),
  },
];

const EbookWebViewScreen = createLazyScreenBelowHeader(
  () => import('@/screens/ebooks/reader/EbookWebViewScreen'),
  'EbookWebViewScreen',
);

const ebooks: ScreenEntry[] = [
  { name: main.ebookCurrent, component: EbookWebViewScreen, options: withNavHeader },
  { name: main.ebookWebView, component: EbookWebViewScreen, options: withNavHeader },
  {
    name: ebooksScreens.ebookDetailsStack,
    component: createLazyScreen(() => import('@/screens/ebooks/details/EbooksDetailsScreen'), 'EbooksDetailsScreen'),
  },
  {
    name: ebooksScreens.ebooksCategoryMain,
    component: createLazyScreen(() => import('@/screens/ebooks/lists/EbooksCategoryScreen'), 'EbooksCategoryScreen'),
  },
  {
    name: ebooksScreens.ebooksFavoriteScreen,
    component: createLazyScreen(() => import('@/screens/ebooks/lists/EbooksFavoriteScreen'), 'EbooksFavoriteScreen'),
  },
  {
    name: ebooksScreens.ebooksSimilarScreen,
    component: createLazyScreen(() => import('@/screens/ebooks/lists/EbooksSimilarScreen'), 'EbooksSimilarScreen'),
  },
  {
    name: ebooksScreens.ebooksDigitalPromo,
    component: createLazyScreen(() => import('@/screens/ebooks/EbooksDigitalPromoScreen'), 'EbooksDigitalPromoScreen'),
    options: { animation: 'slide_from_bottom' },
  },
];

const practice: ScreenEntry[] = [
  {
    name: main.autoGradeOnboardingScreen,
    component: createLazyScreen(
      () => import('@/screens/autograde/onboarding/AutoGradeOnboardingScreen'),
      'AutoGradeOnboardingScreen',
    ),
    options: withoutSwipeBack,
  },
  {
    name: main.autogradeScreen,
    component: createLazyScreen(() => import('@/screens/autograde/AutogradeScreen'), 'AutogradeScreen'),
    options: withoutSwipeBack,
  },
  {
    name: main.pedalSettings,
    component: createLazyScreen(() => import('@/screens/pedal/BluetoothPedalScreen'), 'BluetoothPedalScreen'),
  },
  {
    name: main.pedalFeedback,
    component: createLazyScreen(() => import('@/screens/pedal/FeedbackPedalScreen'), 'FeedbackPedalScreen'),
  },
];

const debug: ScreenEntry[] = [
  {
    name: main.debug,
    component: createLazyScreenBelowHeader(() => import('@/screens/debug/DebugScreen'), 'DebugScreen'),
    options: withStackHeader('Debug'),
  },
  {
    name: main.debugAnalytics,
    component: createLazyScreenBelowHeader(
      () => import('@/screens/debug/DebugAnalyticsScreen'),
      'DebugAnalyticsScreen',
    ),
    options: withStackHeader('Events'),
  },
  {
    name: main.debugEvent,
    component: createLazyScreenBelowHeader(() => import('@/screens/debug/DebugEventScreen'), 'DebugEventScreen'),
    options: withStackHeader('Event'),
  },
  {
    name: main.debugApi,
    component: createLazyScreenBelowHeader(() => import('@/screens/debug/DebugApiScreen'), 'DebugApiScreen'),
    options: withStackHeader('Requests'),
  },
  {
    name: main.debugRequest,
    component: createLazyScreenBelowHeader(() => import('@/screens/debug/DebugRequestScreen'), 'DebugRequestScreen'),
    options: withStackHeader('Request'),
  },
];

/** The tabs, and the screens that open above them. */
const mainAppStack: ScreenEntry[] = [
  { name: main.tabNavigator, component: TabNavigator },
  ...score,
  ...browse,
  ...library,
  ...courses,
  ...ebooks,
  ...practice,
  ...communityScreens,
  ...debug,
];

export const MainAppNavigator = () => <StackNavigator screenOptions={screenOptions} screens={mainAppStack} />;
