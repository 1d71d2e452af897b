import { useEffect } from 'react';
import { useLoad } from '@/api';
import { getIsOffline, platform, useDidUpdate, useReconnection } from '@/core';
import { getFavoriteScoresState, getFavoritesLoadingStatus } from '@/legacy/favoriteScores';
import { translate } from '@/locale';
import { actionSheetThunks } from '@/modules/actionSheet/actionSheetThunks';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { favoritesThunks, getHasAllFavorites } from '@/modules/favorites/favoritesThunks';
import { searchLibrary } from '@/modules/library/searchLibrary';
import { navigationThunks } from '@/modules/navigation/navigationThunks';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { usePullToRefresh } from '@/modules/scoreList/usePullToRefresh';
import { useOwnSearchTerm } from '@/modules/search/useOwnSearchTerm';
import { useWholeList } from '@/modules/search/useWholeList';
import type { TSortKindEnum, TSortOrderEnum } from '@/records/scoreSorting';
import { AnalyticsEvents, reportEvent } from '@/reporting';
import { getStoreValue, useActions, useValues } from '@/store';
import { LoadingError, ScreenLayoutWrapperElement, showAlertNotification, useScrollToTop } from '@/ui';
import { EmptyFavoritesList } from './EmptyFavoritesList';
import { openFavorite } from './openScore';
import { SortingSearchBar } from './SortingSearchBar';

function sort(sortKind: TSortKindEnum, sortOrder: TSortOrderEnum) {
  reportEvent(AnalyticsEvents.FAVORITES_SORT_CHANGE, { value: { sortKind, sortOrder } });
  favoritesThunks.sortFavorites(sortKind, sortOrder);
}

/** The favourite scores: the service sorts them, the search looks through them on the device. */
export function ScreenFavorites() {
  useNavHeader(translate('screens_titles.favorites_screen'));
  const [{ scores, isLoading, sortKind, sortOrder }, isWhole, isAuthorized, isOffline] = useValues([
    getFavoriteScoresState,
    getHasAllFavorites,
    getIsAuthorized,
    getIsOffline,
  ]);
  const { fetchFavorites, loadMoreFavorites, loadRemaining, showSortPopup, setScreen } = useActions({
    fetchFavorites: favoritesThunks.fetchFavorites,
    loadMoreFavorites: favoritesThunks.loadMoreFavorites,
    loadRemaining: favoritesThunks.loadRemainingFavorites,
    showSortPopup: actionSheetThunks.showScoreSortPopup,
    setScreen: navigationThunks.setScreen,
  });
  const [searchText, search] = useOwnSearchTerm('favorites');
  const pullToRefresh = usePullToRefresh(fetchFavorites);
  const list = useScrollToTop([sortKind, sortOrder, searchText]);

  const { load, isLoading: isStarting } = useLoad(async () => {
    if (!getStoreValue(getFavoritesLoadingStatus)) await fetchFavorites();
  });
  useEffect(() => {
    load();
    void setScreen('LibraryScores');
  }, [load, setScreen]);
  const hasFailed = isAuthorized && !scores.page && !isLoading && !isStarting;
  useReconnection(() => {
    if (hasFailed) load();
  });
  // The order of before stays then, which nobody could tell from the new one.
  async function fetchInNewOrder() {
    if (!(await fetchFavorites())) showAlertNotification({ title: translate('alerts.something_went_wrong') });
  }
  useDidUpdate(() => void fetchInNewOrder(), [sortKind, sortOrder]);

  const favorites = scores.items;
  const searchedPart = useWholeList({ isSearching: !!searchText, isWhole, isLoading, loadRemaining });
  const shown = searchText ? { sections: searchLibrary({ favScores: favorites, searchText }) } : { scores: favorites };
  return (
    <ScreenLayoutWrapperElement>
      {isAuthorized && (platform.isTablet || favorites.length > 0) && (
        <SortingSearchBar
          moduleKey="favorites"
          onSearch={search}
          onSortPress={() => showSortPopup(sort, 'favorites')}
        />
      )}
      {favorites.length > 0 && (
        <SectionedScoreList
          ref={list}
          {...shown}
          {...pullToRefresh}
          hasSearchFilter={!!searchText}
          isLoading={isLoading}
          onItemPress={openFavorite}
          loadMore={() => void loadMoreFavorites()}
          ListEmptyComponent={searchedPart}
          ListFooterComponent={shown.sections?.length ? searchedPart : undefined}
        />
      )}
      {!favorites.length && (hasFailed && !isOffline ? <LoadingError onRetry={load} /> : <EmptyFavoritesList />)}
    </ScreenLayoutWrapperElement>
  );
}
