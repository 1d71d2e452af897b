import { translate } from '@/locale';
import { NavHeader } from '@/modules/navigation/NavHeader';
import { ebooksScreens, mainAppScreens as main } from '@/modules/navigation/screenNames';
import { type ScreenEntry, StackNavigator } from '@/modules/navigation/StackNavigator';
import { communityScreens } from './communityScreens';
import { lazyScreen } from './lazyScreen';
import { TabNavigator } from './TabNavigator';

const screenOptions = { headerShown: false };
const withoutSwipeBack = { gestureEnabled: false };
const withStackHeader = (title: string) => ({ headerShown: true, title });
const withNavHeader = { headerShown: true, header: () => <NavHeader noNotifications /> };
const songbookOrders = {
  headerShown: true,
  header: () => <NavHeader headerTitle={translate('screens_titles.songbook_screen')} noNotifications />,
};

const score = [lazyScreen(main.score, () => import('@/screens/score/ScoreScreenContainer'), withoutSwipeBack)];

const browse = [
  lazyScreen(main.allHubs, () => import('@/screens/explore/hubs/ScreenHubs')),
  lazyScreen(main.hubMain, () => import('@/screens/explore/hubs/ScreenHub')),
  lazyScreen(main.scoreRecently, () => import('@/screens/explore/recentlyViewed/ScreenScoreRecentlyContainer')),
  lazyScreen(main.artist, () => import('@/screens/artist/ArtistScreenContainer')),
  lazyScreen(main.songSheetmusic, () => import('@/screens/artist/CompositionScreenContainer')),
];

const library = [
  lazyScreen(main.myProfileFavorites, () => import('@/screens/library/ScreenFavorites')),
  lazyScreen(main.mySheetmusic, () => import('@/screens/library/ScreenMyScores')),
  lazyScreen(main.songBook, () => import('@/screens/library/SongBookScreenFunc')),
  lazyScreen(main.songBookOrders, () => import('@/screens/library/SongbookOrdersScreen'), songbookOrders),
  lazyScreen(main.profileSet, () => import('@/screens/sets/UserSetsScreenContainer')),
  lazyScreen(main.profileSheetMusic, () => import('@/screens/sets/UserSetScreenContainer')),
  lazyScreen(main.addSet, () => import('@/screens/sets/UserAddSetContainer')),
  lazyScreen(main.createEditSet, () => import('@/screens/sets/UserCreateEditSetContainer')),
];

const courses = [
  lazyScreen(main.courseMain, () => import('@/screens/courses/course/ScreenCourse')),
  lazyScreen(main.searchCourses, () => import('@/screens/courses/ScreenSearchCourses')),
];

const ebook = lazyScreen(main.ebookWebView, () => import('@/screens/ebooks/reader/EbookWebViewScreen'), withNavHeader);

const ebooks = [
  ebook,
  { ...ebook, name: main.ebookCurrent },
  lazyScreen(ebooksScreens.ebookDetailsStack, () => import('@/screens/ebooks/details/EbooksDetailsScreen')),
  lazyScreen(ebooksScreens.ebooksCategoryMain, () => import('@/screens/ebooks/lists/EbooksCategoryScreen')),
  lazyScreen(ebooksScreens.ebooksFavoriteScreen, () => import('@/screens/ebooks/lists/EbooksFavoriteScreen')),
  lazyScreen(ebooksScreens.ebooksSimilarScreen, () => import('@/screens/ebooks/lists/EbooksSimilarScreen')),
  lazyScreen(ebooksScreens.ebooksDigitalPromo, () => import('@/screens/ebooks/EbooksDigitalPromoScreen'), {
    animation: 'slide_from_bottom',
  }),
];

const practice = [
  lazyScreen(
    main.autoGradeOnboardingScreen,
    () => import('@/screens/autograde/onboarding/AutoGradeOnboardingScreen'),
    withoutSwipeBack,
  ),
  lazyScreen(main.autogradeScreen, () => import('@/screens/autograde/AutogradeScreen'), withoutSwipeBack),
  lazyScreen(main.pedalSettings, () => import('@/screens/pedal/BluetoothPedalScreen')),
  lazyScreen(main.pedalFeedback, () => import('@/screens/pedal/FeedbackPedalScreen')),
];

const debug = [
  lazyScreen(main.debug, () => import('@/screens/debug/DebugScreen'), withStackHeader('Debug')),
  lazyScreen(main.debugAnalytics, () => import('@/screens/debug/DebugAnalyticsScreen'), withStackHeader('Events')),
  lazyScreen(main.debugEvent, () => import('@/screens/debug/DebugEventScreen'), withStackHeader('Event')),
  lazyScreen(main.debugApi, () => import('@/screens/debug/DebugApiScreen'), withStackHeader('Requests')),
  lazyScreen(main.debugRequest, () => import('@/screens/debug/DebugRequestScreen'), withStackHeader('Request')),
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
