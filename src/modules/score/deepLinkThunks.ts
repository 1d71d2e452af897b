import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import type { Thunk } from '@/store';
import { showFetchScoreInfoErrorsPopup } from './scoreErrors';
import { downloadScoreFile } from './scoreFiles';
import { performGetScoreInfoRequest } from './scoreServices';

/** Opens the score that a link ends with. */
export const handleOpenDeepLinkURL =
  (link: string, _source?: string): Thunk<Promise<void>> =>
  async () => {
    const id = link.split('/').at(-1);
    if (!id) return;
    try {
      const { score } = await performGetScoreInfoRequest(parseInt(id, 10), 'ONLINE');
      await downloadScoreFile(score, 'ONLINE');
      NavigationService.navigate(Screen.score, { score, isDeepLink: true });
    } catch (error) {
      await showFetchScoreInfoErrorsPopup(error);
    }
  };
