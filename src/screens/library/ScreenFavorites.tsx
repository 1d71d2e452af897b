/*
 * Shows the favorites page by page and passes a tapped row to openFavoriteScore. The order comes
 * from the store and forms the query of useLoadSortedScores, which supplies the scores, the
 * failure flag and the retry. A search text turns the plain list into the sections that
 * searchLibrary builds, and makes useLoadAllPages ask for the remaining pages, because a search on
 * the device can match only what has been loaded.
 */
import { useEffect } from 'react';
import { platform } from '@/core';
import { getPagedFavorites, getFavoriteScoresSorting, getFavoritesLoadingStatus } from '@/legacy/favoriteScores';
import { translate } from '@/locale';
import { actionSheetThunks } from '@/modules/actionSheet/actionSheetThunks';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { favoritesThunks, getHasAllFavorites, loadRemainingFavorites } from '@/modules/favorites/favoritesThunks';
import { searchLibrary } from '@/modules/library/searchLibrary';
import { navigationThunks } from '@/modules/navigation/navigationThunks';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { useLoadAllPages } from '@/modules/scoreList/useLoadAllPages';
import { usePerScreenSearchTerm } from '@/modules/search/usePerScreenSearchTerm';
import type { TSortKindEnum, TSortOrderEnum } from '@/records/scoreSorting';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { useActions, useValues } from '@/store';
import { ListLoaderComponent, LoadingError, ScreenLayoutWrapperElement, useScrollToTopOnChange } from '@/ui';
import { EmptyFavoritesList } from './EmptyFavoritesList';
import { openFavoriteScore } from './openLibraryScore';
import { SortingSearchBar } from './SortingSearchBar';
import { useLoadSortedScores } from './useLoadSortedScores';

/**
 * Callback for the sort popup. The screen keeps no copy of the order: it reads the order through
 * getFavoriteScoresSorting.
 */
function sortFavorites(sortKind: TSortKindEnum, sortOrder: TSortOrderEnum) {
  reportEvent(AnalyticsEvents.FAVORITES_SORT_CHANGE, { value: { sortKind, sortOrder } });
  favoritesThunks.sortFavorites(sortKind, sortOrder);
}

/** List of the user's favorite scores. The service sorts them, but the search runs on the device. */
export default function ScreenFavorites() {
  useNavHeader(translate('screens_titles.favorites_screen'));
  const [sorting, isLoading, isComplete, isAuthorized] = useValues([
    getFavoriteScoresSorting,
    getFavoritesLoadingStatus,
    getHasAllFavorites,
    getIsAuthorized,
  ]);
  const { fetchFavorites, loadMoreFavorites, showSortPopup, setScreen } = useActions({
    fetchFavorites: favoritesThunks.fetchFavorites,
    loadMoreFavorites: favoritesThunks.loadMoreFavorites,
    showSortPopup: actionSheetThunks.showScoreSortPopup,
    setScreen: navigationThunks.setScreen,
  });
  useEffect(() => void setScreen('LibraryScores'), [setScreen]);
  const [searchText, setSearchText] = usePerScreenSearchTerm('favorites');
  const listRef = useScrollToTopOnChange([sorting, searchText]);
  const { load, hasFailed, refreshProps, ...scoreList } = useLoadSortedScores({
    getScores: getPagedFavorites,
    query: { sort: sorting },
    fetchScores: fetchFavorites,
  });
  const favorites = scoreList.scores;
  // The result has two uses. It is shown as the empty state or the footer, and while it is set,
  // the list gets no loadMore, so that scrolling doesn't request pages while the rest is being
  // loaded for the search.
  const searchStatusView = useLoadAllPages({
    isNeeded: !!searchText,
    isComplete,
    isLoading,
    loadRemaining: loadRemainingFavorites,
  });
  // Without a text there is no sections property, hence the optional chaining at the footer. If
  // sections is empty, its length is 0, so the search status appears as the empty state and not a
  // second time as the footer.
  const listProps = searchText
    ? { sections: searchLibrary({ favScores: favorites, searchText }) }
    : { scores: favorites };
  // A failure hides the rows even if older scores are still there. The checks use the unfiltered
  // favorites, so a search without matches keeps the search bar and its text.
  return (
    <ScreenLayoutWrapperElement>
      {isAuthorized && (platform.isTablet || favorites.length > 0) && (
        <SortingSearchBar
          moduleKey="favorites"
          onSearch={setSearchText}
          onSortPress={() => showSortPopup(sortFavorites, 'favorites')}
        />
      )}
      {favorites.length > 0 && !hasFailed && (
        <SectionedScoreList
          ref={listRef}
          {...listProps}
          {...refreshProps}
          hasSearchFilter={!!searchText}
          isLoading={isLoading}
          onItemPress={openFavoriteScore}
          loadMore={searchStatusView ? undefined : () => void loadMoreFavorites()}
          ListEmptyComponent={searchStatusView}
          ListFooterComponent={listProps.sections?.length ? searchStatusView : undefined}
        />
      )}
      {!favorites.length && !hasFailed && (scoreList.isLoading ? <ListLoaderComponent /> : <EmptyFavoritesList />)}
      {hasFailed && <LoadingError onRetry={load} />}
    </ScreenLayoutWrapperElement>
  );
}
