/*
 * Opens a score from the recently viewed list. The tap is reported first as a click on the score
 * and then as a click on a result of that list, and only then does the score screen open.
 */
import { getRecentlyScores } from '@/legacy/commonScores';
import { recentlyViewedEventContext } from '@/modules/explore/recentlyViewed';
import { reportResultClick } from '@/modules/explore/resultEvents';
import { NavigationService } from '@/modules/navigation/NavigationService';
import { Screen } from '@/modules/navigation/screenNames';
import { reportScoreClick } from '@/modules/score/scoreEvents';
import type { VLScore } from '@/records/VLScore';
import { getStoreValue } from '@/store';

export function openRecentScore(score: VLScore) {
  reportScoreClick(score);
  reportResultClick(score, getStoreValue(getRecentlyScores), recentlyViewedEventContext);
  NavigationService.navigate(Screen.score, { score });
}
