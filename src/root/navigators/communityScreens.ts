import { mainAppScreens as main, profileScreens as profile } from '@/modules/navigation/screenNames';
import type { ScreenEntry } from '@/modules/navigation/StackNavigator';
import { tabHeaderOptions } from '@/modules/navigation/tabHeaderOptions';
import { lazyScreen, lazyScreenWithoutHeader } from './lazyScreen';

const UserProfileScreenContainerFunc = lazyScreen(
  () => import('@/screens/profile/user/UserProfileScreenContainerFunc'),
  'UserProfileScreenContainerFunc',
);
const FollowersScreen = lazyScreen(() => import('@/screens/profile/user/UserFollowersScreen'), 'UserFollowersScreen');
const loadSettings = () => import('@/screens/profile/settings/ScreenSettingsContainer');
const loadNotificationScreens = () => import('@/screens/profile/settings/notificationScreens');

/** Above the tabs. */
export const communityScreens: ScreenEntry[] = [
  { name: main.profileMain, component: UserProfileScreenContainerFunc },
  { name: main.followers, component: FollowersScreen },
  {
    name: main.activity,
    component: lazyScreen(() => import('@/screens/activity/ActivityScreenContainer'), 'ActivityScreenContainer'),
  },
  { name: main.comments, component: lazyScreen(() => import('@/screens/comments/CommentsScreen'), 'CommentsScreen') },
  { name: main.userSetting, component: lazyScreen(loadSettings, 'ScreenSettingsContainer') },
];

/** Within the Profile tab. */
export const profileStack: ScreenEntry[] = [
  {
    name: profile.myProfileMain,
    component: lazyScreenWithoutHeader(
      () => import('@/screens/profile/ProfileScreenContainer'),
      'ProfileScreenContainer',
    ),
    options: tabHeaderOptions,
  },
  {
    name: profile.about,
    component: lazyScreen(() => import('@/screens/profile/AboutScreenContainer'), 'AboutScreenContainer'),
  },
  {
    name: profile.engineerMenu,
    component: lazyScreen(() => import('@/screens/debug/EngineerMenuScreen'), 'EngineerMenuScreen'),
  },
  {
    name: profile.ab,
    component: lazyScreenWithoutHeader(() => import('@/screens/debug/ABScreen'), 'ABScreen'),
    options: { headerShown: true, title: 'A/B Experiments' },
  },
  { name: profile.profileMain, component: UserProfileScreenContainerFunc },
  { name: profile.follower, component: FollowersScreen },
  {
    name: profile.activityNotifications,
    component: lazyScreen(loadNotificationScreens, 'ScreenActivityNotificationsContainerFunc'),
  },
  {
    name: profile.notificationSettings,
    component: lazyScreen(loadNotificationScreens, 'NotificationSettingsScreenContainerFunc'),
  },
];
