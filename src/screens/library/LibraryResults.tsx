/*
 * Searches the user's lists and the catalogue together and shows the matches in sections. The
 * scores come from the store, searchLibrary arranges them for the current text, and the list shows
 * them or a message in their place. The catalogue's part has its own loading and failure states,
 * so the local matches stay visible when it fails.
 */
import { StyleSheet, View } from 'react-native';
import { AutoFocusArea } from '@platform';
import { getCommonScores } from '@/legacy/commonScores';
import { getFavoritesScores } from '@/legacy/favoriteScores';
import { getMyScores } from '@/legacy/userScores';
import { loadMore, search } from '@/modules/library/librarySearchThunks';
import { searchLibrary } from '@/modules/library/searchLibrary';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { songbookStoreChunk } from '@/modules/songbook/songbookStoreChunk';
import { useActions, useValues } from '@/store';
import { LoadingError, useScrollToTop } from '@/ui';
import { EmptyLibrarySearch } from './EmptyLibrarySearch';
import { openScore } from './openScore';

interface Props {
  /**
   * Empty means that no search is on: the list is hidden, and neither a failure nor another page
   * is possible.
   */
  searchText: string;
  /** The catalogue hasn't been asked for this text yet. */
  isWaiting: boolean;
}

/**
 * The user's own lists follow each key at once; the catalogue's section follows the service.
 * Without a text the list stands ready, unseen: building its rows takes longer than a key may.
 */
export function LibraryResults({ searchText, isWaiting }: Props) {
  const [favScores, { items: myScores }, songBookScores, { libraryScores, totalLibrary, isLoading }] = useValues([
    getFavoritesScores,
    getMyScores,
    songbookStoreChunk.props.getScores,
    getCommonScores,
  ]);
  const actions = useActions({ search, loadMore });
  // Another text brings other results, so the list starts at the top again.
  const list = useScrollToTop([searchText]);
  const isSearching = isWaiting || isLoading;
  // A total of null after loading has ended means failure, whereas 0 is a valid answer without
  // matches. Waiting has to be excluded, or the error would flash up before the request starts.
  const hasFailed = !!searchText && !isSearching && totalLibrary === null;
  const retry = () => actions.search(searchText);
  const sections = searchLibrary({ favScores, myScores, songBookScores, commonScores: libraryScores, searchText });
  return (
    <AutoFocusArea
      isActive={!!searchText}
      aria-hidden={!searchText}
      style={[StyleSheet.absoluteFill, !searchText && styles.unseen]}
    >
      <SectionedScoreList
        ref={list}
        sections={sections}
        onItemPress={openScore}
        loadMore={() => void (searchText && actions.loadMore())}
        ListEmptyComponent={isSearching ? <View /> : <EmptyLibrarySearch hasFailed={hasFailed} onRetry={retry} />}
        ListFooterComponent={hasFailed && sections.length > 0 ? <LoadingError onRetry={retry} /> : undefined}
      />
    </AutoFocusArea>
  );
}

/**
 * Opacity alone would leave an invisible layer that still catches the touches meant for what lies
 * below it.
 */
const styles = StyleSheet.create({ unseen: { opacity: 0, pointerEvents: 'none' } });
