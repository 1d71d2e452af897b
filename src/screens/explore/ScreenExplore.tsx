import { useEffect } from 'react';
import { StyleSheet, View } from 'react-native';
import { useIsAnalyticsExp, useIsTranslateExp } from '@/modules/ab/experimentFlags';
import { authStoreChunk, getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { searchThunks } from '@/modules/search/searchThunks';
import { globalStorage, type Thunk, useActions, useValues } from '@/store';
import { brandColors } from '@/ui';
import { ExploreSearch } from './ExploreSearch';
import { ScoreList } from './ScoreList';
import { useSearchSession } from './useSearchSession';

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

const styles = StyleSheet.create({ screen: { flex: 1, backgroundColor: brandColors.backgroundDefault } });
