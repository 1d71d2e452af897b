/*
 * Gives a component a callback that reports a tap on a recently viewed score and then opens it
 * with the navigate function of useAppNavigation.
 */
import { useCallback } from 'react';
import { getRecentlyScores } from '@/legacy/commonScores';
import { recentlyViewedEventContext } from '@/modules/explore/recentlyViewed';
import { reportResultClick } from '@/modules/explore/resultEvents';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { reportScoreClick } from '@/modules/score/scoreEvents';
import type { VLScore } from '@/records/VLScore';
import { getStoreValue } from '@/store';

export function useOpenRecentScore() {
  const { navigate } = useAppNavigation();
  return useCallback(
    (score: VLScore) => {
      reportScoreClick(score);
      // The list is read from the store at the moment of the tap, so the callback doesn't depend
      // on it and keeps its identity when it changes.
      reportResultClick(score, getStoreValue(getRecentlyScores), recentlyViewedEventContext);
      navigate(Screen.score, { score });
    },
    [navigate],
  );
}
