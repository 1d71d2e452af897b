import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { reportScoreClick } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { checkCanOpen } from '@/modules/songbook/checkCanOpen';

const createOpener = (event?: Record<string, unknown>, params?: object) => (score: ScoreRecord) => {
  if (!checkCanOpen(score)) return;
  reportScoreClick(score, event);
  NavigationService.navigate(Screen.score, { score, ...params });
};

export const openScore = createOpener();
export const openFavorite = createOpener({ screen: 'LibraryScores' }, { isFavorite: true });
