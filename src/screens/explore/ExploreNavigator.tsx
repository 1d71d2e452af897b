import { NavHeader } from '@/modules/navigation/NavHeader';
import { exploreScreens } from '@/modules/navigation/screenNames';
import { StackNavigator } from '@/modules/navigation/StackNavigator';
import { ScreenExplore } from './ScreenExplore';

/** Stands from the start on: one that the screen brings itself would draw the first screen twice. */
const options = { header: () => <NavHeader tab /> };
const exploreStack = [{ name: exploreScreens.browseMain, component: ScreenExplore, options }];

export const ExploreNavigator = () => <StackNavigator screens={exploreStack} />;
