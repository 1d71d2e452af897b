import { openAppLink } from '@/modules/links/linking';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { createStateOutsideStore } from '@/store';

const links = createStateOutsideStore('device', () => ({
  deferredLink: undefined as string | undefined,
}));

const getRootRoutes = () => NavigationService.getState()?.routes.map(({ name }) => name) ?? [];

/** Opens a link. During the first tour, waits until the tour is over. */
export function openOrDeferLink(link: string) {
  if (getRootRoutes()[0] === Screen.tourInstall) links.deferredLink = link;
  else openAppLink(link);
}

/** Goes back to the main app or, if that isn't open yet, replaces the tour with it. Then opens the deferred link. */
export function leaveTour() {
  if (getRootRoutes().includes(Screen.app)) NavigationService.navigate(Screen.app);
  else NavigationService.replace(Screen.app);
  if (links.deferredLink) openAppLink(links.deferredLink);
  links.deferredLink = undefined;
}
