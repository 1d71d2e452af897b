import { NavigationService } from '@/modules/navigation/NavigationService';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { PageMessage } from '@/ui';

export const ComingMessage = ({ title = 'Coming soon' }: { title?: string }) => (
  <PageMessage icon="ic_logo" title={title} text="We’re still working on this page." />
);

/** Stands in for a page that isn't built yet. */
export function ComingScreen() {
  const isTab = NavigationService.useHasTabBar();
  useNavHeader(undefined, isTab);
  return <ComingMessage />;
}
