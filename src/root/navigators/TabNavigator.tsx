import type { ComponentType } from 'react';
import { createBottomTabNavigator } from '@react-navigation/bottom-tabs';
import { screenLayout } from '@/modules/navigation/ScreenLayout';
import {
  coursesScreens,
  ebooksScreens,
  libraryScreens,
  type ScreenName,
  tabNavigators as tabs,
} from '@/modules/navigation/screenNames';
import { type ScreenEntry, StackNavigator } from '@/modules/navigation/StackNavigator';
import { ExploreNavigator } from '@/screens/explore/ExploreNavigator';
import { profileStack } from './communityScreens';
import { lazyScreen } from './lazyScreen';
import { TabBarComponent } from './TabBarComponent';

const ScreenLibrary = lazyScreen(() => import('@/screens/library/ScreenLibrary'), 'ScreenLibrary');
const ScreenCourses = lazyScreen(() => import('@/screens/courses/ScreenCourses'), 'ScreenCourses');
const EbooksMainScreen = lazyScreen(() => import('@/screens/ebooks/catalogue/EbooksMainScreen'), 'EbooksMainScreen');

const screenOptions = { headerShown: false };
const createTab =
  (...screens: ScreenEntry[]) =>
  () => <StackNavigator screenOptions={screenOptions} screens={screens} />;

const CoursesNavigator = createTab({ name: coursesScreens.coursesMain, component: ScreenCourses });
const EbookNavigator = createTab({ name: ebooksScreens.ebooksMain, component: EbooksMainScreen });
const LibraryNavigator = createTab({ name: libraryScreens.libraryMain, component: ScreenLibrary });
const ProfileNavigator = createTab(...profileStack);

/** In the order of the bar. */
const tabStack: { name: ScreenName; component: ComponentType }[] = [
  { name: tabs.browse, component: ExploreNavigator },
  { name: tabs.learn, component: CoursesNavigator },
  { name: tabs.ebooks, component: EbookNavigator },
  { name: tabs.library, component: LibraryNavigator },
  { name: tabs.profile, component: ProfileNavigator },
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
