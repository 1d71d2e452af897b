/*
 * Replaces an empty favorites list with a message and a button that leads to the Browse tab.
 * Without a network, the message differs and the button is disabled.
 */
import { getIsOffline } from '@/core';
import { translate } from '@/locale';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { useValues } from '@/store';
import { EmptyList, images, SecondaryButton } from '@/ui';
import { EmptyStateContainer } from './EmptyStateContainer';

/**
 * The browse screen is nested in the tab navigator, so the navigator is the target and the tab is
 * passed as its parameter.
 */
const openExplore = () => NavigationService.navigate(Screen.tabNavigator, { screen: Screen.browse });

export function EmptyFavoritesList() {
  const [isOffline] = useValues([getIsOffline]);
  return (
    <EmptyStateContainer>
      <EmptyList
        icon="scoreIcon"
        heading={translate('library.favorites.title')}
        subscription={translate(isOffline ? 'library.favorites.desc_offline' : 'library.favorites.desc')}
      />
      <SecondaryButton
        text={translate('library.favorites.search_btn_title')}
        icon={images.searchXs}
        disabled={isOffline}
        inactive={isOffline}
        onPress={openExplore}
      />
    </EmptyStateContainer>
  );
}
