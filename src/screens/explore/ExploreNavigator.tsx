import { exploreScreens } from '@/modules/navigation/screenNames';
import { StackNavigator } from '@/modules/navigation/StackNavigator';
import { BrowseScreen } from './BrowseScreen';

const exploreStack = [{ name: exploreScreens.browseMain, component: BrowseScreen }];

export const ExploreNavigator = () => <StackNavigator screens={exploreStack} />;
