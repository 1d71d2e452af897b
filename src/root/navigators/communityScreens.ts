import { mainAppScreens as main, profileScreens as profile } from '@/modules/navigation/screenNames';
import type { ScreenEntry } from '@/modules/navigation/StackNavigator';
import { tabHeaderOptions } from '@/modules/navigation/tabHeaderOptions';
import { createLazyScreen, createLazyScreenBelowHeader } from './createLazyScreen';

const UserProfileScreenContainerFunc = createLazyScreen(
  () => import('@/screens/profile/user/UserProfileScreenContainerFunc'),
  'UserProfileScreenContainerFunc',
);
const FollowersScreen = createLazyScreen(
  () => import('@/screens/profile/user/UserFollowersScreen'),
  'UserFollowersScreen',
);
const loadSettings = () => import('@/screens/profile/settings/ScreenSettingsContainer');
const loadNotificationScreens = () => import('@/screens/profile/settings/notificationScreens');

/** Screens that open above the tabs. */
export const communityScreens: ScreenEntry[] = [
  { name: main.profileMain, component: UserProfileScreenContainerFunc },
  { name: main.followers, component: FollowersScreen },
  {
    name: main.activity,
    component: createLazyScreen(() => import('@/screens/activity/ActivityScreenContainer'), 'ActivityScreenContainer'),
  },
  {
    name: main.comments,
    component: createLazyScreen(() => import('@/screens/comments/CommentsScreen'), 'CommentsScreen'),
  },
  { name: main.userSetting, component: createLazyScreen(loadSettings, 'ScreenSettingsContainer') },
];

/** Screens that open within the Profile tab. */
export const profileStack: ScreenEntry[] = [
  {
    name: profile.myProfileMain,
    component: createLazyScreenBelowHeader(
      () => import('@/screens/profile/ProfileScreenContainer'),
      'ProfileScreenContainer',
    ),
    options: tabHeaderOptions,
  },
  {
    name: profile.about,
    component: createLazyScreen(() => import('@/screens/profile/AboutScreenContainer'), 'AboutScreenContainer'),
  },
  {
    name: profile.engineerMenu,
    component: createLazyScreen(() => import('@/screens/debug/EngineerMenuScreen'), 'EngineerMenuScreen'),
  },
  {
    name: profile.ab,
    component: createLazyScreenBelowHeader(() => import('@/screens/debug/ABScreen'), 'ABScreen'),
    options: { headerShown: true, title: 'A/B Experiments' },
  },
  { name: profile.profileMain, component: UserProfileScreenContainerFunc },
  { name: profile.follower, component: FollowersScreen },
  {
    name: profile.activityNotifications,
    component: createLazyScreen(loadNotificationScreens, 'ScreenActivityNotificationsContainerFunc'),
  },
  {
    name: profile.notificationSettings,
    component: createLazyScreen(loadNotificationScreens, 'NotificationSettingsScreenContainerFunc'),
  },
];
