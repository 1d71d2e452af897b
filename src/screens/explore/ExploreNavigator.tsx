import { NavHeader } from '@/modules/navigation/NavHeader';
import { exploreScreens } from '@/modules/navigation/screenNames';
import { StackNavigator } from '@/modules/navigation/StackNavigator';
import { BrowseScreen } from './BrowseScreen';

const options = { header: () => <NavHeader tab /> };
const exploreStack = [{ name: exploreScreens.browseMain, component: BrowseScreen, options }];

export const ExploreNavigator = () => <StackNavigator screens={exploreStack} />;
