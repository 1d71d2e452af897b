import { exploreScreens } from '@/modules/navigation/screenNames';
import { StackNavigator } from '@/modules/navigation/StackNavigator';
import { tabHeader } from '@/modules/navigation/tabHeader';
import { ScreenExplore } from './ScreenExplore';

const exploreStack = [{ name: exploreScreens.browseMain, component: ScreenExplore, options: tabHeader }];

export const ExploreNavigator = () => <StackNavigator screens={exploreStack} />;
