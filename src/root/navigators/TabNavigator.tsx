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
import { tabHeader } from '@/modules/navigation/tabHeader';
import { ExploreNavigator } from '@/screens/explore/ExploreNavigator';
import { profileStack } from './communityScreens';
import { lazyBelowHeader } from './lazyScreen';
import { TabBarComponent } from './TabBarComponent';

const ScreenLibrary = lazyBelowHeader(() => import('@/screens/library/ScreenLibrary'), 'ScreenLibrary');
const ScreenCourses = lazyBelowHeader(() => import('@/screens/courses/ScreenCourses'), 'ScreenCourses');
const EbooksMainScreen = lazyBelowHeader(
  () => import('@/screens/ebooks/catalogue/EbooksMainScreen'),
  'EbooksMainScreen',
);

const screenOptions = { headerShown: false };
const createTab =
  (...screens: ScreenEntry[]) =>
  () => <StackNavigator screenOptions={screenOptions} screens={screens} />;

const CoursesNavigator = createTab({ name: coursesScreens.coursesMain, component: ScreenCourses, options: tabHeader });
const EbookNavigator = createTab({ name: ebooksScreens.ebooksMain, component: EbooksMainScreen, options: tabHeader });
const LibraryNavigator = createTab({ name: libraryScreens.libraryMain, component: ScreenLibrary, options: tabHeader });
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
