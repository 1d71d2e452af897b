import { useEffect, useState } from 'react';
import { changeLibrarySearchText } from '@/legacy/library';
import { getMyScores, getMyScoresSorting, getUserScoresLoadingStatus } from '@/legacy/userScores';
import { translate } from '@/locale';
import { actionSheetThunks } from '@/modules/actionSheet/actionSheetThunks';
import { getIsAuthorized } from '@/modules/auth/authStoreChunk';
import { useNavHeader } from '@/modules/navigation/useNavHeader';
import { SectionedScoreList } from '@/modules/scoreList/SectionedScoreList';
import { usePerScreenSearchTerm } from '@/modules/search/usePerScreenSearchTerm';
import { loadMoreMyScores, setSortingForMyScores, updateMyScores } from '@/modules/uploads/userScoresThunks';
import { TSortKindEnum } from '@/records/scoreSorting';
import { type RootState, useActions, useValues } from '@/store';
import { LoadingError, ScreenLayoutWrapperElement, useScrollToTopOnChange } from '@/ui';
import { EmptyMyScoresList } from './EmptyMyScoresList';
import { openLibraryScore } from './openLibraryScore';
import { SortingSearchBar } from './SortingSearchBar';
import { useLoadSortedScores } from './useLoadSortedScores';

const sortKinds = [TSortKindEnum.DATE_CREATED, TSortKindEnum.DATE_UPDATED, TSortKindEnum.VIEWS];
const minSearchLength = 3;

/**
 * Returns the default if no order is stored yet. The first load stores the default. If that looked like a change of the
 * order, the list would load twice.
 */
const getSortKind = (state: RootState) => getMyScoresSorting(state, true)!.kind;
const getSortOrder = (state: RootState) => getMyScoresSorting(state, true)!.order;

/** Returns the last text that was long enough to search for, or an empty one if the user has deleted it. */
function useSearchText() {
  const [typedText, setTypedText] = usePerScreenSearchTerm('uploaded');
  const [searchText, setSearchText] = useState(typedText);
  if (searchText !== typedText && (!typedText || typedText.length >= minSearchLength)) setSearchText(typedText);
  return [searchText, setTypedText] as const;
}

/** List of the scores that the user has uploaded. The service sorts and searches them. */
export default function ScreenMyScores() {
  useNavHeader(translate('screens_titles.my_scores_screen'));
  const [isLoading, sortKind, sortOrder, isAuthorized] = useValues([
    getUserScoresLoadingStatus,
    getSortKind,
    getSortOrder,
    getIsAuthorized,
  ]);
  const { storeSearchText, updateScores, loadMore, sort, showSortPopup } = useActions({
    storeSearchText: changeLibrarySearchText,
    updateScores: updateMyScores,
    loadMore: loadMoreMyScores,
    sort: setSortingForMyScores,
    showSortPopup: actionSheetThunks.showScoreSortPopup,
  });
  const [searchText, setSearchText] = useSearchText();
  const listRef = useScrollToTopOnChange([sortKind, sortOrder, searchText]);
  useEffect(() => () => void storeSearchText(''), [storeSearchText]);

  function fetchScores() {
    // If this screen is open more than once, all its instances share one search text in the store. So set it again.
    storeSearchText(searchText);
    return updateScores();
  }
  const { scores, loadedQuery, load, hasFailed, refreshProps, ...loadStatus } = useLoadSortedScores({
    getScores: getMyScores,
    query: { sort: { kind: sortKind, order: sortOrder }, searchText },
    fetchScores,
  });
  // Keep the search bar until the full list has loaded, so that the user can delete the text and type another one.
  const isSearching = !!searchText || !!loadedQuery?.searchText;

  return (
    <ScreenLayoutWrapperElement>
      {isAuthorized && (scores.length > 0 || isSearching) && (
        <SortingSearchBar
          moduleKey="uploaded"
          onSearch={setSearchText}
          onSortPress={() => showSortPopup(sort, 'my', sortKinds)}
        />
      )}
      <SectionedScoreList
        ref={listRef}
        {...refreshProps}
        scores={hasFailed ? [] : scores}
        hasSearchFilter={isSearching}
        isLoading={isLoading || loadStatus.isLoading}
        onItemPress={openLibraryScore}
        loadMore={() => void loadMore()}
        ListEmptyComponent={
          hasFailed ? <LoadingError onRetry={load} /> : <EmptyMyScoresList isSearching={isSearching} />
        }
      />
    </ScreenLayoutWrapperElement>
  );
}
