/*
 * Shows the scores of the Browse tab and opens the one that is pressed. Scores come from the
 * store, pass through a hook that holds back added pages for one task, and then reach the
 * sectioned list. Pressing a score checks for a country block, reports the click and navigates
 * only after a thunk has allowed it.
 */
import { memo, useCallback, useEffect, useState } from 'react';
import {
  getBrowseEventContext,
  getSelectedBrowseFilters,
  getExploreScores,
  getIsExploreLoading,
  getIsFeedShown,
} from '@/modules/explore/exploreSelectors';
import { loadMoreExploreScores, reloadExplore, screenExploreThunks } from '@/modules/explore/exploreThunks';
import { reportResultClick } from '@/modules/explore/resultEvents';
import { useAppNavigation } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { usePullToRefresh } from '@/modules/scoreList/usePullToRefresh';
import { getSelectedSort } from '@/modules/search/searchSelectors';
import type { VLScore } from '@/records/VLScore';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, useActions, useValues } from '@/store';
import { presentAlert, useScrollToTopOnChange } from '@/ui';
import { NewEmptyList } from './NewEmptyList';
import { ScoreListHeader } from './ScoreListHeader';

interface Props {
  trackSearchResultClick: (position: number) => void;
}

/**
 * Created once, outside the component, so the list gets the same elements on each render.
 */
const header = <ScoreListHeader />;
const emptyList = <NewEmptyList />;

/** List of the Browse tab, with scores from the catalog or the user's personal feed. */
export const ScoreList = memo(function ScoreList({ trackSearchResultClick }: Props) {
  const [loadedScores, isLoading] = useValues([getExploreScores, getIsExploreLoading]);
  const scores = useDeferredPages(loadedScores);
  const actions = useActions({ loadMoreExploreScores });
  const refreshProps = usePullToRefresh(reloadExplore);
  // The scores themselves are not part of the query, so loading another page doesn't scroll the
  // list back to the top.
  const query = useValues([getSelectedBrowseFilters, getSelectedSort, getIsFeedShown]);
  const listRef = useScrollToTopOnChange(query, { animated: true });

  // `loadMore` does nothing while the list is empty. `useOpenResult` is a hook called inside the
  // JSX, so no early return may be added above it.
  return (
    <SectionedScoreList
      ref={listRef}
      testID="Explore score"
      scores={scores}
      isLoading={isLoading}
      {...refreshProps}
      loadMore={() => void (scores.length && actions.loadMoreExploreScores())}
      onItemPress={useOpenResult(trackSearchResultClick)}
      listHeaderComponent={header}
      ListEmptyComponent={emptyList}
    />
  );
});

/** Renders each new page in a separate task. Loading and rendering it in the same task would stall scrolling. */
function useDeferredPages<Score>(scores: Score[]) {
  const [renderedScores, setRenderedScores] = useState(scores);
  useEffect(() => {
    const timer = setTimeout(() => setRenderedScores(scores));
    // Cancels a pending update if the scores change again or the list unmounts.
    return () => clearTimeout(timer);
  }, [scores]);
  // Only added pages are delayed. If 20 scores are rendered and 40 with the same first score
  // arrive, the 20 stay until the timer fires. A list with another first score, or a shorter one,
  // is returned at once, so old results never linger after a new search.
  const hasGrown = renderedScores[0] === scores[0] && renderedScores.length < scores.length;
  return hasGrown ? renderedScores : scores;
}

function useOpenResult(trackSearchResultClick: Props['trackSearchResultClick']) {
  const { navigate } = useAppNavigation();
  const { onScoreItemPress } = useActions(screenExploreThunks);
  return useCallback(
    (score: VLScore) => {
      // Must come first, so that a blocked score is neither reported nor opened.
      if (score.score_blocked_by_country) return void presentAlert({ title: 'score.blocked.in.country' });
      reportEvent(AnalyticsEvents.SCORE_READ, {
        score_id: score.idAnalytics,
        scoreTitle: score.title,
        secondary_score_id: score.id,
        score_type: 'Browse',
      });
      // Reads the store at the time of the press. The callback therefore doesn't depend on the
      // scores and isn't recreated with each page.
      const position = reportResultClick(score, getStoreValue(getExploreScores), getStoreValue(getBrowseEventContext));
      if (position >= 0) trackSearchResultClick(position);
      void onScoreItemPress(score).then((canOpen) => canOpen && navigate(Screen.score, { score }));
    },
    [onScoreItemPress, navigate, trackSearchResultClick],
  );
}
