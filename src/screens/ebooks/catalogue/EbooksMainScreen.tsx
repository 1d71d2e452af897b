/*
 * Connects the catalogue's store, its loading and the views of the Songbooks tab.
 * `useLoadSections` fills the store with the feed's sections, and `Results` picks a view from the
 * list result that the store holds. The search bar wraps the results and stays in place while they
 * change. A feed can be due while its sections are missing, and then `MissingFeed` requests them.
 */
import { useEffect } from 'react';
import { getIsOffline, useDidUpdate } from '@/core';
import { getUserId } from '@/modules/auth/authStoreChunk';
import { digitalEbooksStore } from '@/modules/ebooks/catalogue/digitalEbooksStore';
import { loadSearch, reloadSections } from '@/modules/ebooks/catalogue/ebookCatalogueThunks';
import { digitalEbooksThunk } from '@/modules/ebooks/digitalEbooksThunk';
import type { Ebook } from '@/modules/ebooks/ebookRecord';
import { useOnFocus } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useActions, useInjectStoreChunk, useValues } from '@/store';
import { Loader, LoadingError, ScreenLayoutWrapperElement } from '@/ui';
import { DigitalEbooksCategoryListView } from '../lists/DigitalEbooksCategoryListView';
import { DigitalEbookSearchEmptyResult } from '../shared/emptyViews';
import { DigitalBooksSearchView } from './DigitalBooksSearchView';
import { DigitalEbooksFeedListView } from './DigitalEbooksFeedListView';

const { getHasSections, getIsSearchFetchingMore, getSearchQuery, getUiListResult } = digitalEbooksStore.props;

/** The Songbooks tab: a search bar above the feed or the search results. */
export default function EbooksMainScreen() {
  // Comes before `useLoadSections` and `Results`, as both read values of this chunk.
  useInjectStoreChunk(digitalEbooksStore, 'screens');
  useLoadSections();
  return (
    <ScreenLayoutWrapperElement>
      <DigitalBooksSearchView>
        <Results />
      </DigitalBooksSearchView>
    </ScreenLayoutWrapperElement>
  );
}

/** Loads the feed's sections, and reloads them for another user. After a failure, retries on focus and reconnect. */
function useLoadSections() {
  const [hasSections, isOffline, userId] = useValues([getHasSections, getIsOffline, getUserId]);
  const { fetchInitial } = useActions(digitalEbooksThunk);
  // Depends on the user alone, so a change of connection doesn't reload sections that are already
  // there.
  useDidUpdate(() => void reloadSections(), [userId]);
  // The callback doesn't read `isOffline`, but needs it as a dependency: after a failure
  // `hasSections` stays false, and only the changed connection makes the callback run again. That
  // is why the lint rule is switched off.
  useOnFocus(() => {
    if (!hasSections) void fetchInitial();
    // oxlint-disable-next-line react/exhaustive-deps
  }, [hasSections, isOffline, fetchInitial]);
}

/**
 * Each result type has its own case and there is no default, so a new type needs a case here to be
 * shown.
 */
function Results() {
  const [result, hasSections, searchQuery] = useValues([getUiListResult, getHasSections, getSearchQuery]);
  const { setUiListResult } = useActions(digitalEbooksStore.actions);
  switch (result.type) {
    case 'initialLoading':
    case 'searching':
      return <Loader isFullScreen />;
    case 'feed':
      return hasSections ? <DigitalEbooksFeedListView /> : <MissingFeed />;
    case 'search':
      return <DigitalEbooksSearchListView ebooks={result.data} />;
    case 'searchEmpty':
      return <DigitalEbookSearchEmptyResult />;
    case 'failed':
      // The query tells which load to repeat. With "duets" the search runs again. With an empty
      // query the result becomes `feed`, and if there are no sections, `MissingFeed` mounts and
      // fetches them.
      return <LoadingError onRetry={() => void (searchQuery ? loadSearch() : setUiListResult({ type: 'feed' }))} />;
  }
}

/** Loads the feed if it is still missing when it should be shown, for example after a search. */
function MissingFeed() {
  const { fetchInitial } = useActions(digitalEbooksThunk);
  // `void` keeps the effect from returning the call's result, which React would take for a cleanup
  // function.
  useEffect(() => void fetchInitial(), [fetchInitial]);
  return <Loader isFullScreen />;
}

/**
 * Shows the results in the same list as a category. Reaching the end calls `searchEbooks(true)`,
 * and `isFetchingMore` comes from the store rather than from the result.
 */
function DigitalEbooksSearchListView({ ebooks }: { ebooks: Ebook[] }) {
  const [isFetchingMore] = useValues([getIsSearchFetchingMore]);
  const { searchEbooks } = useActions(digitalEbooksThunk);
  return (
    <DigitalEbooksCategoryListView
      ebooks={ebooks}
      originScreen={Screen.ebooksMain}
      onEndReached={() => void searchEbooks(true)}
      isFetchingMore={isFetchingMore}
    />
  );
}
