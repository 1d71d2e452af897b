import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import type { Thunk } from '@/store';

/** Opens the score whose id is at the end of the link. The score screen opens at once and loads everything else. */
export const handleOpenDeepLinkURL =
  (link: string, _source?: string): Thunk =>
  () => {
    const id = Number.parseInt(link.split('/').at(-1) ?? '', 10);
    if (id) NavigationService.navigate(Screen.score, { score: { id }, isDeepLink: true });
  };
