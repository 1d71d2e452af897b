/*
 * Shows either the rows of the library or the results of a search. useSearch holds the text and
 * starts the delayed search, while useLoadFavorites decides when the rows may appear. A text
 * replaces the rows with LibrarySearchResults; for a signed-in user, a focused but empty search
 * bar shows the results component too, with the rows still mounted.
 */
import { useEffect, useState } from 'react';
import { ScrollView, View } from 'react-native';
import { getIsOffline, typingDelays, useDebouncedCallback, useDidUpdate, useOnReconnect, wait } from '@/core';
import { getFavoritesScores } from '@/legacy/favoriteScores';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { NoAuthBlock } from '@/modules/auth/NoAuthBlock';
import { favoritesThunks, fetchMissingFavorites } from '@/modules/favorites/favoritesThunks';
import { currentUserCountersApi } from '@/modules/library/currentUserCountersApi';
import { cancelSearch, search } from '@/modules/library/librarySearchThunks';
import { useOnFocus } from '@/modules/navigation/navigationHooks';
import { countersStoreChunk } from '@/modules/profile/countersStoreChunk';
import { NavHeaderSearchBar } from '@/modules/search/NavHeaderSearchBar';
import { searchStoreChunk } from '@/modules/search/searchStoreChunk';
import { useActions, useValues } from '@/store';
import { globalStyles, Loader, ScreenLayoutWrapperElement } from '@/ui';
import { FavoritesCarouselBlock } from './FavoritesCarouselBlock';
import { LibrarySearchResults } from './LibrarySearchResults';
import { LibrarySwitchBlock } from './LibrarySwitchBlock';

/** Manages the text in the search bar, and clears it when the user signs in or out. */
function useSearch(isAuthorized: boolean) {
  const [text, setText] = useState('');
  // The text of the last search that was started. It lags behind the typed text: after "wal" and a
  // pause both are "wal", and one more letter makes them differ, so isSearchPending is true until
  // the next pause.
  const [searchedText, setSearchedText] = useState('');
  const actions = useActions({ search, cancelSearch });
  const delayedSearch = useDebouncedCallback((newText: string) => {
    setSearchedText(newText);
    actions.search(newText);
  }, typingDelays.library);

  function changeText(newText: string) {
    setText(newText);
    delayedSearch.call(newText);
  }
  // The delayed call must be canceled too. Otherwise a text typed just before would still be
  // searched for, and searchedText would get the old text while the search bar is empty.
  function clearSearch() {
    setText('');
    setSearchedText('');
    delayedSearch.cancel();
    actions.cancelSearch();
  }
  useDidUpdate(() => {
    if (text) clearSearch();
  }, [isAuthorized]);
  return { searchText: text, isSearchPending: text !== searchedText, changeText, clearSearch };
}

/** Maximum time in ms that the rows wait for the favorites above them. */
const maxWait = 1000;

/** Loads the favorites. Returns true once the rows below them can be shown without jumping down later. */
function useLoadFavorites(isAuthorized: boolean) {
  const [isSettled, setIsSettled] = useState(false);
  const { fetchFavorites } = useActions({ fetchFavorites: favoritesThunks.fetchFavorites });
  // For a guest the effect does nothing, and the hook returns true at once.
  useEffect(() => {
    if (!isAuthorized) return undefined;
    let isCurrent = true;
    // Whichever ends first lets the rows appear: favorites that arrive after 300 ms show them
    // then, and favorites that take 3 seconds leave them to appear after 1000 ms. Losing the race
    // doesn't stop the request.
    void Promise.race([fetchFavorites(), wait(maxWait)]).then(() => isCurrent && setIsSettled(true));
    // The reset makes the next sign-in wait again, and isCurrent keeps a late promise of the
    // previous session from ending that wait.
    return () => {
      isCurrent = false;
      setIsSettled(false);
    };
  }, [isAuthorized, fetchFavorites]);
  return isSettled || !isAuthorized;
}

/** The Library tab: the user's lists, and one search for these lists and the catalog. */
export default function ScreenLibrary() {
  const [isAuthorized, isOffline, favorites, counters, focusedInputs] = useValues([
    getIsAuthorized,
    getIsOffline,
    getFavoritesScores,
    countersStoreChunk.props.getCounters,
    searchStoreChunk.props.getIsSearchInputFocused,
  ]);
  const { fetchCounters } = useActions({ fetchCounters: currentUserCountersApi.fetch });
  const { searchText, isSearchPending, changeText, clearSearch } = useSearch(isAuthorized);
  const canShowRows = useLoadFavorites(isAuthorized);

  // A first load of the favorites can fail. The return of the network and the next visit to the
  // screen are two occasions to make up for it.
  useOnReconnect(() => void fetchMissingFavorites());
  useOnFocus(() => void fetchMissingFavorites(), []);
  // Also reload the counts after a sign-in or a change of the connection, while this screen stays in front.
  // oxlint-disable-next-line react/exhaustive-deps
  useOnFocus(() => void fetchCounters(), [isAuthorized, isOffline, fetchCounters]);

  // A guest gets empty counters, so the counts of the previous user disappear right after a
  // sign-out, whatever the store still holds.
  return (
    <ScreenLayoutWrapperElement>
      {isAuthorized && (
        <NavHeaderSearchBar moduleKey="library" onChangeText={changeText} clearInputValue={clearSearch} />
      )}
      <View style={globalStyles.flex1}>
        {!searchText && !canShowRows && <Loader isFullScreen />}
        {!searchText && canShowRows && (
          <ScrollView showsVerticalScrollIndicator={false}>
            <FavoritesCarouselBlock favorites={favorites} />
            <LibrarySwitchBlock counters={isAuthorized ? counters : {}} />
          </ScrollView>
        )}
        {(!!searchText || (isAuthorized && focusedInputs.library)) && (
          <LibrarySearchResults searchText={searchText} isSearchPending={isSearchPending} />
        )}
      </View>
      <NoAuthBlock />
    </ScreenLayoutWrapperElement>
  );
}
