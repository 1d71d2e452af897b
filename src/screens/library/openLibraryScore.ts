/*
 * Opens a score after a connection check that may take time and may refuse. Both openers return at
 * once and drop the promise, so a caller can't wait for the result.
 */
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { checkConnectionUnlessSaved } from '@/modules/score/saved/checkConnectionUnlessSaved';
import { reportScoreClick } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';

async function openScreen(score: ScoreRecord, event?: Record<string, unknown>, params?: object) {
  // A refusal ends here, before the click is reported.
  if (!(await checkConnectionUnlessSaved(score))) return;
  reportScoreClick(score, event);
  NavigationService.navigate(Screen.score, { score, ...params });
}

export const openLibraryScore = (score: ScoreRecord) => void openScreen(score);
export const openFavoriteScore = (score: ScoreRecord) =>
  void openScreen(score, { screen: 'LibraryScores' }, { isFavorite: true });
