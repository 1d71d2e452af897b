/*
 * Defines the profile and community screens for two stacks: one list goes to MainAppNavigator,
 * where screens cover the tab bar, the other to the Profile tab, where the bar stays in place.
 */
import { mainAppScreens as main, profileScreens as profile } from '@/modules/navigation/screenNames';
import { tabHeaderOptions } from '@/modules/navigation/tabHeaderOptions';
import { createScreen } from './createScreen';

/**
 * Used in both lists, so the name that is opened decides where the screen appears:
 * main.profileMain covers the tabs, profile.profileMain stays within the Profile tab. The copy
 * shares the lazy component and options, so a change here affects both.
 */
const userProfile = createScreen(
  main.profileMain,
  () => import('@/screens/profile/user/UserProfileScreenContainerFunc'),
);
/**
 * Shared in the same way, as main.followers and profile.follower.
 */
const followers = createScreen(main.followers, () => import('@/screens/profile/user/UserFollowersScreen'));

/** Screens that open above the tabs. */
export const communityScreens = [
  userProfile,
  followers,
  createScreen(main.activity, () => import('@/screens/activity/ActivityScreenContainer')),
  createScreen(main.comments, () => import('@/screens/comments/CommentsScreen')),
  createScreen(main.userSetting, () => import('@/screens/profile/settings/ScreenSettingsContainer')),
];

/** Screens that open within the Profile tab. */
export const profileStack = [
  createScreen(profile.myProfileMain, () => import('@/screens/profile/ProfileScreenContainer'), tabHeaderOptions),
  createScreen(profile.about, () => import('@/screens/profile/AboutScreenContainer')),
  createScreen(profile.engineerMenu, () => import('@/screens/debug/EngineerMenuScreen')),
  createScreen(profile.ab, () => import('@/screens/debug/ABScreen'), {
    headerShown: true,
    title: 'A/B Experiments',
  }),
  { ...userProfile, name: profile.profileMain },
  { ...followers, name: profile.follower },
  createScreen(
    profile.activityNotifications,
    () => import('@/screens/profile/settings/ScreenActivityNotificationsContainerFunc'),
  ),
  createScreen(
    profile.notificationSettings,
    () => import('@/screens/profile/settings/NotificationSettingsScreenContainerFunc'),
  ),
];
