import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { reportScoreClick } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { checkConnectionUnlessSaved } from '@/modules/songbook/checkConnectionUnlessSaved';

const createOpener = (event?: Record<string, unknown>, params?: object) => (score: ScoreRecord) => {
  if (!checkConnectionUnlessSaved(score)) return;
  reportScoreClick(score, event);
  NavigationService.navigate(Screen.score, { score, ...params });
};

export const openLibraryScore = createOpener();
export const openFavoriteScore = createOpener({ screen: 'LibraryScores' }, { isFavorite: true });
