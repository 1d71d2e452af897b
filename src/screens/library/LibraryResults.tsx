import { View } from 'react-native';
import { getCommonScores } from '@/legacy/commonScores';
import { getFavoritesScores } from '@/legacy/favoriteScores';
import { getMyScores } from '@/legacy/userScores';
import { loadMore } from '@/modules/library/librarySearchThunks';
import { searchLibrary } from '@/modules/library/searchLibrary';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { useScrollToTop } from '@/modules/scoreList/useScrollToTop';
import { songbookStoreChunk } from '@/modules/songbook/songbookStoreChunk';
import { useActions, useValues } from '@/store';
import { EmptyLibrarySearch } from './EmptySearch';
import { openScore } from './openScore';

/** The user's own lists follow each key at once; the catalogue's section follows the service. */
export function LibraryResults({ searchText }: { searchText: string }) {
  const [favScores, myScores, songBookScores, { libraryScores, isLoading }] = useValues([
    getFavoritesScores,
    getMyScores,
    songbookStoreChunk.props.getScores,
    getCommonScores,
  ]);
  const actions = useActions({ loadMore });
  const list = useScrollToTop([searchText]);
  return (
    <SectionedScoreList
      ref={list}
      sections={searchLibrary({ favScores, myScores, songBookScores, commonScores: libraryScores, searchText })}
      onItemPress={openScore}
      loadMore={() => void actions.loadMore()}
      ListEmptyComponent={isLoading ? <View /> : <EmptyLibrarySearch />}
    />
  );
}
