import type { ComponentType } from 'react';
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { screenLayout } from '@/modules/navigation/ScreenLayout';
import {
  coursesScreens,
  ebooksScreens,
  libraryScreens,
  profileScreens as profile,
  type ScreenName,
  tabNavigators as tabs,
} from '@/modules/navigation/screenNames';
import { type ScreenEntry, StackNavigator } from '@/modules/navigation/StackNavigator';
import { ComingScreen } from '@/screens/coming/ComingScreen';
import { ExploreNavigator } from '@/screens/explore/ExploreNavigator';
import { ProfileScreen } from '@/screens/profile/ProfileScreen';
import { lazyScreen } from './lazyScreen';
import { TabBarComponent } from './TabBarComponent';

const ScreenLibrary = lazyScreen(() => import('@/screens/library/ScreenLibrary'), 'ScreenLibrary');
const ScreenCourses = lazyScreen(() => import('@/screens/courses/ScreenCourses'), 'ScreenCourses');
const ABScreen = lazyScreen(() => import('@/screens/debug/ABScreen'), 'ABScreen');
const EbooksMainScreen = lazyScreen(() => import('@/screens/ebooks/catalogue/EbooksMainScreen'), 'EbooksMainScreen');
const EngineerMenuScreen = lazyScreen(() => import('@/screens/debug/EngineerMenuScreen'), 'EngineerMenuScreen');

const screenOptions = { headerShown: false };
const createTab =
  (...screens: ScreenEntry[]) =>
  () => <StackNavigator screenOptions={screenOptions} screens={screens} />;

/** In the order of the bar. */
const tabStack: { name: ScreenName; component: ComponentType }[] = [
  { name: tabs.browse, component: ExploreNavigator },
  { name: tabs.learn, component: createTab({ name: coursesScreens.coursesMain, component: ScreenCourses }) },
  { name: tabs.ebooks, component: createTab({ name: ebooksScreens.ebooksMain, component: EbooksMainScreen }) },
  { name: tabs.library, component: createTab({ name: libraryScreens.libraryMain, component: ScreenLibrary }) },
  {
    name: tabs.profile,
    component: createTab(
      { name: profile.myProfileMain, component: ProfileScreen },
      { name: profile.ab, component: ABScreen, options: { headerShown: true } },
      { name: profile.about, component: ComingScreen },
      { name: profile.activityNotifications, component: ComingScreen },
      { name: profile.engineerMenu, component: EngineerMenuScreen },
      { name: profile.follower, component: ComingScreen },
      { name: profile.notificationSettings, component: ComingScreen },
      { name: profile.profileMain, component: ComingScreen },
    ),
  },
];

const Tab = createBottomTabNavigator();

export const TabNavigator = () => (
  <Tab.Navigator
    backBehavior="firstRoute"
    screenLayout={screenLayout}
    screenOptions={screenOptions}
    tabBar={(props) => <TabBarComponent {...props} />}
  >
    {tabStack.map(({ name, component }) => (
      <Tab.Screen key={name} name={name} component={component} />
    ))}
  </Tab.Navigator>
);
