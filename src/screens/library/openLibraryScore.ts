import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { reportScoreClick } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { checkConnectionUnlessSaved } from '@/modules/songbook/checkConnectionUnlessSaved';

async function openScreen(score: ScoreRecord, event?: Record<string, unknown>, params?: object) {
  if (!(await checkConnectionUnlessSaved(score))) return;
  reportScoreClick(score, event);
  NavigationService.navigate(Screen.score, { score, ...params });
}

export const openLibraryScore = (score: ScoreRecord) => void openScreen(score);
export const openFavoriteScore = (score: ScoreRecord) =>
  void openScreen(score, { screen: 'LibraryScores' }, { isFavorite: true });
