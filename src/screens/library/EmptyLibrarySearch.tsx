import { getIsOffline, useReconnection } from '@/core';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { useValues } from '@/store';
import { images, LoadingError, NoMatches, SecondaryButton } from '@/ui';

interface Props {
  /** The catalogue couldn't be asked. */
  hasFailed: boolean;
  onRetry: () => void;
}

/** Without a network the catalogue hasn't been searched; a file of the user's own can still be opened. */
export function EmptyLibrarySearch({ hasFailed, onRetry }: Props) {
  const [isOffline] = useValues([getIsOffline]);
  useReconnection(() => hasFailed && onRetry());
  if (!isOffline) return hasFailed ? <LoadingError onRetry={onRetry} /> : <NoMatches />;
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
