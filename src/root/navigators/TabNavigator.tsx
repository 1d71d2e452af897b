/*
 * Gives each tab a stack of its own and shows the tabs in the order of tabNames, with
 * TabBarComponent as their bar. Screens in these stacks open within their tab, and each stack
 * keeps its own history. Screens that should cover the tab bar belong in the stack of
 * MainAppNavigator instead.
 */
import type { ComponentType } from 'react';
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { screenLayout } from '@/modules/navigation/ScreenLayout';
import { coursesScreens, ebooksScreens, libraryScreens, tabNavigators as tabs } from '@/modules/navigation/screenNames';
import { type ScreenEntry, StackNavigator } from '@/modules/navigation/StackNavigator';
import { tabHeaderOptions } from '@/modules/navigation/tabHeaderOptions';
import { ExploreNavigator } from '@/screens/explore/ExploreNavigator';
import { profileStack } from './communityScreens';
import { createScreen } from './createScreen';
import { TabBarComponent } from './TabBarComponent';
import { type TabName, tabNames } from './tabNames';

const screenOptions = { headerShown: false };
/**
 * Call this only at module level. Each call returns a new component type, so a call during
 * rendering would remount the tab and lose its history.
 */
const createTab =
  (...screens: ScreenEntry[]) =>
  () => <StackNavigator screenOptions={screenOptions} screens={screens} />;

const CoursesNavigator = createTab(
  createScreen(coursesScreens.coursesMain, () => import('@/screens/courses/ScreenCourses'), tabHeaderOptions),
);
const EbookNavigator = createTab(
  createScreen(ebooksScreens.ebooksMain, () => import('@/screens/ebooks/catalogue/EbooksMainScreen'), tabHeaderOptions),
);
const LibraryNavigator = createTab(
  createScreen(libraryScreens.libraryMain, () => import('@/screens/library/ScreenLibrary'), tabHeaderOptions),
);
const ProfileNavigator = createTab(...profileStack);

const navigators: Record<TabName, ComponentType> = {
  [tabs.browse]: ExploreNavigator,
  [tabs.learn]: CoursesNavigator,
  [tabs.ebooks]: EbookNavigator,
  [tabs.library]: LibraryNavigator,
  [tabs.profile]: ProfileNavigator,
};

const Tab = createBottomTabNavigator();

/**
 * Going back from another tab leads to the first in tabNames, Browse, and not to the tab visited
 * before. tabBar gets a function that returns an element, so that the hooks of TabBarComponent run
 * in a component of its own.
 */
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
