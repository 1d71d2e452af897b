import { useEffect, useLayoutEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useIsAnalyticsExp, useIsTranslateExp } from '@/modules/ab/experimentFlags';
import { authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { getExploreContext } from '@/modules/explore/exploreSelectors';
import { loadExploreScores, loadMissingFeed } from '@/modules/explore/exploreThunks';
import { createLazyComponent } from '@/modules/navigation/createLazyComponent';
import { searchThunks } from '@/modules/search/searchThunks';
import { globalStorage, type Thunk, useActions, useValues } from '@/store';
import { brandColors } from '@/ui';
import { ExploreSearch } from './ExploreSearch';
import { useSearchSession } from './useSearchSession';

/** The list's code is an eighth of the start's: it travels while the first scores do. */
const ScoreList = createLazyComponent(async () => (await import('./ScoreList')).ScoreList);

/** Once in an installation, and only a guest is asked. */
const inviteToSignIn = (): Thunk => (dispatch, getState) => {
  if (globalStorage.get('authShowedAfterMigration')) return;
  globalStorage.set('authShowedAfterMigration', true);
  if (!getIsAuthorized(getState())) dispatch(authStoreChunk.actions.setIsVisible(true));
};

/** The Scores tab: a search bar above the hubs, the scores viewed last and one long list. */
export function ScreenExplore() {
  const [isAuthorized] = useValues([getIsAuthorized]);
  const { initFilterParams, invite } = useActions({ ...searchThunks, invite: inviteToSignIn });
  const { terminateSearchSession, trackSearchResultClick } = useSearchSession();
  useListLoading(isAuthorized);
  useIsAnalyticsExp();
  useIsTranslateExp();

  useEffect(() => {
    void initFilterParams('browse');
    invite();
  }, [isAuthorized, initFilterParams, invite]);

  return (
    <View style={styles.screen}>
      <ExploreSearch terminateSearchSession={terminateSearchSession}>
        <ScoreList trackSearchResultClick={trackSearchResultClick} />
      </ExploreSearch>
    </View>
  );
}

/** Before the paint: a list that is empty and isn't loading says that it has failed. */
function useListLoading(isAuthorized: boolean) {
  const [context] = useValues([getExploreContext]);
  const actions = useActions({ loadExploreScores, loadMissingFeed });
  useLayoutEffect(() => void actions.loadExploreScores(), [isAuthorized, actions]);
  useLayoutEffect(() => actions.loadMissingFeed(), [context, actions]);
}

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: brandColors.backgroundDefault } });
