/*
 * Shows the user's favorite songbooks, with a search bar in the header. The text being typed lives
 * in the store chunk, the submitted one in local state. The favorites are loaded for the submitted
 * text, and the type of the chunk's state selects the view below the search bar.
 */
import { useState } from 'react';
import { translate } from '@/locale';
import { digitalEbooksThunk } from '@/modules/ebooks/digitalEbooksThunk';
import { createDigitalEbookFavoritesChunkStore } from '@/modules/ebooks/lists/listChunks';
import { useOnFocus } from '@/modules/navigation/navigationHooks';
import { Screen } from '@/modules/navigation/screenNames';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { NavHeaderSearchBar } from '@/modules/search/NavHeaderSearchBar';
import { useActions, useInjectDynamicStoreChunk, useValues } from '@/store';
import { Loader, LoadingError, ScreenLayoutWrapperElement } from '@/ui';
import { DigitalEbookSearchEmptyResult } from '../shared/emptyViews';
import { DigitalEbooksSimpleListView } from './DigitalEbooksSimpleListView';

export default function EbooksFavoriteScreen() {
  useNavHeader(translate('ebooks.favorites_title'));
  const { chunk } = useInjectDynamicStoreChunk('ebook_favorites', createDigitalEbookFavoritesChunkStore);
  const [{ state, searchText, isSearching }] = useValues([chunk.getRoot]);
  const { load, setSearchText, clearSearch } = useActions({
    ...chunk.actions,
    load: (text?: string) => digitalEbooksThunk.fetchFavorites(text, chunk),
  });
  // Kept apart from `searchText`, so that a reload on focus repeats the last submitted search, not
  // a half-typed one.
  const [submittedText, setSubmittedText] = useState('');
  // Reload when the user returns from a songbook, because they may have removed it from the favorites.
  useOnFocus(() => void load(submittedText || undefined), [load, submittedText]);

  // A new text just has to be stored, because the changed dependency makes `useOnFocus` load.
  // Storing the same text again would change nothing, so a repeated search, or a retry after a
  // failure, calls `load` directly.
  function search(text: string) {
    if (text === submittedText) void load(text || undefined);
    else setSubmittedText(text);
  }
  // Clearing the input alone isn't enough: the submitted text has to go too, or the next reload on
  // focus would repeat the old search.
  function handleClearText() {
    clearSearch();
    search('');
  }

  return (
    <ScreenLayoutWrapperElement>
      <NavHeaderSearchBar
        moduleKey="favorites_ebooks"
        isSearching={isSearching}
        onChangeText={setSearchText}
        onSubmitEditing={() => search(searchText)}
        clearInputValue={handleClearText}
      />
      {state.type === 'initialLoading' && <Loader isFullScreen />}
      {state.type === 'emptySearch' && <DigitalEbookSearchEmptyResult />}
      {state.type === 'failed' && <LoadingError onRetry={() => search(submittedText)} />}
      {state.type === 'ebooks' && (
        <DigitalEbooksSimpleListView ebooks={state.data} originScreen={Screen.ebooksFavoriteScreen} isFavorite />
      )}
    </ScreenLayoutWrapperElement>
  );
}
