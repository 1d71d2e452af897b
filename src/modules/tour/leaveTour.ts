import { openAppLink } from '@/modules/links/linking';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { createModuleState } from '@/store';

const links = createModuleState('device', () => ({
  waitingLink: undefined as string | undefined,
}));

const getRootRoutes = () => NavigationService.getState()?.routes.map(({ name }) => name) ?? [];

/** The link that brought a newcomer here waits until the first tour is over. */
export function openLinkAfterTour(link: string) {
  if (getRootRoutes()[0] === Screen.tourInstall) links.waitingLink = link;
  else openAppLink(link);
}

/** On to the main app: back to it when the tour was opened from there, else in the tour's place. */
export function leaveTour() {
  if (getRootRoutes().includes(Screen.app)) NavigationService.navigate(Screen.app);
  else NavigationService.replace(Screen.app);
  if (links.waitingLink) openAppLink(links.waitingLink);
  links.waitingLink = undefined;
}
