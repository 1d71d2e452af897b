/** Names of routes, grouped by navigator. Don't change their spelling, since links and analytics events use them. */
export const appNavigators = {
  start: 'Start',
  app: 'App',
  tourInstall: 'TourInstall',
  tourUpdate: 'TourUpdate',
  AuthStackScreen: 'AuthStackScreen',
} as const;

/** The top-level routes, for the configuration of links. */
export const NavigatorName = {
  AppNavigator: appNavigators.app,
  StartNavigator: appNavigators.start,
  TourInstallNavigator: appNavigators.tourInstall,
  TourUpdateNavigator: appNavigators.tourUpdate,
} as const;

/**
 * Same key and same route name as `appNavigators.start`, so the two collapse into one entry in
 * `Screen`.
 */
export const startScreens = { start: 'Start' } as const;

/**
 * Code uses the keys, routes use the values, and the two can differ: `score` is 'ScoreMain' and
 * `mySheetmusic` is 'MyProfileSheetmusic'. `tabNavigator` is the one entry here that
 * `pushOnNavigate` counts as a navigator, so `navigate` goes back to it instead of pushing another
 * one.
 */
export const mainAppScreens = {
  tabNavigator: 'TabNavigator',
  activity: 'Activity',
  addSet: 'AddSet',
  allHubs: 'AllHubs',
  artist: 'Artist',
  createEditSet: 'CreateEditSet',
  comments: 'Comments',
  courseCommentThread: 'CourseCommentThread',
  courseMain: 'CourseMain',
  followers: 'Followers',
  myProfileFavorites: 'MyProfileFavorites',
  mySheetmusic: 'MyProfileSheetmusic',
  hubMain: 'HubMain',
  profileMain: 'ProfileMain',
  profileSet: 'ProfileSet',
  pedalSettings: 'PedalSettings',
  pedalFeedback: 'FeedbackPedal',
  profileSheetMusic: 'ProfileSheetmusic',
  searchCourses: 'CoursesSearch',
  score: 'ScoreMain',
  scoreRecently: 'ScoreRecently',
  songBook: 'LibrarySongbook',
  songBookOrders: 'LibrarySongbookOrders',
  songSheetmusic: 'SongSheetmusic',
  userSetting: 'ScreenSettingsId',
  debug: 'Debug',
  debugAnalytics: 'DebugAnalytics',
  debugEvent: 'DebugEvent',
  debugApi: 'DebugApi',
  debugRequest: 'DebugRequest',
  ebookCurrent: 'EbookCurrent',
  ebookWebView: 'EbookWebView',
  autoGradeOnboardingScreen: 'AutoGradeOnboardingScreen',
  autogradeScreen: 'AutogradeScreen',
} as const;

/**
 * Unlike `mainAppScreens.tabNavigator`, these names aren't in the set of navigators in
 * `pushOnNavigate`, which therefore handles them like ordinary screens.
 */
export const tabNavigators = {
  browse: 'BrowseTab',
  learn: 'LearnTab',
  library: 'LibraryTab',
  ebooks: 'EbooksTab',
  feed: 'FeedTab',
  profile: 'ProfileTab',
} as const;

export const exploreScreens = { browseMain: 'BrowseMain' } as const;
export const coursesScreens = { coursesMain: 'CoursesMain' } as const;
export const libraryScreens = { libraryMain: 'LibraryMain' } as const;
export const feedScreens = { feedMain: 'FeedMain' } as const;

/**
 * Only some values match their keys. Singular and plural are different routes: 'SongbooksMain' is
 * `ebooksMain`, while 'SongbookMain' is `ebookDetails`.
 */
export const ebooksScreens = {
  ebooksMain: 'SongbooksMain',
  ebooksCategoryMain: 'ebooksCategoryMain',
  ebooksReviewsScreen: 'ebooksReviewsScreen',
  ebookDetails: 'SongbookMain',
  ebookDetailsStack: 'SongbookMainStack',
  ebooksFavoriteScreen: 'SongbooksFavorite',
  ebooksSimilarScreen: 'SongbooksSimilar',
  ebooksDigitalPromo: 'ebooksDigitalPromo',
} as const;

/**
 * `createEditSet`, `profileMain` and `profileSet` are also in `mainAppScreens`, with the same
 * values. Keep them equal: `Screen` spreads this object later, so a value changed only here would
 * replace the other one there.
 */
export const profileScreens = {
  myProfileMain: 'MyProfileMain',
  ab: 'AB',
  about: 'About',
  activityNotifications: 'ActivityNotifications',
  createEditSet: 'CreateEditSet',
  engineerMenu: 'EngineerMenu',
  follower: 'Follower',
  notificationSettings: 'NotificationSettings',
  profileMain: 'ProfileMain',
  profileSet: 'ProfileSet',
  profileSheetmusic: 'ProfileSheetmusic',
} as const;

/**
 * 'TourInstall' is also the name of a navigator in `appNavigators`. `pushOnNavigate` compares
 * names only, so it treats this screen as that navigator.
 */
export const tourInstallScreens = { tourInstall: 'TourInstall', notifications: 'Notifications' } as const;
export const tourUpdateScreens = { tourUpdate: 'TourUpdate' } as const;

/**
 * Not to be confused with the singular `AuthStackScreen`, which is a route name of its own in
 * `appNavigators`.
 */
export const AuthStackScreens = {
  AuthPasswordScreen: 'AuthPasswordScreen',
  KoreanPrivacyComplianceScreen: 'KoreanPrivacyComplianceScreen',
} as const;

/** The names of all routes, for `navigate`. */
export const Screen = {
  ...appNavigators,
  ...startScreens,
  ...mainAppScreens,
  ...feedScreens,
  ...exploreScreens,
  ...libraryScreens,
  ...profileScreens,
  ...coursesScreens,
  ...tourInstallScreens,
  ...tourUpdateScreens,
  ...tabNavigators,
  ...AuthStackScreens,
  ...ebooksScreens,
} as const;

/**
 * A union of the route names, not of the keys: 'ScoreMain' belongs to it, 'score' doesn't. It
 * depends on `as const` above, without which it would widen to `string`.
 */
export type ScreenName = (typeof Screen)[keyof typeof Screen];
