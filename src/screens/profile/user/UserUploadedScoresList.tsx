/*
 * Lists a user's uploaded scores from the store, filtered by a search text. Loads fill the store
 * page by page, and the list renders whatever has arrived. Since the filter only sees loaded
 * scores, a search also makes useLoadAllPages fetch the remaining pages and supply a view of its
 * status.
 */
import { type ReactElement, type Ref, useEffect, useMemo } from 'react';
import { StyleSheet } from 'react-native';
import { useLoadStatus, useSubmit } from '@/api';
import { getUserScores } from '@/legacy/userScores';
import { openTappedScore } from '@/modules/scoreList/openTappedScore';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { useLoadAllPages } from '@/modules/scoreList/useLoadAllPages';
import { loadMoreUserScores, loadRemainingUserScores, updateUserScores } from '@/modules/uploads/userScoresThunks';
import { legacyUtils } from '@/records/legacyUtils';
import { isFullyLoaded } from '@/records/pagedList';
import { useActions, useValues } from '@/store';
import { LoadingError, NoMatches, type RecyclingListHandle } from '@/ui';

interface Props {
  userId: number;
  /** Text that the titles of the listed scores must contain. */
  searchValue: string;
  /**
   * Scrolls with the scores, and is passed to the list whether or not any score matches.
   */
  header: ReactElement;
  ref: Ref<RecyclingListHandle>;
}

export function UserUploadedScoresList({ userId, searchValue, header, ref }: Props) {
  const [userScores] = useValues([getUserScores(userId)], [userId]);
  const actions = useActions({ updateUserScores, loadMoreUserScores });
  const updateScores = () => actions.updateUserScores(userId);
  const { load, isLoading } = useLoadStatus(updateScores);
  // The same request as the first load, but tracked separately, so that pulling to refresh has its
  // own indicator.
  const [refresh, isRefreshing] = useSubmit(updateScores);
  // Load only once. When the user returns from a score, the list should be as they left it, with all its pages.
  useEffect(load, [load]);

  const scores = useMemo(() => legacyUtils.searchScores(userScores.items, searchValue), [userScores, searchValue]);

  const searchStatusView = useLoadAllPages({
    isNeeded: !!searchValue,
    isComplete: isFullyLoaded(userScores),
    isLoading,
    loadRemaining: () => loadRemainingUserScores(userId),
  });

  // The search status stands in for the empty list while nothing matches, or below the results
  // once something does. While it exists, loadMore is off, so scrolling doesn't request pages that
  // the search is already fetching. An empty list without a stored query is shown as a failed
  // load, not as a search without matches.
  return (
    <SectionedScoreList
      ref={ref}
      scores={scores}
      onItemPress={openTappedScore}
      isLoading={isLoading && !userScores.items.length}
      refreshing={isRefreshing}
      onRefresh={refresh}
      loadMore={searchStatusView ? undefined : () => void actions.loadMoreUserScores(userId)}
      listHeaderComponent={header}
      ListEmptyComponent={userScores.query ? (searchStatusView ?? <NoMatches />) : <LoadingError onRetry={load} />}
      ListFooterComponent={scores.length > 0 ? searchStatusView : undefined}
      containerStyle={styles.content}
    />
  );
}

const styles = StyleSheet.create({ content: { paddingTop: 4 } });
