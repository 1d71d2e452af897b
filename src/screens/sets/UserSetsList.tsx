/*
 * Lists a user's sets as rows and filters them by name. The filter sees only the sets in the
 * store, so a search also has to bring in the pages that aren't loaded yet. useLoadAllPages
 * handles that and returns a view for the list to show in the meantime. Without a search, pages
 * are loaded one by one as the user scrolls. Opening a set is left to the parent.
 */
import { StyleSheet, View } from 'react-native';
import { platform } from '@/core';
import { getIsLoading, type ScoreSet } from '@/legacy/users';
import { translate } from '@/locale';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { useLoadAllPages } from '@/modules/scoreList/useLoadAllPages';
import { NavHeaderSearchBar } from '@/modules/search/NavHeaderSearchBar';
import { usePerScreenSearchTerm } from '@/modules/search/usePerScreenSearchTerm';
import { loadMoreSets, loadRemainingSets } from '@/modules/sets/setsThunks';
import { isFullyLoaded, type PagedList } from '@/records/pagedList';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { AppText, globalStyles, IconForwardElement, images, layout, RecyclingList, TouchableElement } from '@/ui';
import { BigIconWithLabel } from './BigIconWithLabel';
import { filterSetsByName } from './filterByName';
import { scoreSetStyles } from './scoreSetStyles';

interface Props {
  /**
   * Carries the paging state along with the items, which isFullyLoaded needs to tell whether a
   * search covers all sets.
   */
  sets: PagedList<ScoreSet>;
  userId: number;
  /**
   * Only changes the analytics label here; the rows look the same for the owner and for others.
   */
  isOwner: boolean;
  onOpen: (set: ScoreSet) => void;
}

/**
 * The double negation turns an empty description into false. The empty string itself would end up
 * directly in the View, where React Native doesn't accept text.
 */
const SetRow = ({ set, onPress }: { set: ScoreSet; onPress: () => void }) => (
  <TouchableElement testID="set-row" onPress={onPress} style={styles.row}>
    <View style={globalStyles.flex1}>
      <AppText rawText={set.title} numberOfLines={1} style={scoreSetStyles.text} />
      {!!set.description && (
        <AppText rawText={set.description} oldColor="gray500" numberOfLines={1} style={styles.description} />
      )}
    </View>
    <IconForwardElement />
  </TouchableElement>
);

export function UserSetsList({ sets, userId, isOwner, onOpen }: Props) {
  const [isAuthorized, isLoading] = useValues([getIsAuthorized, getIsLoading]);
  const { loadMore } = useActions({ loadMore: loadMoreSets });
  // The search bar below gets the same key as its moduleKey, so change both together. The screen
  // of a single set uses another key, "setScores".
  const [searchText, setSearchText] = usePerScreenSearchTerm('setList');
  // With 20 of 45 sets loaded, a name that belongs to the 30th set isn't found until its page has
  // arrived.
  const filteredSets = filterSetsByName(sets.items, searchText);
  // Text made of spaces doesn't trigger loading, and neither does a list that is already complete
  // need it. isLoading is the shared flag from the store, so requests started elsewhere are taken
  // into account, too.
  const searchStatusView = useLoadAllPages({
    isNeeded: !!searchText.trim(),
    isComplete: isFullyLoaded(sets),
    isLoading,
    loadRemaining: () => loadRemainingSets(userId),
  });
  const ownerType = isOwner ? 'my' : 'user';

  function search(text: string) {
    setSearchText(text);
    reportEvent(AnalyticsEvents.SETS_SEARCH_OPEN, { type: ownerType, elements: filteredSets.length });
  }

  // searchStatusView has one place at a time: under the matches if there are any, otherwise
  // instead of the "no result" message. That message therefore appears only once the view is gone.
  // Reaching the end loads another page only if rows are shown and the view is absent, because an
  // empty list is at its end at once.
  return (
    <>
      {isAuthorized && !platform.isTablet && (
        <NavHeaderSearchBar
          moduleKey="setList"
          onSearchFocus={() => reportEvent(AnalyticsEvents.SETS_SEARCH_FOCUS, { type: ownerType })}
          onChangeText={search}
          clearInputValue={() => setSearchText('')}
        />
      )}
      <RecyclingList
        data={filteredSets}
        keyExtractor={({ id }) => `item-${id}`}
        renderItem={({ item }) => <SetRow set={item} onPress={() => onOpen(item)} />}
        estimatedItemSize={56}
        recycleItems={false}
        ListEmptyComponent={
          searchStatusView ?? (
            <BigIconWithLabel
              role="alert"
              icon={images.iconEyeNoResult}
              label={translate('sets.no_search_result')}
              style={styles.noResult}
            />
          )
        }
        ListFooterComponent={filteredSets.length > 0 ? searchStatusView : undefined}
        onEndReached={() => filteredSets.length > 0 && !searchStatusView && void loadMore(userId)}
        keyboardShouldPersistTaps="handled"
      />
    </>
  );
}

/**
 * The minimum height of 56 equals estimatedItemSize in the list. A row with a description can grow
 * beyond it, so the estimate is not a fixed height.
 */
const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 16,
    minHeight: 56,
    paddingHorizontal: layout.baseMarginFromEdges,
  },
  description: { marginTop: 4, fontSize: 12, lineHeight: 16 },
  noResult: { paddingTop: 200 },
});
