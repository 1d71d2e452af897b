/*
 * Shows the scores of one set, with search, paging and pull-to-refresh. useOpenSet supplies the
 * set, its items and the load state, and the search text filters those items on the device. While
 * missingScoresView exists, it appears in the list and normal paging is off. The edit flag from
 * the route decides whether the button to the editor is offered.
 */
import { useCallback, useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { platform } from '@/core';
import { getIsLoading } from '@/legacy/users';
import { translate } from '@/locale';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { useAppNavigation, useAppRoute } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import type { ScoreRecord } from '@/modules/score/scoreRecord';
import { openTappedScore } from '@/modules/scoreList/openTappedScore';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { usePullToRefresh } from '@/modules/scoreList/usePullToRefresh';
import { NavHeaderSearchBar } from '@/modules/search/NavHeaderSearchBar';
import { usePerScreenSearchTerm } from '@/modules/search/usePerScreenSearchTerm';
import { loadMoreScoresForSet, reloadSetWithScores } from '@/modules/sets/openSetThunks';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { AppText, images, layout, LoadingError, NavigationIconButton, ScreenLayoutWrapperElement } from '@/ui';
import { BigIconWithLabel } from './BigIconWithLabel';
import { filterScoreByName } from './filterByName';
import { scoreSetStyles } from './scoreSetStyles';
import { useOpenSet } from './useOpenSet';
import { UserSetsHeaderContainer } from './UserSetsHeaderContainer';

/**
 * A search without matches comes first, whoever owns the set. Only then is the role "alert", so
 * screen readers announce the result of a search but not a set that is simply empty.
 */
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
  /**
   * UserSetsScreenContainer passes here whether the list belongs to the signed-in user. The flag
   * controls the edit button, the empty message and the analytics labels, but not
   * customScreenName, which compares ids.
   */
  edit: boolean;
}

export default function UserSetScreenContainer() {
  const { navigate, setParams } = useAppNavigation();
  const { userId = 0, setId, edit = false } = useAppRoute<Params>();
  const [isLoading, myId] = useValues([getIsLoading, getUserId]);
  const { loadMore, reload } = useActions({ loadMore: loadMoreScoresForSet, reload: reloadSetWithScores });
  // Refreshing reloads by userId alone, without setId. The returned props are spread into the list
  // below.
  const refreshProps = usePullToRefresh(() => reload(userId));
  const [searchText, setSearchText] = usePerScreenSearchTerm('setScores');
  // The text is trimmed first, so a search box with only spaces doesn't count as a search here.
  const openSet = useOpenSet(userId, setId, !!searchText.trim());
  const { set, missingScoresView } = openSet;
  // Only items that are already loaded can match, which is why missingScoresView matters below:
  // more matches may still be to come.
  const filteredScores = filterScoreByName(openSet.items, searchText);
  const ownerType = edit ? 'my' : 'user';

  // The strict comparison needs numbers on both sides. Number() lets a userId that arrives as
  // text, such as "42", match the id 42.
  const customScreenName = Number(userId) === myId ? 'MyProfileSet' : 'ProfileSet';
  // Writes the name into the route parameters after rendering, and again only if the name changes,
  // for instance when another user signs in.
  useEffect(() => setParams({ customScreenName }), [customScreenName, setParams]);

  function search(text: string) {
    setSearchText(text);
    reportEvent(AnalyticsEvents.SET_SEARCH_SUCCESS, {
      type: ownerType,
      elements: filteredScores.length,
      text: searchText,
    });
  }

  // Depends on edit alone, so the list gets the same callback while the user types a search, and a
  // new one only if the labels in the event change.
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

  // missingScoresView is placed once: below the rows if some match, otherwise in place of the
  // empty message. It comes before EmptySet, so "no result" isn't shown while that view has
  // something to say. A failed load comes before both. Passing undefined as loadMore keeps
  // scrolling from requesting pages at the same time.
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
          openSet.hasFailed ? (
            <LoadingError onRetry={openSet.load} />
          ) : (
            (missingScoresView ?? <EmptySet isOwner={edit} isSearching={!!searchText} />)
          )
        }
        ListFooterComponent={filteredScores.length > 0 ? missingScoresView : undefined}
        isLoading={openSet.isLoading || isLoading}
        {...refreshProps}
        loadMore={missingScoresView ? undefined : () => void loadMore(userId)}
        onItemPress={openScore}
      />
    </ScreenLayoutWrapperElement>
  );
}

const styles = StyleSheet.create({
  title: { paddingBottom: 12, paddingHorizontal: layout.baseMarginFromEdges },
  empty: { paddingTop: 140 },
});
