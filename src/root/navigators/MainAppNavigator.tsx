/*
 * Assembles the stack that holds the tabs and the screens that cover them. createScreen turns a
 * name, an import and options into an entry; the entries are grouped by topic, and the groups are
 * joined behind the tab entry. The lists are built once, when this module loads, while the code of
 * the lazy screens follows on first use.
 */
import { translate } from '@/locale';
import { NavHeader } from '@/modules/navigation/NavHeader';
import { ebooksScreens, mainAppScreens as main } from '@/modules/navigation/screenNames';
import { type ScreenEntry, StackNavigator } from '@/modules/navigation/StackNavigator';
import { communityScreens } from './communityScreens';
import { createScreen } from './createScreen';
import { TabNavigator } from './TabNavigator';

/**
 * No header by default. The options of a single screen take precedence over this, which is how the
 * ones below turn it on.
 */
const screenOptions = { headerShown: false };
/**
 * Turns off the swipe only. The Android back button still works, as RootNavigator handles it.
 */
const withoutSwipeBack = { gestureEnabled: false };
/**
 * With headerShown set, as in the two constants below, createScreen adds no header of its own
 * above a loading error. Otherwise there would be two.
 */
const withStackHeader = (title: string) => ({ headerShown: true, title });
const withNavHeader = { headerShown: true, header: () => <NavHeader noNotifications /> };
const withSongbookHeader = {
  headerShown: true,
  // translate is called as the header renders, not when this module loads, so the title isn't
  // fixed to the language of that moment.
  header: () => <NavHeader headerTitle={translate('screens_titles.songbook_screen')} noNotifications />,
};

const scoreScreens = [createScreen(main.score, () => import('@/screens/score/ScoreScreenContainer'), withoutSwipeBack)];

/**
 * The bundler needs a literal path in each import(), so the paths can't be built from the names.
 * The arrow function around it holds the load back until the screen is used, and the file has to
 * have a default export.
 */
const browseScreens = [
  createScreen(main.allHubs, () => import('@/screens/explore/hubs/ScreenHubs')),
  createScreen(main.hubMain, () => import('@/screens/explore/hubs/ScreenHub')),
  createScreen(main.scoreRecently, () => import('@/screens/explore/recentlyViewed/ScreenScoreRecentlyContainer')),
  createScreen(main.artist, () => import('@/screens/artist/ArtistScreenContainer')),
  createScreen(main.songSheetmusic, () => import('@/screens/artist/CompositionScreenContainer')),
];

const libraryScreens = [
  createScreen(main.myProfileFavorites, () => import('@/screens/library/ScreenFavorites')),
  createScreen(main.mySheetmusic, () => import('@/screens/library/ScreenMyScores')),
  createScreen(main.songBook, () => import('@/screens/library/SongBookScreenFunc')),
  createScreen(main.songBookOrders, () => import('@/screens/library/SongbookOrdersScreen'), withSongbookHeader),
  createScreen(main.profileSet, () => import('@/screens/sets/UserSetsScreenContainer')),
  createScreen(main.profileSheetMusic, () => import('@/screens/sets/UserSetScreenContainer')),
  createScreen(main.addSet, () => import('@/screens/sets/UserAddSetContainer')),
  createScreen(main.createEditSet, () => import('@/screens/sets/UserCreateEditSetContainer')),
];

const courseScreens = [
  createScreen(main.courseMain, () => import('@/screens/courses/course/ScreenCourse')),
  createScreen(main.searchCourses, () => import('@/screens/courses/ScreenSearchCourses')),
];

const ebookReader = createScreen(
  main.ebookWebView,
  () => import('@/screens/ebooks/reader/EbookWebViewScreen'),
  withNavHeader,
);

/**
 * The copy named ebookCurrent has the same lazy component and header as ebookReader, so code
 * loaded for one route serves the other. Its name has to follow the spread, or main.ebookWebView
 * would overwrite it.
 */
const bookScreens = [
  ebookReader,
  { ...ebookReader, name: main.ebookCurrent },
  createScreen(ebooksScreens.ebookDetailsStack, () => import('@/screens/ebooks/details/EbooksDetailsScreen')),
  createScreen(ebooksScreens.ebooksCategoryMain, () => import('@/screens/ebooks/lists/EbooksCategoryScreen')),
  createScreen(ebooksScreens.ebooksFavoriteScreen, () => import('@/screens/ebooks/lists/EbooksFavoriteScreen')),
  createScreen(ebooksScreens.ebooksSimilarScreen, () => import('@/screens/ebooks/lists/EbooksSimilarScreen')),
  createScreen(ebooksScreens.ebooksDigitalPromo, () => import('@/screens/ebooks/EbooksDigitalPromoScreen'), {
    animation: 'slide_from_bottom',
  }),
];

const practiceScreens = [
  createScreen(
    main.autoGradeOnboardingScreen,
    () => import('@/screens/autograde/onboarding/AutoGradeOnboardingScreen'),
    withoutSwipeBack,
  ),
  createScreen(main.autogradeScreen, () => import('@/screens/autograde/AutogradeScreen'), withoutSwipeBack),
  createScreen(main.pedalSettings, () => import('@/screens/pedal/BluetoothPedalScreen')),
  createScreen(main.pedalFeedback, () => import('@/screens/pedal/FeedbackPedalScreen')),
];

const debugScreens = [
  createScreen(main.debug, () => import('@/screens/debug/DebugScreen'), withStackHeader('Debug')),
  createScreen(main.debugAnalytics, () => import('@/screens/debug/DebugAnalyticsScreen'), withStackHeader('Events')),
  createScreen(main.debugEvent, () => import('@/screens/debug/DebugEventScreen'), withStackHeader('Event')),
  createScreen(main.debugApi, () => import('@/screens/debug/DebugApiScreen'), withStackHeader('Requests')),
  createScreen(main.debugRequest, () => import('@/screens/debug/DebugRequestScreen'), withStackHeader('Request')),
];

/** The tabs, and the screens that open above them. */
const mainAppStack: ScreenEntry[] = [
  { name: main.tabNavigator, component: TabNavigator },
  ...scoreScreens,
  ...browseScreens,
  ...libraryScreens,
  ...courseScreens,
  ...bookScreens,
  ...practiceScreens,
  ...communityScreens,
  ...debugScreens,
];

/**
 * The stack has to stay outside the component: entries created during a render would have new
 * component types, and React would remount their screens.
 */
export const MainAppNavigator = () => <StackNavigator screenOptions={screenOptions} screens={mainAppStack} />;
