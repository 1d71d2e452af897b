/*
 * Builds what stands above the scores while the user browses: hubs, recently viewed scores and a
 * title. The title is computed by a selector from the scores, the sign-in state and the sort
 * order, and the whole header disappears for search results.
 */
import { StyleSheet, View } from 'react-native';
import { BROWSE_SEARCH_SORT, getSortInBrowse } from '@/legacy/filters';
import { translate, type TranslationKey } from '@/locale';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { getExploreScores, getAreResultsShown } from '@/modules/explore/exploreSelectors';
import { type RootState, useValues } from '@/store';
import { layout, ListTitle } from '@/ui';
import { HubList } from './hubs/HubList';
import { ScoreRecentlyViewed } from './recentlyViewed/ScoreRecentlyViewed';

const titlesByOrder: Record<string, TranslationKey> = {
  [BROWSE_SEARCH_SORT.RATING]: 'screen_explore.highest_rated_scores',
  [BROWSE_SEARCH_SORT.COMMENTS]: 'screen_explore.most_commented_scores',
};

/** Returns the title of the list, unless it's empty. */
function getTitle(state: RootState): TranslationKey | undefined {
  // Without a title, the hubs and the recently viewed scores still appear.
  if (!getExploreScores(state).length) return undefined;
  if (getIsAuthorized(state)) return 'screen_explore.selected_for_you';
  // Only guests get here. Sorting by rating gives "highest rated", while an order missing from the
  // table falls back to "popular".
  return titlesByOrder[getSortInBrowse(state)] ?? 'screen_explore.popular';
}

/** Shows the hubs, the recently viewed scores and a title above the list, unless it contains search results. */
export function ScoreListHeader() {
  const [areResultsShown, title] = useValues([getAreResultsShown, getTitle]);
  if (areResultsShown) return null;
  return (
    <View>
      <HubList />
      <ScoreRecentlyViewed />
      {title && <ListTitle text={translate(title)} style={styles.title} />}
    </View>
  );
}

const styles = StyleSheet.create({
  title: { marginTop: 24, marginBottom: 16, marginHorizontal: layout.baseMarginFromEdges },
});
