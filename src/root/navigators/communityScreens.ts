import { mainAppScreens as main, profileScreens as profile } from '@/modules/navigation/screenNames';
import type { ScreenEntry } from '@/modules/navigation/StackNavigator';
import { lazyScreen } from './lazyScreen';

const UserProfileScreen = lazyScreen(() => import('@/screens/profile/user/UserProfileScreen'), 'UserProfileScreen');
const FollowersScreen = lazyScreen(() => import('@/screens/profile/user/UserFollowersScreen'), 'UserFollowersScreen');
const loadSettings = () => import('@/screens/profile/settings/ScreenSettingsContainer');
const loadNotificationScreens = () => import('@/screens/profile/settings/notificationScreens');

/** Above the tabs. */
export const community: ScreenEntry[] = [
  { name: main.profileMain, component: UserProfileScreen },
  { name: main.followers, component: FollowersScreen },
  { name: main.activity, component: lazyScreen(() => import('@/screens/activity/ActivityScreen'), 'ActivityScreen') },
  { name: main.comments, component: lazyScreen(() => import('@/screens/comments/CommentsScreen'), 'CommentsScreen') },
  { name: main.userSetting, component: lazyScreen(loadSettings, 'ScreenSettingsContainer') },
];

/** Within the Profile tab. */
export const profileStack: ScreenEntry[] = [
  {
    name: profile.myProfileMain,
    component: lazyScreen(() => import('@/screens/profile/ProfileScreen'), 'ProfileScreen'),
  },
  { name: profile.about, component: lazyScreen(() => import('@/screens/profile/AboutScreen'), 'AboutScreen') },
  {
    name: profile.engineerMenu,
    component: lazyScreen(() => import('@/screens/debug/EngineerMenuScreen'), 'EngineerMenuScreen'),
  },
  {
    name: profile.ab,
    component: lazyScreen(() => import('@/screens/debug/ABScreen'), 'ABScreen'),
    options: { headerShown: true },
  },
  { name: profile.profileMain, component: UserProfileScreen },
  { name: profile.follower, component: FollowersScreen },
  {
    name: profile.activityNotifications,
    component: lazyScreen(loadNotificationScreens, 'ActivityNotificationsScreen'),
  },
  { name: profile.notificationSettings, component: lazyScreen(loadNotificationScreens, 'NotificationSettingsScreen') },
];
