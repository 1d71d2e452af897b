import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import type { Thunk } from '@/store';

/** Opens the score that a link ends with. Its screen, there at once, loads the rest. */
export const handleOpenDeepLinkURL =
  (link: string, _source?: string): Thunk =>
  () => {
    const id = Number.parseInt(link.split('/').at(-1) ?? '', 10);
    if (id) NavigationService.navigate(Screen.score, { score: { id }, isDeepLink: true });
  };
