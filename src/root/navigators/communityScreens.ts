import { mainAppScreens as main, profileScreens as profile } from '@/modules/navigation/screenNames';
import { tabHeaderOptions } from '@/modules/navigation/tabHeaderOptions';
import { lazyScreen } from './lazyScreen';

const userProfile = lazyScreen(main.profileMain, () => import('@/screens/profile/user/UserProfileScreenContainerFunc'));
const followers = lazyScreen(main.followers, () => import('@/screens/profile/user/UserFollowersScreen'));

/** Screens that open above the tabs. */
export const communityScreens = [
  userProfile,
  followers,
  lazyScreen(main.activity, () => import('@/screens/activity/ActivityScreenContainer')),
  lazyScreen(main.comments, () => import('@/screens/comments/CommentsScreen')),
  lazyScreen(main.userSetting, () => import('@/screens/profile/settings/ScreenSettingsContainer')),
];

/** Screens that open within the Profile tab. */
export const profileStack = [
  lazyScreen(profile.myProfileMain, () => import('@/screens/profile/ProfileScreenContainer'), tabHeaderOptions),
  lazyScreen(profile.about, () => import('@/screens/profile/AboutScreenContainer')),
  lazyScreen(profile.engineerMenu, () => import('@/screens/debug/EngineerMenuScreen')),
  lazyScreen(profile.ab, () => import('@/screens/debug/ABScreen'), { headerShown: true, title: 'A/B Experiments' }),
  { ...userProfile, name: profile.profileMain },
  { ...followers, name: profile.follower },
  lazyScreen(
    profile.activityNotifications,
    () => import('@/screens/profile/settings/ScreenActivityNotificationsContainerFunc'),
  ),
  lazyScreen(
    profile.notificationSettings,
    () => import('@/screens/profile/settings/NotificationSettingsScreenContainerFunc'),
  ),
];
