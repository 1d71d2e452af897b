import { useCallback, useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { useLoadStatus } from '@/api';
import { platform } from '@/core';
import { getIsLoading, getSetWithScoresFn, type SetWithScores } from '@/legacy/users';
import { translate } from '@/locale';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { useAppNavigation, useAppRoute } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { usePerScreenState } from '@/modules/navigation/usePerScreenState';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { openTappedScore } from '@/modules/scoreList/openTappedScore';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { usePullToRefresh } from '@/modules/scoreList/usePullToRefresh';
import { NavHeaderSearchBar } from '@/modules/search/NavHeaderSearchBar';
import { useLoadAllForSearch } from '@/modules/search/useLoadAllForSearch';
import { usePerScreenSearchTerm } from '@/modules/search/usePerScreenSearchTerm';
import {
  fetchSetWithScores,
  loadMoreScoresForSet,
  loadRemainingScores,
  restoreAndReloadSet,
  reloadSetWithScores,
} from '@/modules/sets/openSetThunks';
import { emptyPagedList, isFullyLoaded } from '@/records/pagedList';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { AppText, images, layout, LoadingError, NavigationIconButton, ScreenLayoutWrapperElement } from '@/ui';
import { BigIconWithLabel } from './BigIconWithLabel';
import { filterScoreByName } from './filterByName';
import { scoreSetStyles } from './scoreSetStyles';
import { UserSetsHeaderContainer } from './UserSetsHeaderContainer';

const EmptySet = ({ isOwner, isSearching }: { isOwner: boolean; isSearching: boolean }) => (
  <BigIconWithLabel
    icon={isSearching ? images.iconEyeNoResult : images.iconScores}
    role={isSearching ? 'alert' : undefined}
    label={translate(isSearching ? 'sets.no_search_result' : isOwner ? 'sets.empty_set' : 'sets.empty_set_my')}
    style={styles.empty}
  />
);

interface Params {
  userId: number;
  setId: number;
  edit: boolean;
}

/** Loads a set with its scores, and stores it as the open set of its user. */
function useOpenSet(userId: number, setId?: number) {
  const [storedSet] = useValues([getSetWithScoresFn(userId)], [userId]);
  const { openSet } = useActions({ openSet: fetchSetWithScores });
  const { load, isLoading, hasFailed } = useLoadStatus(async () => !setId || openSet(setId, userId));
  useEffect(load, [load, setId, userId]);
  // The store may still have the previous set.
  const displayedSet = usePerScreenState(storedSet.set?.id === setId ? storedSet : undefined, {
    restore: (copy) => void restoreAndReloadSet(copy, userId),
    load,
  });
  const setWithScores: SetWithScores = displayedSet ?? emptyPagedList;
  return { ...setWithScores, load, isLoading, hasFailed };
}

export default function UserSetScreenContainer() {
  const { navigate, setParams } = useAppNavigation();
  const { userId = 0, setId, edit = false } = useAppRoute<Params>();
  const [isLoading, myId] = useValues([getIsLoading, getUserId]);
  const { loadMore, reload } = useActions({ loadMore: loadMoreScoresForSet, reload: reloadSetWithScores });
  const { set, items, info, emptyReason, load, isLoading: isOpening, hasFailed } = useOpenSet(userId, setId);
  const refreshProps = usePullToRefresh(() => reload(userId));
  const [searchText, setSearchText] = usePerScreenSearchTerm('setScores');
  const filteredScores = filterScoreByName(items, searchText);
  const searchStatusView = useLoadAllForSearch({
    isSearching: !!searchText.trim(),
    isComplete: isFullyLoaded({ info }),
    isLoading: isOpening || !!emptyReason,
    loadRemaining: () => loadRemainingScores(userId),
  });
  const ownerType = edit ? 'my' : 'user';

  const customScreenName = Number(userId) === myId ? 'MyProfileSet' : 'ProfileSet';
  useEffect(() => setParams({ customScreenName }), [customScreenName, setParams]);

  function search(text: string) {
    setSearchText(text);
    reportEvent(AnalyticsEvents.SET_SEARCH_SUCCESS, {
      type: ownerType,
      elements: filteredScores.length,
      text: searchText,
    });
  }

  const openScore = useCallback(
    (score: ScoreRecord) => {
      reportEvent(AnalyticsEvents.SCORE_READ, {
        scoreId: score.id,
        scoreTitle: score.title,
        screen: edit ? 'My set' : 'Set',
        score_type: 'Set',
      });
      openTappedScore(score);
    },
    [edit],
  );

  return (
    <ScreenLayoutWrapperElement>
      <UserSetsHeaderContainer
        headerTitle={translate('user.set')}
        rightComponent={
          edit &&
          set && (
            <NavigationIconButton
              source="iconEditSecond"
              accessibilityLabel={translate('sets.editing_set')}
              onPress={() => navigate(Screen.createEditSet, { userId, edit: true })}
            />
          )
        }
      />
      {!platform.isTablet && (
        <NavHeaderSearchBar
          moduleKey="setScores"
          onSearchFocus={() => reportEvent(AnalyticsEvents.SET_SEARCH_FOCUS, { type: ownerType })}
          onChangeText={search}
          clearInputValue={() => setSearchText('')}
        />
      )}
      <SectionedScoreList
        scores={filteredScores}
        listHeaderComponent={
          set?.title ? (
            <AppText role="heading" rawText={set.title} style={[scoreSetStyles.heading, styles.title]} />
          ) : undefined
        }
        ListEmptyComponent={
          hasFailed || emptyReason === 'failed' ? (
            <LoadingError onRetry={load} />
          ) : (
            (searchStatusView ?? <EmptySet isOwner={edit} isSearching={!!searchText} />)
          )
        }
        ListFooterComponent={filteredScores.length > 0 ? searchStatusView : undefined}
        isLoading={isOpening || isLoading || emptyReason === 'loading'}
        {...refreshProps}
        loadMore={searchStatusView ? undefined : () => void loadMore(userId)}
        onItemPress={openScore}
      />
    </ScreenLayoutWrapperElement>
  );
}

const styles = StyleSheet.create({
  title: { paddingBottom: 12, paddingHorizontal: layout.baseMarginFromEdges },
  empty: { paddingTop: 140 },
});
