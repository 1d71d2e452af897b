import { getIsOffline } from '@/core';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { useValues } from '@/store';
import { images, NoMatches, SecondaryButton } from '@/ui';

/** Without a network the catalogue hasn't been searched; a file of the user's own can still be opened. */
export function EmptyLibrarySearch() {
  const [isOffline] = useValues([getIsOffline]);
  if (!isOffline) return <NoMatches />;
  return (
    <NoMatches text="search.empty_offline">
      <SecondaryButton
        text="Upload now"
        icon={images.plusMd}
        onPress={() => NavigationService.navigate(Screen.songBook)}
      />
    </NoMatches>
  );
}
