import { useEffect, useLayoutEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useIsAnalyticsExp, useIsTranslateExp } from '@/modules/ab/experimentFlags';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { inviteToSignIn } from '@/modules/auth/inviteToSignIn';
import { getExploreContext } from '@/modules/explore/exploreSelectors';
import { loadExploreScores, loadMissingFeed } from '@/modules/explore/exploreThunks';
import { createLazyComponent } from '@/modules/navigation/createLazyComponent';
import { useOnFocus } from '@/modules/navigation/navigationHooks';
import { searchThunks } from '@/modules/search/searchThunks';
import { globalStorage, useActions, useValues } from '@/store';
import { brandColors } from '@/ui';
import { ExploreSearch } from './ExploreSearch';
import { useSearchSession } from './useSearchSession';

/** Loaded lazily, because it would be an eighth of the startup code. Loads at the same time as the first scores. */
const ScoreList = createLazyComponent(async () => (await import('./ScoreList')).ScoreList);

/** The Browse tab, labeled "Scores": a search bar above the hubs, the recently viewed scores and a list of scores. */
export function ScreenExplore() {
  const [isAuthorized] = useValues([getIsAuthorized]);
  const { initFilterParams } = useActions(searchThunks);
  const { terminateSearchSession, trackSearchResultClick } = useSearchSession();
  useListLoading(isAuthorized);
  useIsAnalyticsExp();
  useIsTranslateExp();

  useEffect(() => void initFilterParams('browse'), [isAuthorized, initFilterParams]);
  // Wait until the tab is in front, because a link can open another screen on top.
  useOnFocus(() => {
    if (!globalStorage.get('authShowedAfterMigration')) inviteToSignIn();
  }, []);

  return (
    <View style={styles.screen}>
      <ExploreSearch terminateSearchSession={terminateSearchSession}>
        <ScoreList trackSearchResultClick={trackSearchResultClick} />
      </ExploreSearch>
    </View>
  );
}

/** Starts loading before the first paint. Otherwise, the empty list would show an error for a moment. */
function useListLoading(isAuthorized: boolean) {
  const [context] = useValues([getExploreContext]);
  const actions = useActions({ loadExploreScores });
  useLayoutEffect(() => void actions.loadExploreScores(), [isAuthorized, actions]);
  useLayoutEffect(loadMissingFeed, [context]);
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: brandColors.backgroundDefault } });
