/*
 * Builds two score openers from one function; they differ only in the event fields and route
 * params bound to them.
 */
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { reportScoreClick } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { checkCanOpenScore } from '@/modules/songbook/checkCanOpenScore';

const createOpener = (event?: Record<string, unknown>, params?: object) => (score: ScoreRecord) => {
  // This check gives its answer at once, and a refused score is neither reported nor opened.
  if (!checkCanOpenScore(score)) return;
  reportScoreClick(score, event);
  NavigationService.navigate(Screen.score, { score, ...params });
};

export const openScore = createOpener();
export const openFavoriteScore = createOpener({ screen: 'LibraryScores' }, { isFavorite: true });
