import { getIsOffline, useOnReconnect } from '@/core';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { useValues } from '@/store';
import { images, LoadingError, NoMatches, SecondaryButton } from '@/ui';

interface Props {
  /** Whether searching the catalog has failed. */
  hasFailed: boolean;
  onRetry: () => void;
}

/** Shown if a search finds nothing or fails. Offline, a button opens the songbook, where the user can open a file. */
export function EmptyLibrarySearch({ hasFailed, onRetry }: Props) {
  const [isOffline] = useValues([getIsOffline]);
  useOnReconnect(() => hasFailed && onRetry());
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
