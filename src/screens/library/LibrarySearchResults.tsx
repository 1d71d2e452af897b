/*
 * Combines the user's favorites, own scores and songbook with the catalog's matches in one
 * sectioned list. All of them are read from the store and passed through searchLibrary with the
 * current text at each render. Pending, failed and empty searches are told apart here, which
 * decides what stands in for the list or below it.
 */
import { StyleSheet, View } from 'react-native';
import { AutoFocusArea } from '@platform';
import { getCommonScoresState } from '@/legacy/commonScores';
import { getFavoritesScores } from '@/legacy/favoriteScores';
import { getMyScores } from '@/legacy/userScores';
import { loadMore, search } from '@/modules/library/librarySearchThunks';
import { searchLibrary } from '@/modules/library/searchLibrary';
import { songbookStoreChunk } from '@/modules/score/saved/songbookStoreChunk';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { useActions, useValues } from '@/store';
import { LoadingError, useScrollToTopOnChange } from '@/ui';
import { EmptyLibrarySearch } from './EmptyLibrarySearch';
import { openLibraryScore } from './openLibraryScore';

interface Props {
  /**
   * While this is empty, the list is also hidden from screen readers and loads no further pages,
   * even if its end is reached.
   */
  searchText: string;
  /** True until the catalog search for this text starts. */
  isSearchPending: boolean;
}

/**
 * Shows matches from the user's lists at each keystroke, and from the catalog when they arrive. Before the user types,
 * the list is already rendered, but invisible. Otherwise, its first render would delay the first letters.
 */
export function LibrarySearchResults({ searchText, isSearchPending }: Props) {
  const [favScores, { items: myScores }, songBookScores, { libraryScores, totalLibrary, isLoading }] = useValues([
    getFavoritesScores,
    getMyScores,
    songbookStoreChunk.props.getScores,
    getCommonScoresState,
  ]);
  const actions = useActions({ search, loadMore });
  const listRef = useScrollToTopOnChange([searchText]);
  // The pending time counts as searching, so an empty list stays blank instead of claiming that
  // there are no matches.
  const isSearching = isSearchPending || isLoading;
  // Only a null total counts as failed, and only once nothing is pending or loading. If local
  // matches exist, the error goes below them, and otherwise it takes the place of the list.
  const hasFailed = !!searchText && !isSearching && totalLibrary === null;
  // Repeats the search for the text of the current render, not for the one that failed earlier.
  const retry = () => actions.search(searchText);
  const sections = searchLibrary({ favScores, myScores, songBookScores, commonScores: libraryScores, searchText });
  return (
    <AutoFocusArea
      isActive={!!searchText}
      aria-hidden={!searchText}
      style={[StyleSheet.absoluteFill, !searchText && styles.hidden]}
    >
      <SectionedScoreList
        ref={listRef}
        sections={sections}
        onItemPress={openLibraryScore}
        loadMore={() => void (searchText && actions.loadMore())}
        ListEmptyComponent={isSearching ? <View /> : <EmptyLibrarySearch hasFailed={hasFailed} onRetry={retry} />}
        ListFooterComponent={hasFailed && sections.length > 0 ? <LoadingError onRetry={retry} /> : undefined}
      />
    </AutoFocusArea>
  );
}

/**
 * The list covers its whole parent, so while hidden it must also let touches through.
 */
const styles = StyleSheet.create({ hidden: { opacity: 0, pointerEvents: 'none' } });
