import type { ComponentType } from 'react';
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { screenLayout } from '@/modules/navigation/ScreenLayout';
import { coursesScreens, ebooksScreens, libraryScreens, tabNavigators as tabs } from '@/modules/navigation/screenNames';
import { type ScreenEntry, StackNavigator } from '@/modules/navigation/StackNavigator';
import { tabHeaderOptions } from '@/modules/navigation/tabHeaderOptions';
import { ExploreNavigator } from '@/screens/explore/ExploreNavigator';
import { profileStack } from './communityScreens';
import { createLazyScreenBelowHeader } from './createLazyScreen';
import { TabBarComponent } from './TabBarComponent';
import { type TabName, tabNames } from './tabNames';

const ScreenLibrary = createLazyScreenBelowHeader(() => import('@/screens/library/ScreenLibrary'), 'ScreenLibrary');
const ScreenCourses = createLazyScreenBelowHeader(() => import('@/screens/courses/ScreenCourses'), 'ScreenCourses');
const EbooksMainScreen = createLazyScreenBelowHeader(
  () => import('@/screens/ebooks/catalogue/EbooksMainScreen'),
  'EbooksMainScreen',
);

const screenOptions = { headerShown: false };
const createTab =
  (...screens: ScreenEntry[]) =>
  () => <StackNavigator screenOptions={screenOptions} screens={screens} />;

const CoursesNavigator = createTab({
  name: coursesScreens.coursesMain,
  component: ScreenCourses,
  options: tabHeaderOptions,
});
const EbookNavigator = createTab({
  name: ebooksScreens.ebooksMain,
  component: EbooksMainScreen,
  options: tabHeaderOptions,
});
const LibraryNavigator = createTab({
  name: libraryScreens.libraryMain,
  component: ScreenLibrary,
  options: tabHeaderOptions,
});
const ProfileNavigator = createTab(...profileStack);

const navigators: Record<TabName, ComponentType> = {
  [tabs.browse]: ExploreNavigator,
  [tabs.learn]: CoursesNavigator,
  [tabs.ebooks]: EbookNavigator,
  [tabs.library]: LibraryNavigator,
  [tabs.profile]: ProfileNavigator,
};

const Tab = createBottomTabNavigator();

export const TabNavigator = () => (
  <Tab.Navigator
    backBehavior="firstRoute"
    screenLayout={screenLayout}
    screenOptions={screenOptions}
    tabBar={(props) => <TabBarComponent {...props} />}
  >
    {tabNames.map((name) => (
      <Tab.Screen key={name} name={name} component={navigators[name]} />
    ))}
  </Tab.Navigator>
);
