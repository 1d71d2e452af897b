/*
 * Gives the Browse tab a navigation stack of its own, which starts with a single screen and uses
 * the header options for tabs.
 */
import { exploreScreens } from '@/modules/navigation/screenNames';
import { StackNavigator } from '@/modules/navigation/StackNavigator';
import { tabHeaderOptions } from '@/modules/navigation/tabHeaderOptions';
import { ScreenExplore } from './ScreenExplore';

const exploreStack = [{ name: exploreScreens.browseMain, component: ScreenExplore, options: tabHeaderOptions }];

export const ExploreNavigator = () => <StackNavigator screens={exploreStack} />;
