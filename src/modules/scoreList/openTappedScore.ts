/*
 * Reports the tap on a score, then opens the score's screen with the whole record as its
 * parameter.
 */
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { reportScoreClick } from '@/modules/score/scoreEvents';
import type { ScoreRecord } from '@/modules/score/scoreRecord';

export function openTappedScore(score: ScoreRecord) {
  reportScoreClick(score);
  NavigationService.navigate(Screen.score, { score });
}
